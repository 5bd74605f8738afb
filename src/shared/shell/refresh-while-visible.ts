import { DOCUMENT, inject, Signal } from '@angular/core';
import { filter, fromEvent, interval, merge, Observable } from 'rxjs';
import { whileOnTop } from './page-stack';

const minute = 60_000;

/**
 * For what changes without the guest: `renew` is called each time that the page comes on top, that the
 * guest comes back to the app, and that another minute has passed meanwhile. Returns what `whileOnTop()`
 * does.
 */
export function refreshWhileVisible(renew: () => void): Signal<boolean> {
  const document = inject(DOCUMENT);
  return whileOnTop(() => {
    renew();
    const later = looks(document).subscribe(renew);
    return () => later.unsubscribe();
  });
}

/** Each return of the guest to the app, and each minute that they have it before them. */
export function looks(document: Document): Observable<unknown> {
  return merge(fromEvent(document, 'visibilitychange'), interval(minute)).pipe(
    filter(() => !document.hidden),
  );
}
