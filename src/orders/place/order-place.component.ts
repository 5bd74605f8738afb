import { Component, computed, inject, input } from '@angular/core';
import { handoffFactsOf } from '../../core/basket/handoff-mode';
import type { Order } from '../../core/order/order';
import { phoneLabel } from '../../shared/forms/phone';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { UtilitiesService } from '../../shared/platform/utilities.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { hasActiveStatus, isLongAgo } from '../order-status';
import { DirectionsLinkComponent } from './directions-link.component';

/** Shows where the guest gets the food, and the phone number. */
@Component({
  selector: 'app-order-place',
  templateUrl: './order-place.component.html',
  styleUrl: './order-place.component.scss',
  imports: [DirectionsLinkComponent, SvgIconComponent, TranslatePipe],
})
export class OrderPlaceComponent {
  private readonly isOwnDevice = inject(UtilitiesService).isPersonalDevice();

  readonly order = input.required<Order>();

  protected readonly mode = computed(() => handoffFactsOf(this.order().deliverymode));
  protected readonly restaurant = computed(() => this.order().restaurant);
  protected readonly isForLaterDay = computed(
    () => !!this.order().readytime?.isAfter(this.order().getCurrentTime(), 'day'),
  );
  /** The platform completes an order at its ready time, even if the guest hasn't arrived. */
  protected readonly isAwaitedInCar = computed(() => {
    const order = this.order();
    const wasJustCompleted = order.status === 'Completed' && !isLongAgo(order);
    return order.isCurbside() && (hasActiveStatus(order) || wasJustCompleted);
  });
  /** Kiosks can't make calls. */
  protected readonly telephone = computed(
    () => this.isOwnDevice && phoneLabel(this.restaurant()?.telephone),
  );
}
