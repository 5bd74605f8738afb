import { ChangeDetectionStrategy, Component, effect, input, signal } from '@angular/core';
import type { AnimationItem } from 'lottie-web';
import { AnimationComponent } from '../../app/animation/animation.component';
import { prefersReducedMotion } from '../../app/animation/reduced-motion';

/** The moving picture of an option: it rests until the option is chosen, and then plays once. */
@Component({
  selector: 'app-modifier-lottie',
  template: `
    <app-animation
      [path]="'/assets/lottie/' + animation() + '.json'"
      [autoplay]="false"
      [loop]="false"
      (animationCreated)="player.set($event)"
    />
  `,
  imports: [AnimationComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ModifierLottieComponent {
  readonly animation = input.required<string>();
  readonly selected = input(false);
  protected readonly player = signal<AnimationItem | undefined>(undefined);

  constructor() {
    let wasSelected: boolean | undefined;
    effect(() => {
      const selected = this.selected();
      const isNew = selected && wasSelected === false;
      wasSelected = selected;
      if (isNew && !prefersReducedMotion()) this.player()?.goToAndPlay(0, true);
    });
  }
}
