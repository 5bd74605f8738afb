import { TitleCasePipe } from '@angular/common';
import { Component, computed, input, output } from '@angular/core';
import type { BasketProduct } from '../../core/basket/basket-product';
import { lineImageUrl } from '../../core/basket/line-picture';
import type { QuantityLimits } from '../../core/basket/quantity-limits';
import {
  CustomQuantitySelectorComponent,
  QuantityChange,
} from '../quantity-selector/custom-quantity-selector.component';
import { TranslatePipe } from '../texts/translate.pipe';
import { UsdDirective } from '../texts/usd.directive';

/**
 * Shows one line of a basket or an order. Only the bag makes it editable. Projected content appears
 * next to the quantity.
 */
@Component({
  selector: 'app-custom-basket-card',
  templateUrl: './custom-basket-card.component.html',
  styleUrl: './custom-basket-card.component.scss',
  imports: [CustomQuantitySelectorComponent, TitleCasePipe, TranslatePipe, UsdDirective],
})
export class CustomBasketCardComponent {
  readonly product = input.required<BasketProduct>();
  /** The path that is put before an image's file name. */
  readonly imagePath = input('');
  readonly editable = input(false);
  /** Whose item it is, if the guest said so. */
  readonly recipient = input<string | null>();
  /** The quantity that the guest chose, which the platform may not have confirmed yet. */
  readonly quantity = input<number>();
  readonly limits = input<QuantityLimits>();
  /** The price is being updated. */
  readonly updating = input(false);
  /** The product can't be ordered or reordered. */
  readonly unavailable = input(false);

  readonly quantityChange = output<number>();

  protected readonly count = computed(() => this.quantity() ?? this.product().quantity);
  protected readonly options = computed(() =>
    this.product()
      .displayChoices.map(({ name, quantity }) => (quantity > 1 ? `${quantity} × ${name}` : name))
      .join(', '),
  );
  protected readonly image = computed(() => lineImageUrl(this.product(), this.imagePath()));

  /** If the maximum has dropped, goes straight to it, because the platform rejects what exceeds it. */
  protected changeQuantity({ value, max }: QuantityChange): void {
    this.quantityChange.emit(Math.min(value, max));
  }
}
