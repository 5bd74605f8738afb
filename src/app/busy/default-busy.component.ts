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
import { setLoading } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Covers the app while a guest has to wait: three eggs that hop in turn. Nobody has to wait for ever. */
@Component({
  selector: 'app-default-busy',
  template: `
    <div class="custom-loader"><app-animation path="/assets/lottie/loader-egg.json" /></div>
    <span class="visually-hidden">{{ 'Common.Labels.loading_message' | translate }}</span>
    @if (isLong()) {
      <p>{{ 'Common.Labels.loading_takes_long' | translate }}</p>
      <button #leave type="button" class="btn--secondary" (click)="stopWaiting()">
        {{ 'Common.Labels.stop_waiting' | translate }}
      </button>
    }
  `,
  styleUrl: './default-busy.component.scss',
  imports: [AnimationComponent, TranslatePipe],
  host: { role: 'alert', '[class.long]': 'isLong()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DefaultBusyComponent {
  private readonly store = inject(StoreHandle);
  private readonly leave = viewChild<ElementRef<HTMLButtonElement>>('leave');
  protected readonly isLong = signal(false);

  constructor() {
    const timer = setTimeout(() => this.isLong.set(true), 8000);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
    // What the keyboard could reach otherwise lies under the cover.
    effect(() => this.leave()?.nativeElement.focus());
  }

  /** What is under way goes on: its answer still changes the state, and its failure is still told. */
  protected stopWaiting(): void {
    this.store.dispatch(setLoading(false));
  }
}
