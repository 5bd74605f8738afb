import { Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { fromEvent, map, merge, startWith } from 'rxjs';

/** Tells whether the device is online. */
@Injectable({ providedIn: 'root' })
export class NetworkService {
  readonly connected = toSignal(
    merge(fromEvent(window, 'online'), fromEvent(window, 'offline')).pipe(
      startWith(null),
      map(() => navigator.onLine),
    ),
    { requireSync: true },
  );
}
