import { Component, input } from '@angular/core';
import { GenericModalComponent } from '../../shared/overlays/generic-modal.component';
import { TranslatePipe } from '../../shared/texts/translate.pipe';
import type { FeedbackResponseType } from './review.service';

/** Asks for a review of the order. */
@Component({
  selector: 'app-app-review-modal',
  template: `
    <app-generic-modal
      title="App_review.heading"
      [contentTemplate]="content"
      (onXCloseBtn)="close()()"
    />

    <ng-template #content>
      <div class="body">
        <p>{{ 'App_review.title' | translate }}</p>
        <div class="answers">
          <button type="button" (click)="close()('bad')">
            <img src="/assets/images/woodcuts/nearby_default.webp" alt="" width="120" height="90" />
            {{ 'App_review.not_best' | translate }}
          </button>
          <button type="button" (click)="close()('good')">
            <img
              src="/assets/images/woodcuts/favorites_default.webp"
              alt=""
              width="120"
              height="90"
            />
            {{ 'App_review.loved_it' | translate }}
          </button>
        </div>
        <button type="button" class="btn--secondary" (click)="close()('do_not_ask_again')">
          {{ 'App_review.dont_ask_again' | translate }}
        </button>
      </div>
    </ng-template>
  `,
  styleUrl: './app-review-modal.component.scss',
  imports: [GenericModalComponent, TranslatePipe],
})
export class AppReviewModalComponent {
  readonly close = input.required<(answer?: FeedbackResponseType) => void>();
}
