import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { AnimationComponent } from '../../app/animation/animation.component';
import { SvgIconComponent } from '../../app/icon/svg-icon.component';
import { FinalScoreComponent } from './final-score.component';

/** The end of a game, for guests who have nothing more important to learn. */
@Component({
  selector: 'app-pong-game-over',
  template: `
    <div class="whole-screen">
      <button type="button" class="close" aria-label="Dismiss Modal" (click)="close()()">
        <svg type="32-close" class="icon-size--lg"></svg>
      </button>
      <app-animation path="/assets/lottie/egg-fall.json" [loop]="false" />
      <h1>Game over</h1>
      <p>(sad trombone)</p>
      <app-final-score [score]="score()" />
      <button type="button" class="btn--primary" (click)="close()('play')">Play Again</button>
      <button type="button" class="linkbtn--sm" (click)="close()()">Return to Waitlist</button>
    </div>
  `,
  styleUrl: '../whole-screen.scss',
  imports: [AnimationComponent, FinalScoreComponent, SvgIconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PongGameOverComponent {
  readonly score = input.required<number>();
  /** Without "play", back to the line. */
  readonly close = input.required<(choice?: 'play') => void>();
}
