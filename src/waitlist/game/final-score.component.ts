import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { DecimalPipe } from '@angular/common';

/** "FINAL SCORE 007" */
@Component({
  selector: 'app-final-score',
  template: `
    <p class="h7">Final score</p>
    <p class="h1">{{ score() | number: '3.0-0' }}</p>
  `,
  styles: ':host { display: block; text-align: center; }',
  imports: [DecimalPipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FinalScoreComponent {
  readonly score = input.required<number>();
}
