import { inject, Injectable } from '@angular/core';
import { lazy } from '../../core/lazy';
import * as actions from '../../core/state/local-app-state/local-app-state.actions';
import type { LocalAppState } from '../../core/state/local-app-state/local-app-state';
import { StoreHandle } from '../../core/state/root-state';
import { loadTimeSelection } from '../overlays/area-windows';

type Value<Field extends keyof LocalAppState> = LocalAppState[Field] | null;

/** Changes what the app keeps for itself. */
@Injectable({ providedIn: 'root' })
export class LocalAppStateActions {
  private readonly store = inject(StoreHandle);
  private readonly sharedComponentService = lazy(loadTimeSelection);

  setAuthenticationMode(mode: Value<'authMode'>): void {
    this.store.dispatch(actions.setAuthMode(mode));
  }

  setAuthenticationSSO(provider: Value<'authSSO'>): void {
    this.store.dispatch(actions.setAuthSso(provider));
  }

  setAuthenticationPhone(phone: Value<'authPhone'>): void {
    this.store.dispatch(actions.setAuthPhone(phone));
  }

  setAuthRequestId(id: Value<'authRequestId'>): void {
    this.store.dispatch(actions.setAuthRequestId(id));
  }

  setOrderTime(time: Value<'selectedOrderTime'>): void {
    this.store.dispatch(actions.setOrderTime(time));
  }

  setWaitlistDetails(party: Value<'waitlistDetails'>): void {
    this.store.dispatch(actions.setWaitlistDetails(party));
  }

  setUserEggmoji(eggmoji: Value<'userEggmoji'>): void {
    this.store.dispatch(actions.setUserEggmoji(eggmoji));
  }

  setCmsOptions(options: Value<'cmsOptions'>): void {
    this.store.dispatch(actions.setCmsOptions(options));
  }

  setLoading(loading: boolean): void {
    this.store.dispatch(actions.setLoading(loading));
  }

  /** Waits for a window that a flow has opened, without the busy screen over it. */
  async uncovered<Answer>(window: Promise<Answer>): Promise<Answer> {
    const { loading } = this.store.getValue().localAppState;
    if (!loading) return window;
    this.setLoading(false);
    try {
      return await window;
    } finally {
      this.setLoading(true);
    }
  }

  setTrackingEvent(event: Value<'trackingEvent'>): void {
    this.store.dispatch(actions.setTrackingEvent(event));
  }

  setFilter(filter: Value<'selectedMenuFilter'>): void {
    this.store.dispatch(actions.setMenuFilter(filter));
  }

  setGroupOrderChecked(checked: boolean): void {
    this.store.dispatch(actions.setSsoGroupOrderChecked(checked));
  }

  setOtpCountdown(time: Value<'otpCountdownExpiry'>): void {
    this.store.dispatch(actions.setOtpCountdownExpiry(time));
  }

  setGroupOrder(groupOrder: Value<'groupOrder'>): void {
    this.store.dispatch(actions.setGroupOrder(groupOrder));
  }

  setGroupOrderParticipantName(name: Value<'groupOrderParticipantName'>): void {
    this.store.dispatch(actions.setGroupOrderParticipantName(name));
  }

  setCmsGroupOrder(allowed: boolean): void {
    this.store.dispatch(actions.setCmsGroupOrder(allowed));
  }

  setBasketLastModifiedTimestamp(milliseconds: Value<'basketLastModifiedTimestamp'>): void {
    this.store.dispatch(actions.setBasketLastModifiedTimestamp(milliseconds));
  }

  setActiveTrip(trip: Value<'activeTrip'>): void {
    this.store.dispatch(actions.setActiveTrip(trip));
  }

  /** Lets the guest change when, and from there also where, to get the food. */
  async openTimeSelectionModal(): Promise<void> {
    const windows = await this.sharedComponentService();
    await windows.showTimeModeSelection({ hideHandOffSelection: true, showChangeLink: true });
  }

  clearGroupOrder(): void {
    this.setGroupOrder(null);
    this.setGroupOrderParticipantName(null);
    this.setGroupOrderChecked(false);
  }
}
