import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Meta, Title } from '@angular/platform-browser';
import { ActivatedRoute, ActivatedRouteSnapshot, Router } from '@angular/router';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';

/** Gives the document the title and meta tags of the page that it shows, and counts the page view. */
@Injectable({ providedIn: 'root' })
export class SeoService {
  private readonly document = inject(DOCUMENT);
  private readonly title = inject(Title);
  private readonly meta = inject(Meta);
  private readonly router = inject(Router);
  private readonly eventStateActions = inject(EventStateActions);

  /** For pages whose texts stand in the route table, each time that they are about to show. */
  addSeoData({ snapshot }: ActivatedRoute, raisePageView = true): void {
    if (snapshot?.data) this.setMetaData(snapshot, raisePageView);
  }

  setMetaData({ data }: ActivatedRouteSnapshot, raisePageView: boolean): void {
    this.describePage(data['title'] ?? '', data['metatags'] ?? {}, raisePageView);
  }

  /** For pages whose texts are made up from what they show. */
  setCustomMetaData(
    title: string,
    description: string,
    keywords: string,
    robots: string,
    raisePageView = true,
  ): void {
    this.describePage(title, { description, keywords, robots }, raisePageView);
  }

  removeMetaData(): void {
    for (const name of ['description', 'keywords', 'robots']) this.meta.removeTag(`name="${name}"`);
  }

  updateOpenGraphData(): void {
    this.meta.updateTag({ property: 'og:url', content: this.document.location.href });
  }

  /** Tells crawlers and tests that the first page stands. */
  setPageLoaded(): void {
    if (this.document.getElementById('page-loaded')) return;
    const marker = this.document.createElement('div');
    marker.id = 'page-loaded';
    marker.hidden = true;
    this.document.body.append(marker);
  }

  private describePage(
    title: string,
    metatags: Record<string, string>,
    raisePageView: boolean,
  ): void {
    this.title.setTitle(title);
    this.removeMetaData();
    this.meta.addTags(Object.entries(metatags).map(([name, content]) => ({ name, content })));
    if (raisePageView) this.eventStateActions.pageViewed({ url: this.router.url, title });
    this.setPageLoaded();
  }
}
