import { Component, input } from '@angular/core';
import { TranslatePipe } from '../../shared/texts/translate.pipe';

/** Explains why a list is empty. Its content offers the next step. */
@Component({
  selector: 'app-finder-message',
  template: `
    @if (image(); as image) {
      <img [src]="image" alt="" width="240" height="160" />
    }
    <h2 class="h4">{{ heading() | translate }}</h2>
    <ng-content />
  `,
  styleUrl: './finder-message.component.scss',
  imports: [TranslatePipe],
})
export class FinderMessageComponent {
  readonly image = input<string>();
  readonly heading = input.required<string>();
}
