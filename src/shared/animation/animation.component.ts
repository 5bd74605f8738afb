import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  effect,
  ElementRef,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import type { AnimationItem } from 'lottie-web';
import { prefersReducedMotion } from './reduced-motion';

/** `<app-animation path="/assets/lottie/loader-egg.json" />` plays a vector animation. */
@Component({
  selector: 'app-animation',
  template: `
    @if (still() && !isThere()) {
      <img [src]="still()" alt="" />
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
    }

    img {
      position: absolute;
      inset: 0;
      width: 100%;
      height: 100%;
    }
  `,
  host: { 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AnimationComponent {
  private readonly container = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly path = input.required<string>();
  readonly loop = input(true);
  readonly autoplay = input(true);
  /** Mere decoration: it comes when the guest has long been able to use the page. */
  readonly decorative = input(false, { transform: booleanAttribute });
  /** A picture of how it begins, which stands in its place until it comes. */
  readonly still = input<string>();
  protected readonly isThere = signal(false);
  /** For those who play parts of it themselves. */
  readonly animationCreated = output<AnimationItem>();

  constructor() {
    effect((onCleanup) => {
      const loop = this.loop();
      // Who wants less movement sees the first picture of what would never end.
      const autoplay = this.autoplay() && !(loop && prefersReducedMotion());
      const options = { path: this.path(), loop, autoplay };
      let destroyed = false;
      let animation: AnimationItem | undefined;
      onCleanup(() => {
        destroyed = true;
        animation?.destroy();
      });
      const wait = this.decorative() ? pageAtRest() : Promise.resolve();
      void wait.then(loadPlayer).then((player) => {
        if (destroyed || !player) return;
        animation = player.loadAnimation({
          container: this.container,
          renderer: 'svg',
          ...options,
        });
        animation.addEventListener('DOMLoaded', () => this.isThere.set(true));
        this.animationCreated.emit(animation);
      });
    });
  }
}

/**
 * The player weighs more than most pages, so it comes with the first animation. Where it does not,
 * the page goes without.
 */
function loadPlayer(): Promise<typeof import('lottie-web').default | undefined> {
  return import('lottie-web/build/player/lottie_light.min.js').then(
    (file) => file.default,
    () => undefined,
  );
}

/** On a slow phone the player works for half a second, just when the first page appears. */
function pageAtRest(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, 2500));
}
