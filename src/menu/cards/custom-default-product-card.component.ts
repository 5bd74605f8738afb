/*
 * Derives what a product's card shows from the product, the bag and the active filter. The values
 * are computed signals, so a new bag or filter updates the note or the badge without further
 * calls. The card doesn't act on a tap itself: it emits `productClick`, and its parent decides
 * what happens.
 */
import { Component, computed, input, output } from '@angular/core';
import type { Basket } from '../../core/basket/basket';
import type { CategoryProduct } from '../../core/menu/category-product';
import { productImageUrl } from '../../core/menu/menu-image';
import { findMetadataValue } from '../../core/menu/metadata-entry';
import { unavailabilityOf } from '../../core/menu/unavailability';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdPipe } from '../../shared/texts/usd.pipe';
import { lifestyles } from '../filter/menu-filter';

/** The card of a product on the menu. */
@Component({
  selector: 'app-custom-default-product-card',
  templateUrl: './custom-default-product-card.component.html',
  styleUrl: './custom-default-product-card.component.scss',
  imports: [SvgIconComponent, TranslatePipe, UsdPipe],
  host: {
    class: 'c-product-card',
    '[class.sub-category-product-card]': 'isSubCategorySection()',
    '[class.filter-product-card]': '!!selectedFilter()',
  },
})
export class CustomDefaultProductCardComponent {
  readonly product = input.required<CategoryProduct>();
  /** The base URL of the image. */
  readonly imagePath = input('');
  /** The lifestyle that the menu is filtered by. */
  readonly selectedFilter = input<string>();
  /** Places the text next to the image instead of below it. */
  readonly isSubCategorySection = input(false);
  /**
   * Without a bag, the availability is worked out from the product alone.
   */
  readonly basket = input<Basket>();
  /**
   * Carries no value, since the parent that renders the card already knows the product.
   */
  readonly productClick = output();

  /** For example "Served Weekdays, Open to 11:00 AM". */
  protected readonly unavailable = computed(
    () => unavailabilityOf(this.product(), this.basket())?.note,
  );
  /**
   * Metadata values are text, so "True" counts too. A missing entry means not featured.
   */
  protected readonly isFeatured = computed(
    () => findMetadataValue('featured', this.product().metadata)?.toLowerCase() === 'true',
  );
  /**
   * Undefined, and so no badge, if there is no filter or it matches no lifestyle exactly.
   */
  protected readonly badge = computed(() =>
    lifestyles.find(({ filter }) => filter === this.selectedFilter()),
  );

  /**
   * Undefined if the product has no nutrition data.
   */
  protected readonly calories = computed(() => this.product().cuvel?.nutrition?.calories);
  /**
   * The category's mobile image goes first. `||` also skips an empty name: with "" and
   * "fries.png", the card uses "fries.png".
   */
  protected readonly image = computed(() => {
    const { categorymobileimagefilename, imagefilename } = this.product();
    return productImageUrl(categorymobileimagefilename || imagefilename, this.imagePath());
  });
}
