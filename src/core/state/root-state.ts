import { inject, Injectable } from '@angular/core';
import { Action, State, Store } from '@ngrx/store';
import { Observable } from 'rxjs';
import type { AppState } from './app-state/app-state';
import type { EventState } from './event-state/event-state';
import type { LocalAppState } from './local-app-state/local-app-state';
import type { LocationState } from './location-state/location-state';

/** All that the store holds. */
export interface RootState {
  appState: AppState;
  eventState: EventState;
  localAppState: LocalAppState;
  locationState: LocationState;
}

/** The store, for code that needs a value at once: `inject(StoreHandle).getValue().appState.basket`. */
@Injectable({ providedIn: 'root' })
export class StoreHandle {
  private readonly state = inject<State<RootState>>(State);
  private readonly store = inject<Store<RootState>>(Store);

  /** Gives the action back, for callers that go on with its payload. */
  readonly dispatch = <Fact extends Action>(fact: Fact): Fact => {
    this.store.dispatch<Action>(fact);
    return fact;
  };

  getValue(): RootState {
    return this.state.getValue() as RootState;
  }

  /** A field's value at once, and then each different one. */
  select<Value>(read: (state: RootState) => Value): Observable<Value> {
    return this.store.select(read);
  }
}
