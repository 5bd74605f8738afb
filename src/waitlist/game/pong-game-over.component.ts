import { Component, input } from '@angular/core';
import { AnimationComponent } from '../../shared/animation/animation.component';
import { SvgIconComponent } from '../../shared/icon/svg-icon.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import { FinalScoreComponent } from './final-score.component';

/** The end screen of a game, shown if there is no news about the party. */
@Component({
  selector: 'app-pong-game-over',
  template: `
    <div class="whole-screen">
      <button
        type="button"
        class="close"
        [attr.aria-label]="'Waitlist.dismiss_modal' | translate"
        (click)="close()()"
      >
        <svg type="32-close" class="icon-size--lg"></svg>
      </button>
      <app-animation path="/assets/lottie/egg-fall.json" [loop]="false" />
      <h1>{{ 'Waitlist.game.over' | translate }}</h1>
      <p>{{ 'Waitlist.game.sad_trombone' | translate }}</p>
      <app-final-score [score]="score()" />
      <button type="button" class="btn--primary" (click)="close()('play')">
        {{ 'Waitlist.game.again' | translate }}
      </button>
      <button type="button" class="linkbtn--sm" (click)="close()()">
        {{ 'Waitlist.return' | translate }}
      </button>
    </div>
  `,
  styleUrl: '../whole-screen.scss',
  imports: [AnimationComponent, FinalScoreComponent, SvgIconComponent, TranslatePipe],
})
export class PongGameOverComponent {
  readonly score = input.required<number>();
  /** Returns to the waitlist, or plays again with "play". */
  readonly close = input.required<(choice?: 'play') => void>();
}
