import { Component, computed, inject, input } from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { GenericModalComponent } from '../overlays/generic-modal.component';

/** Shows a page of the brand's marketing site at a kiosk, where nobody could close a new window. */
@Component({
  selector: 'app-outside-page',
  template: `
    <app-generic-modal [title]="title()" [contentTemplate]="content" (onXCloseBtn)="close()()" />
    <ng-template #content>
      <!-- The page must not open windows, replace the app or store anything. -->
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
})
export class OutsidePageComponent {
  private readonly sanitizer = inject(DomSanitizer);

  readonly title = input.required<string>();
  /** Only pass URLs that the app has built, because this skips Angular's security check. */
  readonly url = input.required<string>();
  readonly close = input.required<() => void>();

  protected readonly page = computed(() =>
    this.sanitizer.bypassSecurityTrustResourceUrl(this.url()),
  );
}
