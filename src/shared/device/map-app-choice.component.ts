/*
 * Shows a button for each map app in a modal and reports the result through the function that its
 * opener passes in as `close`. A button hands over its app, while the modal's own close button
 * hands over nothing, which lets the opener tell a choice from a dismissal.
 */
import { Component, input } from '@angular/core';
import { GenericModalComponent } from '../overlays/generic-modal.component';
import type { MapApp } from './map-apps';

/** Asks the guest of an iPhone which map app to open. */
@Component({
  selector: 'app-map-app-choice',
  template: `
    <app-generic-modal
      title="Location.get_directions"
      [contentTemplate]="content"
      (onXCloseBtn)="close()()"
    />
    <ng-template #content>
      <div class="body">
        @for (app of apps(); track app.name) {
          <button type="button" class="btn--secondary" (click)="close()(app)">
            {{ app.name }}
          </button>
        }
      </div>
    </ng-template>
  `,
  styles: `
    @use 'modals' as *;

    .body {
      @include modal-body;
      display: grid;
      gap: var(--space-sm);
    }
  `,
  imports: [GenericModalComponent],
})
export class MapAppChoiceComponent {
  readonly apps = input.required<MapApp[]>();
  /**
   * The function is itself the value of a signal, so the template calls twice: `close()` reads it
   * and `(app)` runs it.
   */
  readonly close = input.required<(chosen?: MapApp) => void>();
}
