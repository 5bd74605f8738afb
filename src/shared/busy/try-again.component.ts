import { Component, computed, input, output, signal } from '@angular/core';
import { TranslatePipe } from '../texts/translate.pipe';

/**
 * Tells the guest that something didn't load and offers a retry. If the retry fails, the text says
 * so.
 */
@Component({
  selector: 'app-try-again',
  template: `
    <p role="alert">{{ (hasFailed() ? 'Error.still_not_loaded' : message()) | translate }}</p>
    <button type="button" class="btn--secondary" (click)="tryAgain()">
      {{ (busy() ? 'Common.Labels.loading_message' : 'Common.Labels.try_again') | translate }}
    </button>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-sm);
      justify-items: center;
      text-align: center;
    }
  `,
  imports: [TranslatePipe],
})
export class TryAgainComponent {
  readonly message = input.required<string>();
  /** Whether the retry is running. */
  readonly busy = input.required<boolean>();
  readonly again = output();

  private readonly hasTried = signal(false);
  protected readonly hasFailed = computed(() => this.hasTried() && !this.busy());

  protected tryAgain(): void {
    if (this.busy()) return;
    this.hasTried.set(true);
    this.again.emit();
  }
}
