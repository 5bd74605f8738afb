import { Directive, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { OverlayService } from '../overlays/overlay.service';

/** Shows HTML from the CMS, sanitized. Links to our own pages open in the app. */
@Directive({
  selector: '[cmsHtml]',
  host: { '[innerHTML]': 'cmsHtml()', '(click)': 'follow($event)' },
})
export class CmsHtmlDirective {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);

  readonly cmsHtml = input.required<string>();

  protected follow(event: Event): void {
    const address = (event.target as Element).closest('a')?.getAttribute('href');
    // URLs such as "https:" and "tel:" leave the app.
    if (!address || /^([a-z][a-z\d+.-]*:|\/\/)/i.test(address)) return;
    event.preventDefault();
    this.overlays.stepBack();
    void this.router.navigateByUrl(address);
  }
}
