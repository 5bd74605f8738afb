import { Component, computed, inject, input, signal } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import type { ProductForm } from '../form/product-form';

let pages = 0;

/** Fields for special instructions and the recipient's name. */
@Component({
  selector: 'app-special-instructions',
  templateUrl: './special-instructions.component.html',
  styleUrl: './special-instructions.component.scss',
  imports: [TranslatePipe],
})
export class SpecialInstructionsComponent {
  readonly form = input.required<ProductForm>();
  readonly restaurant = input.required<Restaurant>();

  private readonly groupOrder = inject(StoreHandle).localAppState.groupOrder;
  /** In a group order, the recipient is the guest who adds the product. */
  protected readonly asksRecipient = computed(
    () => this.restaurant().supportsproductrecipientnames && !this.groupOrder(),
  );

  /** Unique, because another product page may be alive below this one. */
  protected readonly id = `instructions-${pages++}`;
  protected readonly hasButton = inject(ENVIRONMENT).submitSpecialInstructionsViaButton;
  protected readonly submitted = signal(false);
  protected readonly isMissing = signal(false);

  /** Only confirms the instructions: the form already holds them. */
  protected submit(): void {
    const isWritten = !!this.form().specialInstructions().trim();
    this.submitted.set(isWritten);
    this.isMissing.set(!isWritten);
  }
}
