import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';

/** Sets the document's title and meta tags and counts page views. */
@Injectable({ providedIn: 'root' })
export class SeoService {
  private readonly document = inject(DOCUMENT);
  private readonly router = inject(Router);
  private readonly eventStateActions = inject(EventStateActions);
  /** The fallback for pages without a title. */
  private readonly appTitle = this.document.title;

  /** For pages whose title and meta tags are in their route. Call this each time the page opens. */
  addSeoData({ snapshot: { data } }: ActivatedRoute, raisePageView = true): void {
    this.describePage(data['title'] ?? this.appTitle, data['metatags'] ?? {}, raisePageView);
  }

  /** For pages whose title and meta tags depend on their content. */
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
    for (const name of ['description', 'keywords', 'robots']) this.find('name', name)?.remove();
  }

  updateOpenGraphData(): void {
    this.write('property', 'og:url', this.document.location.href);
  }

  /** Tells crawlers and tests that the first page has loaded. */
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
    this.document.title = title;
    this.removeMetaData();
    for (const [name, content] of Object.entries(metatags)) this.write('name', name, content);
    if (raisePageView) this.eventStateActions.pageViewed({ url: this.router.url, title });
    this.setPageLoaded();
  }

  private find(kind: 'name' | 'property', name: string): Element | null {
    return this.document.head.querySelector(`meta[${kind}="${name}"]`);
  }

  private write(kind: 'name' | 'property', name: string, content: string): void {
    const { head } = this.document;
    const tag = this.find(kind, name) ?? head.appendChild(this.document.createElement('meta'));
    tag.setAttribute(kind, name);
    tag.setAttribute('content', content);
  }
}
