import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { GenericModalComponent } from '../overlays/generic-modal.component';

/** Shows a page of the brand's own site at a kiosk, where a new window would never be closed. */
@Component({
  selector: 'app-outside-page',
  template: `
    <app-generic-modal [title]="title()" [contentTemplate]="content" (onXCloseBtn)="close()()" />
    <ng-template #content>
      <!-- It may neither open windows, take the place of the app nor leave anything behind. -->
      <iframe sandbox="allow-scripts" [src]="page()" [title]="title()"></iframe>
    </ng-template>
  `,
  styles: `
    iframe {
      display: block;
      width: 100%;
      height: min(70vh, 50rem);
      border: 0;
    }

    @media (min-width: 1024px) {
      :host {
        width: 38rem;
      }
    }
  `,
  imports: [GenericModalComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OutsidePageComponent {
  private readonly sanitizer = inject(DomSanitizer);

  readonly title = input.required<string>();
  /** Only one that the app has put together itself. */
  readonly address = input.required<string>();
  readonly close = input.required<() => void>();

  protected readonly page = computed(() =>
    this.sanitizer.bypassSecurityTrustResourceUrl(this.address()),
  );
}
