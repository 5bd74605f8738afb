import {
  booleanAttribute,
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
    @if (still() && !isLoaded()) {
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
})
export class AnimationComponent {
  private readonly container = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly path = input.required<string>();
  readonly loop = input(true);
  readonly autoplay = input(true);
  /** The animation isn't important, so it loads after the page. */
  readonly decorative = input(false, { transform: booleanAttribute });
  /** An image of the first frame, which shows until the animation has loaded. */
  readonly still = input<string>();
  protected readonly isLoaded = signal(false);
  /** For pages that play parts of the animation themselves. */
  readonly animationCreated = output<AnimationItem>();

  constructor() {
    effect((onCleanup) => {
      const loop = this.loop();
      // For guests who prefer reduced motion, an endless animation stays at its first frame.
      const autoplay = this.autoplay() && !(loop && prefersReducedMotion());
      const options = { path: this.path(), loop, autoplay };
      let destroyed = false;
      let animation: AnimationItem | undefined;
      let observer: IntersectionObserver | undefined;
      onCleanup(() => {
        destroyed = true;
        observer?.disconnect();
        animation?.destroy();
      });
      const wait = this.decorative() ? pageReady() : Promise.resolve();
      void wait.then(loadPlayer).then((player) => {
        if (destroyed || !player) return;
        animation = player.loadAnimation({
          container: this.container,
          renderer: 'svg',
          ...options,
        });
        animation.addEventListener('DOMLoaded', () => {
          this.isLoaded.set(true);
          if (loop && autoplay) observer = this.playInView(animation!);
        });
        this.animationCreated.emit(animation);
      });
    });
  }

  /** Saves battery: pauses an endless animation out of view, for example below another page. */
  private playInView(animation: AnimationItem): IntersectionObserver {
    // Otherwise, it would draw as many frames as the screen can show, not as many as its file has.
    animation.setSubframe(false);
    const observer = new IntersectionObserver((entries) => {
      if (entries.at(-1)?.isIntersecting) animation.play();
      else animation.pause();
    });
    observer.observe(this.container);
    return observer;
  }
}

/**
 * Loads the player, which is larger than most pages. If that fails, the page shows no animation.
 */
function loadPlayer(): Promise<typeof import('lottie-web').default | undefined> {
  return import('lottie-web/build/player/lottie_light.min.js').then(
    (file) => file.default,
    () => undefined,
  );
}

/**
 * Waits until the first page is usable, because the player blocks a slow phone for half a second.
 */
function pageReady(): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, 2500));
}
