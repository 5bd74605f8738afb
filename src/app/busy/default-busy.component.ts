import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import type { BackButtonEvent } from '@ionic/core';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { backButtonPriority } from '../../shared/overlays/overlay.service';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Covers the app while a guest has to wait: three eggs that hop in turn. Nobody has to wait for ever. */
@Component({
  selector: 'app-default-busy',
  template: `
    <div class="custom-loader"><app-animation path="/assets/lottie/loader-egg.json" /></div>
    <span class="visually-hidden">{{ 'Common.Labels.loading_message' | translate }}</span>
    @if (isLong()) {
      <p>{{ 'Common.Labels.loading_takes_long' | translate }}</p>
      <button #leave type="button" class="btn--secondary" (click)="busyScreen.stopWaiting()">
        {{ 'Common.Labels.stop_waiting' | translate }}
      </button>
    }
  `,
  styleUrl: './default-busy.component.scss',
  imports: [AnimationComponent, TranslatePipe],
  host: {
    role: 'alert',
    '[class.long]': 'isLong()',
    '(document:ionBackButton)': 'takeStepBack($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DefaultBusyComponent {
  protected readonly busyScreen = inject(BusyScreen);
  private readonly leave = viewChild<ElementRef<HTMLButtonElement>>('leave');
  protected readonly isLong = signal(false);

  constructor() {
    const timer = setTimeout(() => this.isLong.set(true), 8000);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
    // What the keyboard could reach otherwise lies under the cover.
    effect(() => this.leave()?.nativeElement.focus());
  }

  /** An order may be on its way: Android's back button moves nothing below the cover. */
  protected takeStepBack(event: Event): void {
    (event as BackButtonEvent).detail.register(backButtonPriority + 1, () => undefined);
  }
}
