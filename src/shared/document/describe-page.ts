import { inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { whileOnTop } from '../shell/page-stack';
import { SeoService } from './seo.service';

/**
 * Has the document say what the page's route says of it, and counts the view, each time that the
 * page comes on top. Call it where services can be injected.
 */
export function describePage({ raisePageView = true } = {}): void {
  const [route, seoService] = [inject(ActivatedRoute), inject(SeoService)];
  whileOnTop(() => seoService.addSeoData(route, raisePageView));
}
