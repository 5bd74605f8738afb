import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { CustomQuantitySelectorComponent } from '../../app/quantity-selector/custom-quantity-selector.component';
import { TranslatePipe } from '../../app/texts/translate.pipe';
import { UsdPipe } from '../../app/texts/usd.pipe';
import type { BasketProduct } from '../../core/basket/basket-product';
import { ENVIRONMENT } from '../../core/config/environment';
import { imageOf } from '../../core/menu/menu-image';

/** One line of a bag or an order: to change in the bag, to read everywhere else. */
@Component({
  selector: 'app-custom-basket-card',
  templateUrl: './custom-basket-card.component.html',
  styleUrl: './custom-basket-card.component.scss',
  imports: [CustomQuantitySelectorComponent, RouterLink, TranslatePipe, UsdPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomBasketCardComponent {
  private readonly environment = inject(ENVIRONMENT);

  readonly product = input.required<BasketProduct>();
  /** What stands before the name of a picture. */
  readonly imagePath = input('');
  readonly editable = input(false);
  /** What the guest has set; the platform may not know it yet. */
  readonly quantity = input<number>();
  /** Its price is about to change. */
  readonly updating = input(false);
  readonly editLink = input<unknown[] | null>(null);

  readonly quantityChange = output<number>();

  protected readonly count = computed(() => this.quantity() ?? this.product().quantity);
  protected readonly options = computed(() =>
    this.product()
      .displayChoices.map(({ name, quantity }) => (quantity > 1 ? `${quantity} × ${name}` : name))
      .join(', '),
  );
  protected readonly image = computed(() => {
    const { categoryProduct, images } = this.product();
    const { productImageId, emptyProductImage } = this.environment;
    const filename = categoryProduct?.imagefilename ?? imageOf(images, productImageId);
    return filename && this.imagePath() ? this.imagePath() + filename : emptyProductImage;
  });
}
