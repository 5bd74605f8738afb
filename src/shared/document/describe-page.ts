import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { whileOnTop } from '../shell/page-stack';
import { SeoService } from './seo.service';

/**
 * Sets the document's title and meta tags from the page's route and counts the page view, each time
 * the page comes on top. Call this in an injection context.
 */
export function describePage({ raisePageView = true } = {}): void {
  const [route, seoService] = [inject(ActivatedRoute), inject(SeoService)];
  whileOnTop(() => seoService.addSeoData(route, raisePageView));
}
