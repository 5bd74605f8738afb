import { booleanAttribute, Component, inject, input } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { UtilitiesService } from '../platform/utilities.service';
import { FooterLinksComponent } from './footer-links.component';

/** The footer of the web site. It loads after the page above it. Phones have none. */
@Component({
  selector: 'app-custom-footer',
  template: `
    @if (isShown) {
      @defer (on idle) {
        <app-footer-links [mini]="mini()" />
      }
    }
  `,
  styles: `
    :host {
      /* Below a short page, the footer sticks to the bottom of the browser window. */
      position: sticky;
      top: 100vh;
      display: block;
    }
  `,
  imports: [FooterLinksComponent],
})
export class CustomFooterComponent {
  private readonly environment = inject(ENVIRONMENT);

  /** Shows only the policies and the fine print. */
  readonly mini = input(false, { transform: booleanAttribute });

  protected readonly isShown =
    this.environment.showComponentFooter &&
    this.environment.showGlobalFooter &&
    !inject(UtilitiesService).isMobilePlatform();
}
