import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { FavoriteOrder } from '../../core/order/favorite-order';
import { CustomBasketCardComponent } from '../../shared/basket-card/custom-basket-card.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { FavoriteOrderButtonComponent } from '../favorites/favorite-order-button.component';
import { orderFoodLines } from '../order-lines';
import { OrderService } from '../order.service';
import { DirectionsLinkComponent } from '../place/directions-link.component';

@Component({
  selector: 'app-custom-favorite-order-card',
  templateUrl: './custom-favorite-order-card.component.html',
  styleUrl: './order-card.scss',
  imports: [
    CustomBasketCardComponent,
    DirectionsLinkComponent,
    FavoriteOrderButtonComponent,
    RouterLink,
    SvgIconComponent,
    TranslatePipe,
  ],
  host: { class: 'card', '[class.whole]': 'expandDetails()' },
})
export class CustomFavoriteOrderCardComponent {
  protected readonly orderService = inject(OrderService);

  readonly favoriteOrder = input.required<FavoriteOrder>();
  readonly expandDetails = input(false);

  protected readonly restaurant = computed(() => this.favoriteOrder().restaurant);
  protected readonly lines = computed(() => orderFoodLines(this.favoriteOrder()));
  protected readonly shownLines = computed(() =>
    this.expandDetails() ? this.lines() : this.lines().slice(0, 2),
  );
}
