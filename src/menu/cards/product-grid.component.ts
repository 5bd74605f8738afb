import { booleanAttribute, Component, inject, input } from '@angular/core';
import type { Category } from '../../core/menu/category';
import type { CategoryProduct } from '../../core/menu/category-product';
import { StoreHandle } from '../../core/state/root-state';
import { CustomProductService } from '../custom-product.service';
import { CustomDefaultProductCardComponent } from './custom-default-product-card.component';

/** A grid of product cards. Tapping one opens its spotlight. */
@Component({
  selector: 'app-product-grid',
  template: `
    @for (product of products(); track product.id) {
      <app-custom-default-product-card
        [product]="product"
        [imagePath]="imagePath()"
        [selectedFilter]="selectedFilter()"
        [isSubCategorySection]="isSubCategorySection()"
        [basket]="basket()"
        (productClick)="
          customProductService.showItemSpotlight(product, category(), $index, listName())
        "
      />
    }
  `,
  styleUrl: './product-grid.component.scss',
  imports: [CustomDefaultProductCardComponent],
  host: { '[class.rows]': 'isSubCategorySection()' },
})
export class ProductGridComponent {
  protected readonly customProductService = inject(CustomProductService);
  protected readonly basket = inject(StoreHandle).appState.basket;

  readonly products = input.required<CategoryProduct[]>();
  readonly category = input.required<Category>();
  /** The name of this list in the analytics. */
  readonly listName = input.required<string>();
  /** The base URL of the images. */
  readonly imagePath = input('');
  /** The lifestyle that the products are filtered by. */
  readonly selectedFilter = input<string>();
  readonly isSubCategorySection = input(false, { transform: booleanAttribute });
}
