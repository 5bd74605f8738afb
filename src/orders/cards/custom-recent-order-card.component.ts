import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { OrderCostsComponent } from '../../bag/order-costs.component';
import { handoffFactsOf } from '../../core/basket/handoff-mode';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Order } from '../../core/order/order';
import { readyAtLabel } from '../../core/order/ready-time';
import { CustomBasketCardComponent } from '../../shared/basket-card/custom-basket-card.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { FavoriteOrderButtonComponent } from '../favorites/favorite-order-button.component';
import { orderFoodLines } from '../order-lines';
import { canBeChanged, instructionsFor, hasActiveStatus, statusLabel } from '../order-status';
import { OrderService } from '../order.service';
import { OrderPlaceComponent } from '../place/order-place.component';

/** A placed order, with buttons for everything that the guest can still do with it. */
@Component({
  selector: 'app-custom-recent-order-card',
  templateUrl: './custom-recent-order-card.component.html',
  styleUrl: './order-card.scss',
  imports: [
    CustomBasketCardComponent,
    FavoriteOrderButtonComponent,
    OrderCostsComponent,
    OrderPlaceComponent,
    TranslatePipe,
  ],
  host: { class: 'card', '[class.whole]': 'expandDetails()' },
})
export class CustomRecentOrderCardComponent {
  private readonly environment = inject(ENVIRONMENT);
  protected readonly orderService = inject(OrderService);

  readonly order = input.required<Order>();
  /** Starts expanded. */
  readonly expandDetails = input(false);

  protected readonly isExpanded = linkedSignal(this.expandDetails);
  protected readonly time = computed(() => readyAtLabel(this.order()));
  protected readonly placeLabel = computed(
    () => handoffFactsOf(this.order().deliverymode).placeLabel,
  );
  protected readonly lines = computed(() => orderFoodLines(this.order()));
  protected readonly shownLines = computed(() =>
    this.isExpanded() ? this.lines() : this.lines().slice(0, 2),
  );

  protected readonly status = computed(() => statusLabel(this.order()));
  protected readonly isAhead = computed(() => hasActiveStatus(this.order()));
  protected readonly canChange = computed(() => canBeChanged(this.order()));
  protected readonly instructions = computed(() => instructionsFor(this.order(), this.environment));

  protected toggleDetails(): void {
    if (this.environment.showOrderDetailsInModal) void this.orderService.openDetails(this.order());
    else this.isExpanded.update((isExpanded) => !isExpanded);
  }
}
