import { Component, computed, inject, Injectable, signal } from '@angular/core';
import { readFailure } from '../api/failure';
import { createQueue } from '../api/store-actions/create-queue';
import { TranslatePipe } from '../shared/texts/translate.pipe';
import { ToastService } from '../shared/toasts/toast.service';

/**
 * Saves the changes of one settings section and stores the outcome. Each section provides its own
 * instance.
 */
@Injectable()
export class SectionChange {
  private readonly pendingCount = signal(0);
  readonly busy = computed(() => this.pendingCount() > 0);
  readonly outcome = signal<{ text: string; hasFailed: boolean } | undefined>(undefined);
  private readonly toasts = inject(ToastService);
  private readonly enqueue = createQueue();

  /**
   * Saves a change and returns whether it worked. Changes are queued. If one of several fails, its
   * error stays visible although the next one succeeds.
   */
  save(change: () => Promise<unknown>, success: string): Promise<boolean> {
    if (!this.busy()) this.outcome.set(undefined);
    this.pendingCount.update((count) => count + 1);
    return this.enqueue(() => this.run(change, success)).finally(() =>
      this.pendingCount.update((count) => count - 1),
    );
  }

  private async run(change: () => Promise<unknown>, success: string): Promise<boolean> {
    if (!this.outcome()?.hasFailed) this.outcome.set(undefined);
    try {
      await change();
      if (!this.outcome()) this.outcome.set({ text: success, hasFailed: false });
      return true;
    } catch (failure) {
      const { message, statusCode } = readFailure(failure);
      this.outcome.set({ text: message, hasFailed: true });
      // A signed-out user leaves this page, so the error is also shown as a toast.
      if (statusCode === 401) this.toasts.presentFailure(message);
      return false;
    }
  }
}

/** Shows that a section is saving, then the outcome. */
@Component({
  selector: 'app-section-outcome',
  template: `
    @if (change.outcome(); as outcome) {
      <p [class.failed]="outcome.hasFailed">{{ outcome.text | translate }}</p>
    } @else if (change.busy()) {
      <p class="busy">{{ 'Common.Labels.one_moment' | translate }}</p>
    }
  `,
  styles: `
    // Takes up no space while it's empty.
    :host:empty {
      position: absolute;
    }

    p {
      padding: var(--space-xs) var(--space-standard);
      border-radius: var(--radius-card);
      background: var(--color-success-lighter);
      color: var(--color-success);
    }

    .busy {
      background: var(--color-morning-fog);
      color: inherit;
    }

    .failed {
      background: var(--color-error-fill);
      color: var(--color-error);
    }
  `,
  imports: [TranslatePipe],
  host: { role: 'status' },
})
export class SectionOutcomeComponent {
  protected readonly change = inject(SectionChange);
}
