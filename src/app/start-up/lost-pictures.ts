import { DOCUMENT, inject, Injectable } from '@angular/core';
import { filter, fromEvent, map, tap } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';

/** Where a picture is missing or does not load, an empty plate takes its place. */
@Injectable({ providedIn: 'root' })
export class LostPictures {
  private readonly plate = inject(ENVIRONMENT).emptyProductImage;

  /** Replaces them for as long as it is subscribed to. */
  readonly replaced = fromEvent(inject(DOCUMENT), 'error', { capture: true }).pipe(
    map(({ target }) => target),
    filter((target) => target instanceof HTMLImageElement),
    // The plate itself can be lost, too.
    filter((picture) => picture.getAttribute('src') !== this.plate),
    tap((picture) => (picture.src = this.plate)),
  );
}
