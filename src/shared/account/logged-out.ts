import { InjectionToken } from '@angular/core';
import { Subject } from 'rxjs';

/** Emits when the user signs out, so that open pages can clear their data. */
export const LOGGED_OUT = new InjectionToken('LOGGED_OUT', {
  providedIn: 'root',
  factory: () => new Subject<void>(),
});
