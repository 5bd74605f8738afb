import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  signal,
} from '@angular/core';
import { prefersReducedMotion } from '../../shared/animation/reduced-motion';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Connection details that only some browsers provide. */
interface Connection {
  saveData?: boolean;
  /** In megabits per second. */
  downlink?: number;
}

/**
 * A muted video on top of its still image. It plays only while visible, and not on slow
 * connections or if the user prefers reduced motion.
 */
@Component({
  selector: 'app-looping-video',
  template: `
    @if (plays()) {
      <video
        [src]="src()"
        [muted]="true"
        [attr.aria-label]="label()"
        autoplay
        loop
        playsinline
        (error)="isStopped.set(true)"
      ></video>
      <button
        type="button"
        [attr.aria-label]="'Common.Labels.stop_video' | translate"
        (click)="isStopped.set(true)"
      ></button>
    }
  `,
  styleUrl: './looping-video.component.scss',
  imports: [TranslatePipe],
})
export class LoopingVideoComponent {
  readonly src = input.required<string>();
  readonly label = input('');

  private readonly isVisible = signal(false);
  protected readonly isStopped = signal(false);
  protected readonly plays = computed(() => this.isVisible() && !this.isStopped());

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      if (prefersReducedMotion() || isConnectionSlow()) return;
      const observer = new IntersectionObserver(
        (entries) => this.isVisible.set(!!entries.at(-1)?.isIntersecting),
        { threshold: 0.5 },
      );
      observer.observe(nativeElement);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }
}

/** Returns whether the guest saves data or the connection is too slow for a video. */
function isConnectionSlow(): boolean {
  const { connection } = navigator as { connection?: Connection };
  return !!connection?.saveData || (connection?.downlink ?? Infinity) < 3;
}
