import {
  afterNextRender,
  ChangeDetectionStrategy,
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

/** What some browsers know about the line. */
interface Connection {
  saveData?: boolean;
  /** In megabits per second. */
  downlink?: number;
}

/** A silent film over the picture that it moves: only in sight, and only where it is welcome. */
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
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoopingVideoComponent {
  readonly src = input.required<string>();
  readonly label = input('');

  private readonly isInSight = signal(false);
  protected readonly isStopped = signal(false);
  protected readonly plays = computed(() => this.isInSight() && !this.isStopped());

  constructor() {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      if (prefersReducedMotion() || isLineShort()) return;
      const sight = new IntersectionObserver(
        (entries) => this.isInSight.set(!!entries.at(-1)?.isIntersecting),
        { threshold: 0.5 },
      );
      sight.observe(nativeElement);
      destroyRef.onDestroy(() => sight.disconnect());
    });
  }
}

/** The guest saves data, or a film would hold up what they have come for. */
function isLineShort(): boolean {
  const { connection } = navigator as { connection?: Connection };
  return !!connection?.saveData || (connection?.downlink ?? Infinity) < 3;
}
