import { Directive, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { OverlayService } from '../overlays/overlay.service';

/** Shows HTML from the CMS, sanitized. Links to our own pages open in the app. */
@Directive({
  selector: '[cmsHtml]',
  host: { '[innerHTML]': 'cmsHtml()', '(click)': 'openLink($event)' },
})
export class CmsHtmlDirective {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);

  readonly cmsHtml = input.required<string>();

  protected openLink(event: Event): void {
    const url = (event.target as Element).closest('a')?.getAttribute('href');
    // The browser handles links to other sites, phone numbers and email addresses.
    if (!url || /^([a-z][a-z\d+.-]*:|\/\/)/i.test(url)) return;
    event.preventDefault();
    this.overlays.stepBack();
    void this.router.navigateByUrl(url);
  }
}
