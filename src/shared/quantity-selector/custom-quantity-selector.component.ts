import {
  afterNextRender,
  booleanAttribute,
  ChangeDetectionStrategy,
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

const most = 99;

/** Minus, count and plus: steps a number that its host keeps. */
@Component({
  selector: 'app-custom-quantity-selector',
  templateUrl: './custom-quantity-selector.component.html',
  styleUrl: './custom-quantity-selector.component.scss',
  imports: [SvgIconComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomQuantitySelectorComponent {
  private readonly injector = inject(Injector);

  /** The host gives each new count back here; a step that it refuses leaves the old one. */
  readonly value = input(1);
  readonly min = input(1, { transform: (min: unknown) => numberAttribute(min, 0) || 1 });
  readonly max = input(most, {
    transform: (max: unknown) => Math.min(numberAttribute(max, 0) || most, most),
  });
  /** Whether a step below `min` leads to 0; so a guest removes a line of the bag. */
  readonly delete = input(true);
  readonly smallSelector = input(false, { transform: booleanAttribute });
  /** For dark backgrounds. */
  readonly secondaryStyle = input(false, { transform: booleanAttribute });
  /** The last step down is shown as a removal. */
  readonly showRemoveIcon = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });
  /** Tells people who do not see the page what is counted. */
  readonly productName = input<string>();

  readonly valueChanged = output<QuantityChange>();

  /** What the host was told last. Until the page shows its answer, quick taps count on from here. */
  private told?: number;

  protected readonly removes = computed(() => this.showRemoveIcon() && this.value() <= this.min());

  protected readonly icons = computed(() => {
    const size = this.smallSelector() ? 16 : 24;
    return {
      minus: this.removes() ? `${size}-trash` : `${size}-circle-minus`,
      plus: `${size}-circle-add`,
    };
  });

  protected readonly canDecrease = computed(() => {
    if (this.disabled() || (this.value() <= this.min() && !this.delete())) return false;
    // The removal stays open to those who said no to it before.
    return this.value() > 0 || this.removes();
  });
  protected readonly canIncrease = computed(() => !this.disabled() && this.value() < this.max());

  protected step(by: 1 | -1): void {
    const next = (this.told ?? this.value()) + by;
    const quantity = next >= this.min() ? next : by > 0 ? this.min() : 0;
    if (quantity > this.max() || (!quantity && !this.delete())) return;
    this.told = quantity;
    afterNextRender(() => (this.told = undefined), { injector: this.injector });
    this.valueChanged.emit({ value: quantity, min: this.min(), max: this.max() });
  }
}
