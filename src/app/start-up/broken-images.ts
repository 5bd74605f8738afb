import { DOCUMENT, inject, Injectable } from '@angular/core';
import { filter, fromEvent, map, tap } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';

/** Replaces images that are missing or don't load with an empty plate. */
@Injectable({ providedIn: 'root' })
export class BrokenImages {
  private readonly plate = inject(ENVIRONMENT).emptyProductImage;

  /** Replaces images for as long as this is subscribed to. */
  readonly watch = fromEvent(inject(DOCUMENT), 'error', { capture: true }).pipe(
    map(({ target }) => target),
    filter((target) => target instanceof HTMLImageElement),
    // The image of the plate can fail, too.
    filter((image) => image.getAttribute('src') !== this.plate),
    tap((image) => (image.src = this.plate)),
  );
}
