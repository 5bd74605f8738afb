/*
 * Opens two pages in a row through `SeoService` and checks that the second leaves nothing of the
 * first behind in the title and meta tags. The order matters, because the later assertions compare
 * with what the first page wrote.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter } from '@angular/router';
import { provideAppStore } from '../../core/state/provide-app-store';
import { StoreHandle } from '../../core/state/root-state';
import { SeoService } from './seo.service';

describe('page title and meta tags', () => {
  const content = (name: string) =>
    document.querySelector<HTMLMetaElement>(`meta[name="${name}"]`)?.content;

  it('a new page replaces all of them', () => {
    TestBed.configureTestingModule({ providers: [provideAppStore(), provideRouter([])] });
    const seo = TestBed.inject(SeoService);
    const viewed = () => TestBed.inject(StoreHandle).getValue().eventState.pageViewed;

    seo.setCustomMetaData('Eggs | Mornvale', 'All eggs', 'eggs', '');
    expect(document.title).toBe('Eggs | Mornvale');
    expect([content('description'), content('keywords'), content('robots')]).toEqual([
      'All eggs',
      'eggs',
      '',
    ]);
    // The test never navigates, so the router's URL is still "/".
    expect(viewed()).toEqual({ url: '/', title: 'Eggs | Mornvale' });

    const data = { title: 'Bag | Mornvale', metatags: { robots: 'noindex' } };
    seo.addSeoData({ snapshot: { data } } as unknown as ActivatedRoute, false);
    expect(document.title).toBe('Bag | Mornvale');
    // The second page only has `robots`, so the first page's description must be gone rather than
    // left over.
    expect([content('description'), content('robots')]).toEqual([undefined, 'noindex']);
    // The second call passed `false` for the page view, so the store still holds the first one.
    expect(viewed()?.title).toBe('Eggs | Mornvale');
    // Both calls set the marker for a loaded page, but it may exist only once.
    expect(document.querySelectorAll('#page-loaded')).toHaveLength(1);
  });
});
