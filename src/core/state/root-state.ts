import { inject, Injectable, Signal } from '@angular/core';
import { Action, State, Store } from '@ngrx/store';
import { Observable } from 'rxjs';
import type { AppState } from './app-state/app-state';
import type { EventState } from './event-state/event-state';
import type { LocalAppState } from './local-app-state/local-app-state';
import type { LocationState } from './location-state/location-state';

export interface RootState {
  appState: AppState;
  eventState: EventState;
  localAppState: LocalAppState;
  locationState: LocationState;
}

/** A signal for each field of a slice. */
type Signals<Slice> = { readonly [Field in keyof Slice]-?: Signal<Slice[Field]> };

/**
 * The store. Use a signal such as `appState.basket` to react to changes, and
 * `getValue().appState.basket` to read a value once.
 */
@Injectable({ providedIn: 'root' })
export class StoreHandle {
  private readonly state = inject<State<RootState>>(State);
  private readonly store = inject<Store<RootState>>(Store);

  readonly appState = this.signalsOf('appState');
  readonly localAppState = this.signalsOf('localAppState');
  readonly locationState = this.signalsOf('locationState');

  /** Returns the action, for callers that need its payload. */
  readonly dispatch = <Dispatched extends Action>(action: Dispatched): Dispatched => {
    this.store.dispatch<Action>(action);
    return action;
  };

  getValue(): RootState {
    return this.state.getValue() as RootState;
  }

  /** Emits the current value on subscription, then every new one. */
  select<Value>(read: (state: RootState) => Value): Observable<Value> {
    return this.store.select(read);
  }

  private signalsOf<Slice extends keyof RootState>(slice: Slice): Signals<RootState[Slice]> {
    const read = (field: keyof RootState[Slice]) =>
      this.store.selectSignal((state) => state[slice][field]);
    // Optional fields don't exist at run time, so their names can't be listed. Hence the proxy.
    return new Proxy({} as Signals<RootState[Slice]>, {
      get: (_, field) => read(field as keyof RootState[Slice]),
    });
  }
}
