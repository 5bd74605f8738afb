import { DOCUMENT, inject, Signal } from '@angular/core';
import { filter, fromEvent, interval, merge, Observable } from 'rxjs';
import { whileOnTop } from './page-stack';

const minute = 60_000;

/**
 * Calls `refresh` when the page comes on top, when the guest returns to the app and every minute
 * while the page is visible. Returns whether the page is on top.
 */
export function refreshWhileVisible(refresh: () => void): Signal<boolean> {
  const document = inject(DOCUMENT);
  return whileOnTop(() => {
    refresh();
    const subscription = visibleTicks(document).subscribe(refresh);
    return () => subscription.unsubscribe();
  });
}

/** Emits when the guest returns to the app, and every minute while it's visible. */
export function visibleTicks(document: Document): Observable<unknown> {
  return merge(fromEvent(document, 'visibilitychange'), interval(minute)).pipe(
    filter(() => !document.hidden),
  );
}
