import {
  afterNextRender,
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  computed,
  Directive,
  effect,
  inject,
  Injector,
  input,
  numberAttribute,
  output,
  signal,
} from '@angular/core';
import type { Observable } from 'rxjs';
import { SvgIconComponent } from '../icon/svg-icon.component';

/** A node of a product form, or whatever else counts in the same way. */
export interface QuantityControl {
  readonly value: { quantity?: number | null; selected?: boolean | null };
  readonly valueChanges: Observable<unknown>;
  patchValue(value: { quantity: number; selected: boolean }): void;
}

export interface QuantityChange {
  value: number;
  min: number;
  max: number;
}

const most = 99;

/** Steps a number that its host keeps, or the quantity of a form node, which it then writes itself. */
@Directive()
export abstract class QuantitySelectorComponent {
  /** The host gives each new count back here; a step that it refuses leaves the old one. */
  readonly value = input(1);
  readonly min = input(1, { transform: (min: unknown) => numberAttribute(min, 0) || 1 });
  readonly max = input(most, {
    transform: (max: unknown) => Math.min(numberAttribute(max, 0) || most, most),
  });
  /** Whether the count may go below `min`; so a guest removes a line of the bag. */
  readonly delete = input(true);
  readonly control = input<QuantityControl>();

  readonly valueChanged = output<QuantityChange>();

  private readonly injector = inject(Injector);
  /** What the host was told last. Until the page shows its answer, quick taps count on from here. */
  private told?: number;

  private readonly controlChanges = signal(0);
  protected readonly node = computed(() => {
    this.controlChanges();
    const control = this.control();
    return control && { ...control.value };
  });
  protected readonly count = computed(() => this.node()?.quantity ?? this.value());

  constructor() {
    effect((onCleanup) => {
      const changes = this.control()?.valueChanges.subscribe(() => {
        this.controlChanges.update((changes) => changes + 1);
        this.tell(this.count());
      });
      onCleanup(() => changes?.unsubscribe());
    });
  }

  protected updateValue(event: Event, step: 1 | -1): void {
    event.preventDefault();
    const control = this.control();
    const quantity = Math.max(0, (this.told ?? this.count()) + step);
    const isBelow = quantity < this.min() && (!!control || !this.delete());
    if (quantity > this.max() || isBelow) return;

    if (control) {
      control.patchValue({ quantity, selected: quantity > 0 });
      return;
    }
    this.told = quantity;
    afterNextRender(() => (this.told = undefined), { injector: this.injector });
    this.tell(quantity);
  }

  private tell(value: number): void {
    this.valueChanged.emit({ value, min: this.min(), max: this.max() });
  }
}

/** Minus, count and plus. */
@Component({
  selector: 'app-custom-quantity-selector',
  templateUrl: './custom-quantity-selector.component.html',
  styleUrl: './custom-quantity-selector.component.scss',
  imports: [SvgIconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomQuantitySelectorComponent extends QuantitySelectorComponent {
  readonly smallSelector = input(false, { transform: booleanAttribute });
  /** For dark backgrounds. */
  readonly secondaryStyle = input(false, { transform: booleanAttribute });
  /** The last step down is shown as a removal. */
  readonly showRemoveIcon = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly isUtensilSelector = input(false, { transform: booleanAttribute });
  /** Tells people who do not see the page what is counted. */
  readonly productName = input<string>();

  protected readonly removes = computed(() => this.showRemoveIcon() && this.count() <= 1);

  protected readonly icons = computed(() => {
    const size = this.smallSelector() ? 16 : 24;
    return {
      minus: this.removes() ? `${size}-trash` : `${size}-circle-minus`,
      plus: `${size}-circle-add`,
    };
  });

  protected readonly canDecrease = computed(() => {
    const node = this.node();
    if (node) return !!node.selected && this.count() > this.min();
    if (this.disabled() || (this.count() <= this.min() && !this.delete())) return false;
    // The removal stays open to those who said no to it before.
    return this.count() > 0 || (this.removes() && !this.isUtensilSelector());
  });

  protected readonly canIncrease = computed(() => {
    const node = this.node();
    return (node ? !!node.selected : !this.disabled()) && this.count() < this.max();
  });
}
