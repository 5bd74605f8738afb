import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import type { ProductForm } from '../form/product-form';

let pages = 0;

/** What the kitchen should know about a dish besides its options, and whom it is for. */
@Component({
  selector: 'app-special-instructions',
  templateUrl: './special-instructions.component.html',
  styleUrl: './special-instructions.component.scss',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SpecialInstructionsComponent {
  readonly form = input.required<ProductForm>();
  readonly restaurant = input.required<Restaurant>();

  private readonly groupOrder = inject(StoreHandle).localAppState.groupOrder;
  /** In a group order it is for whoever adds it. */
  protected readonly asksRecipient = computed(
    () => this.restaurant().supportsproductrecipientnames && !this.groupOrder(),
  );

  /** Pages below this one may show the same fields. */
  protected readonly id = `instructions-${pages++}`;
  protected readonly hasButton = inject(ENVIRONMENT).submitSpecialInstructionsViaButton;
  protected readonly submitted = signal(false);
  protected readonly isMissing = signal(false);

  /** What is written counts at once; the button only says that it is well received. */
  protected submit(): void {
    const isWritten = !!this.form().specialInstructions().trim();
    this.submitted.set(isWritten);
    this.isMissing.set(!isWritten);
  }
}
