import { Component, effect, input, signal, untracked } from '@angular/core';
import type { AnimationItem } from 'lottie-web';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { prefersReducedMotion } from '../../shared/animation/reduced-motion';

/** The animated picture of an option. It plays once when the option is chosen. */
@Component({
  selector: 'app-modifier-lottie',
  template: `
    @if (failed()) {
      <ng-content />
    } @else {
      <app-animation
        [path]="'/assets/lottie/' + animation() + '.json'"
        [autoplay]="false"
        [loop]="false"
        (animationCreated)="watchLoading($event)"
      />
    }
  `,
  imports: [AnimationComponent],
})
export class ModifierLottieComponent {
  readonly animation = input.required<string>();
  readonly selected = input(false);
  private readonly player = signal<AnimationItem | undefined>(undefined);
  /** If the animation fails to load, the static picture (the content) replaces it. */
  protected readonly failed = signal(false);

  constructor() {
    let wasSelected: boolean | undefined;
    effect(() => {
      const selected = this.selected();
      const isNew = selected && wasSelected === false;
      wasSelected = selected;
      if (isNew && !prefersReducedMotion()) untracked(this.player)?.goToAndPlay(0, true);
    });
  }

  protected watchLoading(player: AnimationItem): void {
    this.player.set(player);
    player.addEventListener('data_failed', () => this.failed.set(true));
  }
}
