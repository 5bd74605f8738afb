import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  inject,
  Injector,
  input,
  numberAttribute,
  output,
} from '@angular/core';
import { SvgIconComponent } from '../icon/svg-icon.component';
import { TranslatePipe } from '../texts/translate.pipe';

export interface QuantityChange {
  value: number;
  min: number;
  max: number;
}

const maxQuantity = 99;

/**
 * Minus and plus buttons with the quantity between them. The host component stores the quantity.
 */
@Component({
  selector: 'app-custom-quantity-selector',
  templateUrl: './custom-quantity-selector.component.html',
  styleUrl: './custom-quantity-selector.component.scss',
  imports: [SvgIconComponent, TranslatePipe],
})
export class CustomQuantitySelectorComponent {
  private readonly injector = inject(Injector);

  /** The host updates this after `valueChanged`, or keeps the old value to reject the change. */
  readonly value = input(1);
  readonly min = input(1, { transform: (min: unknown) => numberAttribute(min, 0) || 1 });
  readonly max = input(maxQuantity, {
    transform: (max: unknown) => Math.min(numberAttribute(max, 0) || maxQuantity, maxQuantity),
  });
  /** Whether the minus button changes `min` to 0, which removes a line from the bag. */
  readonly delete = input(true);
  readonly smallSelector = input(false, { transform: booleanAttribute });
  /** For dark backgrounds. */
  readonly secondaryStyle = input(false, { transform: booleanAttribute });
  /** Shows a trash icon for the last step down. */
  readonly showRemoveIcon = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });
  /** What is being counted, for screen readers. */
  readonly productName = input<string>();

  readonly valueChanged = output<QuantityChange>();

  /**
   * The quantity that was last emitted. Quick taps continue from here until the host has updated
   * `value`.
   */
  private lastEmitted?: number;

  protected readonly isRemoval = computed(
    () => this.showRemoveIcon() && this.value() <= this.min(),
  );

  protected readonly icons = computed(() => {
    const size = this.smallSelector() ? 16 : 24;
    return {
      minus: this.isRemoval() ? `${size}-trash` : `${size}-circle-minus`,
      plus: `${size}-circle-add`,
    };
  });

  protected readonly canDecrease = computed(() => {
    if (this.disabled() || (this.value() <= this.min() && !this.delete())) return false;
    // A guest who canceled the removal can try again.
    return this.value() > 0 || this.isRemoval();
  });
  protected readonly canIncrease = computed(() => !this.disabled() && this.value() < this.max());

  protected step(by: 1 | -1): void {
    const next = (this.lastEmitted ?? this.value()) + by;
    const quantity = next >= this.min() ? next : by > 0 ? this.min() : 0;
    // The maximum can drop below the current quantity, which must still be reducible.
    if ((by > 0 && quantity > this.max()) || (!quantity && !this.delete())) return;
    this.lastEmitted = quantity;
    afterNextRender(() => (this.lastEmitted = undefined), { injector: this.injector });
    this.valueChanged.emit({ value: quantity, min: this.min(), max: this.max() });
  }
}
