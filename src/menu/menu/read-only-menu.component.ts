/*
 * Lists the products of a given menu under category headings, with no control to order them. The
 * categories pass through `organizeCategories`, so the seasonal one comes first, then the main and
 * the secondary ones.
 */
import { Component, computed, input } from '@angular/core';
import type { Menu } from '../../core/menu/menu';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { UsdPipe } from '../../shared/texts/usd.pipe';
import { organizeCategories } from './organize-categories';

/** The brand's general menu, which can't be ordered from. */
@Component({
  selector: 'app-read-only-menu',
  template: `
    <p class="introduction">{{ 'Menu.served_elsewhere' | translate }}</p>
    @for (category of categories(); track category.id) {
      <section>
        <h2>{{ category.name }}</h2>
        <ul>
          @for (product of category.products; track product.id) {
            <li>
              <strong>{{ product.name }}</strong>
              <span>{{ product.cost | usd }}</span>
              <p class="p2">{{ product.description }}</p>
            </li>
          }
        </ul>
      </section>
    }
  `,
  styleUrl: './read-only-menu.component.scss',
  imports: [TranslatePipe, UsdPipe],
})
export class ReadOnlyMenuComponent {
  readonly menu = input.required<Menu>();
  /**
   * Categories without one of these types are left out. Nested categories don't appear either,
   * because the template only goes through each category's own products.
   */
  protected readonly categories = computed(() => organizeCategories(this.menu()).allCategories);
}
