import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Category } from '../../core/menu/category';
import type { CategoryProduct } from '../../core/menu/category-product';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { ProductViewedEvent } from '../../core/state/event-state/event-payloads';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { SeoService } from '../../shared/document/seo.service';

/** Reports a viewed product: document title, search engine metadata and analytics. */
@Injectable({ providedIn: 'root' })
export class ProductReports {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly seoService = inject(SeoService);
  private readonly eventStateActions = inject(EventStateActions);

  reportView(product: CategoryProduct, category: Category, restaurant: Restaurant): void {
    const { vendorName, seoKeywords } = this.environment;
    const names = {
      product: product.name,
      category: category.name,
      restaurant: restaurant.name,
      brand: vendorName,
    };
    this.seoService.setCustomMetaData(
      translate('Common.Labels.Product.document_title', names),
      translate('Common.Labels.Product.for_search_engines', names),
      [seoKeywords, product.name, category.name].join(', '),
      '',
    );
    const { context } = this.store.getValue().eventState;
    this.eventStateActions.productViewed(
      new ProductViewedEvent({ categoryProduct: product, list: context }),
    );
  }
}
