import { Component, input } from '@angular/core';
import { DecimalPipe } from '@angular/common';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** "FINAL SCORE 007" */
@Component({
  selector: 'app-final-score',
  template: `
    <p class="h7">{{ 'Waitlist.game.final_score' | translate }}</p>
    <p class="h1">{{ score() | number: '3.0-0' }}</p>
  `,
  styles: ':host { display: block; text-align: center; }',
  imports: [DecimalPipe, TranslatePipe],
})
export class FinalScoreComponent {
  readonly score = input.required<number>();
}
