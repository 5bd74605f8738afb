import { InjectionToken } from '@angular/core';
import { Subject } from 'rxjs';

/** Pages that are open hold what belongs to who has just logged out. */
export const LOGGED_OUT = new InjectionToken('LOGGED_OUT', {
  providedIn: 'root',
  factory: () => new Subject<void>(),
});
