import { inject, Injectable } from '@angular/core';
import { lazy } from '../../core/lazy';
import { doorTo, tells } from '../../core/state/door-to';
import * as facts from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { loadTimeSelection } from '../area-doors';

/** Changes what the app keeps for itself. */
@Injectable({ providedIn: 'root' })
export class LocalAppStateActions extends doorTo(
  tells({
    setAuthenticationMode: facts.setAuthMode,
    setAuthenticationSSO: facts.setAuthSso,
    setAuthenticationPhone: facts.setAuthPhone,
    setAuthRequestId: facts.setAuthRequestId,
    setOrderTime: facts.setOrderTime,
    setWaitlistDetails: facts.setWaitlistDetails,
    setUserEggmoji: facts.setUserEggmoji,
    setCmsOptions: facts.setCmsOptions,
    setLoading: facts.setLoading,
    setTrackingEvent: facts.setTrackingEvent,
    setFilter: facts.setMenuFilter,
    setGroupOrderChecked: facts.setSsoGroupOrderChecked,
    setOtpCountdown: facts.setOtpCountdownExpiry,
    setGroupOrder: facts.setGroupOrder,
    setGroupOrderParticipantName: facts.setGroupOrderParticipantName,
    setCmsGroupOrder: facts.setCmsGroupOrder,
    setBasketLastModifiedTimestamp: facts.setBasketLastModifiedTimestamp,
    setActiveTrip: facts.setActiveTrip,
  }),
) {
  private readonly store = inject(StoreHandle);
  private readonly sharedComponentService = lazy(loadTimeSelection);

  /** Covers the screen until the work is done, so that a second tap does nothing. */
  async covered<Answer>(work: () => Promise<Answer>): Promise<Answer> {
    this.setLoading(true);
    try {
      return await work();
    } finally {
      this.setLoading(false);
    }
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
