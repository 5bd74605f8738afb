import { inject, Injectable } from '@angular/core';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { BasketActions } from '../../api/store-actions/basket-actions';
import { missingCompanions } from '../../api/store-actions/companions';
import type { Basket } from '../../core/basket/basket';
import type { CategoryProduct } from '../../core/menu/category-product';
import { OverlayService } from '../overlays/overlay.service';

/** Adds the products that always come with another one, such as syrup with pancakes. */
@Injectable({ providedIn: 'root' })
export class CompanionProducts {
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly basketActions = inject(BasketActions);
  private readonly overlays = inject(OverlayService);

  /** Only shows errors and never rejects, because the product itself is already in the bag. */
  async addFor(product: CategoryProduct, basket: Basket): Promise<void> {
    try {
      const missing = await missingCompanions(product, basket, this.oloOrderingService);
      if (missing.length) await this.basketActions.addToBasket(missing);
    } catch (failure) {
      void this.overlays.alertFailure(failure, 'Error.title');
    }
  }
}
