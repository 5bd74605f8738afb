import { Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { BackButtonEvent } from '@ionic/core';
import { filter, fromEvent, merge } from 'rxjs';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { backButtonPriority } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Covers the app with an animation while a guest has to wait. */
@Component({
  selector: 'app-default-busy',
  template: `
    <div class="custom-loader"><app-animation path="/assets/lottie/loader-egg.json" /></div>
    <span class="visually-hidden">{{ 'Common.Labels.loading_message' | translate }}</span>
    @if (isLong()) {
      <p>{{ 'Common.Labels.loading_takes_long' | translate }}</p>
    }
  `,
  styleUrl: './default-busy.component.scss',
  imports: [AnimationComponent, TranslatePipe],
  host: {
    role: 'alert',
    '[class.long]': 'isLong()',
    '(document:ionBackButton)': 'blockBackButton($event)',
  },
})
export class DefaultBusyComponent {
  protected readonly isLong = signal(false);

  constructor() {
    const timer = setTimeout(() => this.isLong.set(true), 8000);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));

    const presses = fromEvent<KeyboardEvent>(window, 'keydown', { capture: true });
    merge(
      presses.pipe(filter(({ key }) => key === 'Enter')),
      fromEvent(window, 'click', { capture: true }),
    )
      .pipe(takeUntilDestroyed())
      .subscribe((event) => this.blockEvent(event));
  }

  /**
   * Blocks clicks and the Enter key, because the covered button that was pressed keeps the focus.
   */
  private blockEvent(event: Event): void {
    // Toasts appear above the busy screen and stay usable.
    if ((event.target as Element).closest('app-toasts')) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  }

  /** Disables Android's back button, because leaving the page could interrupt an order. */
  protected blockBackButton(event: Event): void {
    (event as BackButtonEvent).detail.register(backButtonPriority + 1, () => undefined);
  }
}
