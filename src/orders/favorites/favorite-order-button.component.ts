import { Component, computed, inject, input } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { FavoriteOrder } from '../../core/order/favorite-order';
import { StoreHandle } from '../../core/state/root-state';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { findFavorite, OrderSource } from '../order-lines';
import { OrderService } from '../order.service';

/** The heart button that adds an order to the user's favorites or removes it. */
@Component({
  selector: 'app-favorite-order-button',
  template: `
    @if (user() && isKnown()) {
      <button
        type="button"
        class="btn--favorite"
        [class.saved]="favorite()"
        [attr.aria-label]="
          (favorite() ? 'Favorite_Button.unfavorite' : 'Favorite_Button.favorite') | translate
        "
        (click)="toggle()"
      >
        <span class="btn--favorite__shadow"></span>
        <svg [type]="favorite() ? '24-liked' : '24-heart'" class="icon-size--md"></svg>
      </button>
    }
  `,
  styles: '.saved { color: var(--color-favorite); }',
  imports: [SvgIconComponent, TranslatePipe],
})
export class FavoriteOrderButtonComponent {
  private readonly store = inject(StoreHandle);
  private readonly orderService = inject(OrderService);
  private readonly searchForAssociatedFavorite = inject(ENVIRONMENT).searchForAssociatedFavorite;
  private readonly favorites = this.store.appState.favoriteOrders;

  readonly order = input.required<OrderSource>();

  protected readonly user = this.store.appState.authentication;
  protected readonly favorite = computed(() => {
    const order = this.order();
    if (order instanceof FavoriteOrder) return order;
    if (!this.searchForAssociatedFavorite) return undefined;
    return findFavorite(this.favorites() ?? [], order);
  });

  /** Hidden until the favorites are loaded: an empty heart could create a duplicate. */
  protected readonly isKnown = computed(
    () => !!this.favorite() || !this.searchForAssociatedFavorite || !!this.favorites(),
  );

  protected toggle(): void {
    const [favorite, order] = [this.favorite(), this.order()];
    if (favorite) void this.orderService.deleteFavoriteOrder(favorite);
    else if (!(order instanceof FavoriteOrder)) void this.orderService.addFavoriteOrder(order);
  }
}
