/*
 * Lets subscribers follow single fields of the `localAppState` slice. Not all fields have an
 * observable here: `orderWish`, `ownLines`, `trackingEvent` and `isJoiningWaitlist` don't.
 */
import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { StoreHandle } from '../root-state';
import type { LocalAppState } from './local-app-state';

/** One observable per field. It emits the current value on subscription, then every new one. */
@Injectable({ providedIn: 'root' })
export class LocalAppStateSelectors {
  /**
   * Must be declared before the observables, whose initializers already use it through `field`.
   */
  private readonly store = inject(StoreHandle);

  readonly authMode = this.field('authMode');
  readonly authSSO = this.field('authSSO');
  readonly authPhone = this.field('authPhone');
  readonly authRequestId = this.field('authRequestId');
  readonly selectedOrderTime = this.field('selectedOrderTime');
  readonly waitlistDetails = this.field('waitlistDetails');
  readonly userEggmoji = this.field('userEggmoji');
  readonly cmsOptions = this.field('cmsOptions');
  /**
   * The only field with a value from the start: the reducer's initial state sets it to false.
   */
  readonly loading = this.field('loading');
  readonly selectedMenuFilter = this.field('selectedMenuFilter');
  readonly otpCountdownExpiry = this.field('otpCountdownExpiry');
  readonly groupOrder = this.field('groupOrder');
  readonly groupOrderParticipantName = this.field('groupOrderParticipantName');
  readonly cmsGroupOrdering = this.field('cmsGroupOrdering');
  readonly basketLastModifiedTimestamp = this.field('basketLastModifiedTimestamp');
  readonly isGroupOrderChecked = this.field('isGroupOrderChecked');
  readonly activeTrip = this.field('activeTrip');
  /**
   * Changes as users sign in and out, through `separateUserData` instead of a setter action.
   */
  readonly leftBehind = this.field('leftBehind');

  /**
   * Keeps the type of the named field, so `field('loading')` gives an observable of `boolean |
   * undefined`.
   */
  private field<Field extends keyof LocalAppState>(name: Field): Observable<LocalAppState[Field]> {
    return this.store.select(({ localAppState }) => localAppState[name]);
  }
}
