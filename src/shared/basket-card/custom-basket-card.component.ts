import { TitleCasePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import type { BasketProduct } from '../../core/basket/basket-product';
import { linePicture } from '../../core/basket/line-picture';
import type { QuantityLimits } from '../../core/basket/quantity-limits';
import { CustomQuantitySelectorComponent } from '../quantity-selector/custom-quantity-selector.component';
import { TranslatePipe } from '../texts/translate.pipe';
import { UsdDirective } from '../texts/usd.directive';

/**
 * One line of a bag or an order: to change in the bag, to read everywhere else. What stands inside
 * the element comes beside the quantity.
 */
@Component({
  selector: 'app-custom-basket-card',
  templateUrl: './custom-basket-card.component.html',
  styleUrl: './custom-basket-card.component.scss',
  imports: [CustomQuantitySelectorComponent, TitleCasePipe, TranslatePipe, UsdDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomBasketCardComponent {
  readonly product = input.required<BasketProduct>();
  /** What stands before the name of a picture. */
  readonly imagePath = input('');
  readonly editable = input(false);
  /** Whose it is, where that was said. */
  readonly recipient = input<string | null>();
  /** What the guest has set; the platform may not know it yet. */
  readonly quantity = input<number>();
  readonly limits = input<QuantityLimits>();
  /** Its price is about to change. */
  readonly updating = input(false);
  /** It can't be ordered, or not again. */
  readonly unavailable = input(false);

  readonly quantityChange = output<number>();

  protected readonly count = computed(() => this.quantity() ?? this.product().quantity);
  protected readonly options = computed(() =>
    this.product()
      .displayChoices.map(({ name, quantity = 1 }) =>
        quantity > 1 ? `${quantity} × ${name}` : name,
      )
      .join(', '),
  );
  protected readonly image = computed(() => linePicture(this.product(), this.imagePath()));
}
