import { inject, Injectable } from '@angular/core';
import type { GroupOrder } from '../../core/group-order/group-order';
import type { OwnLine } from '../../core/group-order/own-lines';
import type { CmsOption } from '../../core/state/local-app-state/local-app-state';
import * as actions from '../../core/state/local-app-state/local-app-state.actions';
import type { TrackingEvent } from '../../core/state/local-app-state/tracking-event-type';
import { StoreHandle } from '../../core/state/root-state';
import type { Dayjs } from '../../core/time/dayjs';
import type { WaitlistParty } from '../../core/waitlist/waitlist-party';
import { AREA_SERVICES } from '../area-services';
import { BusyScreen } from '../busy/busy-screen';

/** Changes the part of the state that the server doesn't know. */
@Injectable({ providedIn: 'root' })
export class LocalAppStateActions {
  private readonly store = inject(StoreHandle);
  private readonly areaServices = inject(AREA_SERVICES);
  private readonly busyScreen = inject(BusyScreen);

  setAuthenticationMode(mode: 'login' | 'signup'): void {
    this.store.dispatch(actions.setAuthenticationMode(mode));
  }

  setAuthenticationSSO(provider: string | null): void {
    this.store.dispatch(actions.setAuthenticationSSO(provider));
  }

  setAuthenticationPhone(phone: string | null): void {
    this.store.dispatch(actions.setAuthenticationPhone(phone));
  }

  setAuthRequestId(id: string | null): void {
    this.store.dispatch(actions.setAuthRequestId(id));
  }

  setOrderTime(time: Dayjs | 'ASAP' | null): void {
    this.store.dispatch(actions.setOrderTime(time));
  }

  setWaitlistDetails(party: WaitlistParty | null): void {
    this.store.dispatch(actions.setWaitlistDetails(party));
  }

  setUserEggmoji(eggmoji?: string | null): void {
    this.store.dispatch(actions.setUserEggmoji(eggmoji));
  }

  setCmsOptions(options: CmsOption[]): void {
    this.store.dispatch(actions.setCmsOptions(options));
  }

  setTrackingEvent(event: TrackingEvent | null): void {
    this.store.dispatch(actions.setTrackingEvent(event));
  }

  setFilter(filter?: string | null): void {
    this.store.dispatch(actions.setFilter(filter));
  }

  setGroupOrderChecked(isChecked: boolean): void {
    this.store.dispatch(actions.setGroupOrderChecked(isChecked));
  }

  setOtpCountdown(start: Dayjs | null): void {
    this.store.dispatch(actions.setOtpCountdown(start));
  }

  setGroupOrder(groupOrder: GroupOrder | null): void {
    this.store.dispatch(actions.setGroupOrder(groupOrder));
  }

  setGroupOrderParticipantName(name?: string | null): void {
    this.store.dispatch(actions.setGroupOrderParticipantName(name));
  }

  setOwnLines(lines: OwnLine[] | null): void {
    const own = lines?.map(({ id, productId }) => ({ id, productId }));
    this.store.dispatch(actions.setOwnLines(own));
  }

  setCmsGroupOrder(isAllowed: boolean): void {
    this.store.dispatch(actions.setCmsGroupOrder(isAllowed));
  }

  setBasketLastModifiedTimestamp(time: number | null): void {
    this.store.dispatch(actions.setBasketLastModifiedTimestamp(time));
  }

  setActiveTrip(trip: { partyId: string } | null): void {
    this.store.dispatch(actions.setActiveTrip(trip));
  }

  clearGroupOrder(): void {
    this.setGroupOrder(null);
    this.setGroupOrderParticipantName(null);
    this.setOwnLines(null);
    this.setGroupOrderChecked(false);
  }

  /** Lets the guest change the time of the order and, from there, the restaurant. */
  async openTimeSelectionModal(): Promise<void> {
    // The busy screen blocks a second tap while the code loads.
    const timeSelection = await this.busyScreen.showDuring(() => this.areaServices.timeSelection());
    await timeSelection.showTimeModeSelection({ hideHandOffSelection: true, showChangeLink: true });
  }
}
