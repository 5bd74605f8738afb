/*
 * Shows an edit link for a bag line once its product is known to have options. Choices already on
 * the line settle this at once; otherwise a resource asks the ordering service. The page signal
 * combines both answers into a route, or null, for which the template renders nothing.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { RouterLink } from '@angular/router';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import type { BasketProduct } from '../../core/basket/basket-product';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { menuPage } from '../../shared/shell/menu-page';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Opens the page of a product that has options to change. */
@Component({
  selector: 'app-edit-link',
  template: `
    @if (page(); as page) {
      <a
        [routerLink]="page"
        [attr.aria-label]="'Order.edit_item' | translate: { name: line().name }"
        >{{ 'Common.Labels.Edit' | translate }}</a
      >
    }
  `,
  styles: `
    a {
      padding: var(--space-sm) 0;
    }
  `,
  imports: [RouterLink, TranslatePipe],
})
export class EditLinkComponent {
  private readonly oloOrderingService = inject(OloOrderingService);

  readonly line = input.required<BasketProduct>();
  readonly restaurant = input.required<Restaurant>();

  /**
   * An empty list proves nothing: the guest may have skipped optional choices, so the resource
   * below checks.
   */
  private readonly hasChoices = computed(() => this.line().choices.length > 0);
  /** Loaded only if the line itself doesn't show whether there are options. */
  private readonly options = resource({
    // Undefined params keep the resource idle, so a line with choices or without a product id
    // makes no request.
    params: () => (this.hasChoices() ? undefined : this.line().categoryProduct?.id),
    loader: ({ params: id }) => this.oloOrderingService.modifier(this.restaurant(), id),
  });
  protected readonly page = computed(() => {
    const { categoryProduct: product, id } = this.line();
    // While loading or after a failure hasValue() is false, so value() isn't read and the link
    // stays hidden. With 0 choices and 3 loaded options the result is true.
    const hasOptions =
      this.hasChoices() || (this.options.hasValue() && this.options.value().length > 0);
    if (!product?.category || !hasOptions) return null;
    const { slug } = this.restaurant();
    // The line's id goes in last, so two lines of the same product get different routes.
    return menuPage(slug, product.category.slug, product.slug, id);
  });
}
