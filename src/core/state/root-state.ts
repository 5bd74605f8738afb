import { inject, Injectable, Signal } from '@angular/core';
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

/** Each field by its name. */
type Signals<Slice> = { readonly [Field in keyof Slice]-?: Signal<Slice[Field]> };

/**
 * The store. What follows a field takes its signal, `inject(StoreHandle).appState.basket`; code that needs
 * a value once reads `getValue().appState.basket`.
 */
@Injectable({ providedIn: 'root' })
export class StoreHandle {
  private readonly state = inject<State<RootState>>(State);
  private readonly store = inject<Store<RootState>>(Store);

  readonly appState = this.signalsOf('appState');
  readonly localAppState = this.signalsOf('localAppState');
  readonly locationState = this.signalsOf('locationState');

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

  private signalsOf<Slice extends keyof RootState>(slice: Slice): Signals<RootState[Slice]> {
    const read = (field: keyof RootState[Slice]) =>
      this.store.selectSignal((state) => state[slice][field]);
    // Most fields are optional, so no list of their names exists while the app runs.
    return new Proxy({} as Signals<RootState[Slice]>, {
      get: (_, field) => read(field as keyof RootState[Slice]),
    });
  }
}
