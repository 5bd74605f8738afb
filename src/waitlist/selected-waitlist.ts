import { computed, inject, Injectable } from '@angular/core';
import { loadLocationActions } from '../api/store-actions/lazy-loaders';
import { lazy } from '../core/lazy';
import { LoggerService } from '../core/logger/logger.service';
import type { Restaurant } from '../core/restaurant/restaurant';
import { StoreHandle } from '../core/state/root-state';
import { escapeHtml } from '../core/texts/escape-html';
import { translate } from '../core/texts/translate';
import {
  rejoinDetails,
  isOnWaitlist,
  isListed,
  ListedParty,
  toRestaurant,
} from '../core/waitlist/waitlist-party';
import { BusyScreen } from '../shared/busy/busy-screen';
import { OverlayService } from '../shared/overlays/overlay.service';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { loadPartyRefresh } from './lazy-loaders';

const logger = new LoggerService('SelectedWaitlist');

/**
 * The restaurant whose waitlist the guest joins or is on. A party keeps its restaurant, even if the
 * guest opens the menu of another.
 */
@Injectable({ providedIn: 'root' })
export class SelectedWaitlist {
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly locationActions = lazy(loadLocationActions);
  private readonly partyActions = lazy(() =>
    import('./party-actions').then((file) => file.PartyActions),
  );
  private readonly partyRefresh = lazy(loadPartyRefresh);
  private readonly party = this.store.localAppState.waitlistDetails;
  private readonly location = computed(() => this.party()?.location);
  private readonly selected = this.store.appState.selectedLocation;

  /** The restaurant of the party. Without one, the restaurant whose menu the guest has opened. */
  readonly restaurant = computed(() => toRestaurant(this.location()) ?? this.selected());

  /**
   * Selects the waitlist of a restaurant. Returns false if the guest prefers to stay on the
   * waitlist of another.
   */
  async choose(restaurant: Restaurant): Promise<boolean> {
    // Browsers don't poll the party, so it may be over by now.
    if (isListed(this.party())) {
      await this.busyScreen.showDuring(async () => (await this.partyRefresh()).refreshParty());
    }
    const party = this.party();
    if (isOnWaitlist(party)) {
      if (party.location?.id === restaurant.id) return true;
      if (!(await this.confirmAndLeave(party, restaurant))) return false;
    }
    const next = rejoinDetails(this.party() ?? { party_size: 2 });
    this.localAppStateActions.setWaitlistDetails({ ...next, location: restaurant });
    if (this.selected()?.id !== restaurant.id) void this.loadMenu(restaurant);
    return true;
  }

  /**
   * Loads the menu, so the guest can read it while waiting. Joining doesn't need it, so errors are
   * only logged.
   */
  private async loadMenu(restaurant: Restaurant): Promise<void> {
    try {
      await (await this.locationActions()).setLocation(restaurant);
    } catch (failure) {
      logger.error('no menu: ', failure);
    }
  }

  private async confirmAndLeave(party: ListedParty, { name }: Restaurant): Promise<boolean> {
    const old = party.location?.name ?? '';
    const wantsToLeave = await this.overlays.confirm({
      title: 'Waitlist.other_line.title',
      description: escapeHtml(translate('Waitlist.other_line.description', { old, name })),
      okButtonText: 'Waitlist.other_line.switch',
      cancelButtonText: 'Waitlist.other_line.keep',
    });
    if (!wantsToLeave) return false;
    const partyActions = await this.busyScreen.showDuring(() => this.partyActions());
    return partyActions.leave(party);
  }
}
