import { Component, computed, input } from '@angular/core';
import type { Basket } from '../core/basket/basket';
import type { SeasonalMenu } from '../core/content/seasonal-menu';
import type { Category } from '../core/menu/category';
import type { CategoryProduct } from '../core/menu/category-product';
import { categoryImageUrl } from '../core/menu/menu-image';
import { unavailabilityOf } from '../core/menu/unavailability';
import { CustomCmsDataDirective } from '../shared/content/custom-cms-data.directive';
import { TranslatePipe } from '../shared/texts/translate.pipe';

/** The card of a category or of a limited-time product. */
@Component({
  selector: 'app-custom-category-card',
  templateUrl: './custom-category-card.component.html',
  styleUrl: './custom-category-card.component.scss',
  imports: [CustomCmsDataDirective, TranslatePipe],
  host: {
    class: 'c-category-card',
    '[class.secondary]': "categoryType() === 'secondary'",
    '[class.lto-item]': '!!ltoItem()',
  },
})
export class CustomCategoryCardComponent {
  readonly category = input<Category>();
  readonly ltoItem = input<CategoryProduct>();
  /** The season's texts and colors. */
  readonly cmsSeasonal = input<SeasonalMenu>();
  /** The base URL of the image. */
  readonly imagePath = input('');
  readonly categoryType = input<'secondary'>();

  readonly basket = input<Basket>();

  /**
   * The note about availability, such as "Served Everyday, 11:00 AM to Close". A category only shows
   * it if it's the same for all products.
   */
  protected readonly unavailable = computed(() => {
    const products = [this.ltoItem() ?? this.category()?.products ?? []].flat();
    const notes = products.map((product) => unavailabilityOf(product, this.basket())?.note);
    return notes.every((note) => note === notes[0]) ? notes[0] : undefined;
  });
  protected readonly name = computed(() => (this.ltoItem() ?? this.category())?.name);
  protected readonly image = computed(() =>
    categoryImageUrl((this.ltoItem() ?? this.category())?.imagefilename, this.imagePath()),
  );
}
