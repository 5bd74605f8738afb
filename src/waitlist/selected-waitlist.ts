import { computed, inject, Injectable } from '@angular/core';
import { loadLocationActions } from '../api/store-actions/lazy-loaders';
import { lazy } from '../core/lazy';
import { LoggerService } from '../core/logger/logger.service';
import type { Restaurant } from '../core/restaurant/restaurant';
import { StoreHandle } from '../core/state/root-state';
import { escapeHtml } from '../core/texts/escape-html';
import { translate } from '../core/texts/translate';
import {
  formerParty,
  isInLine,
  isListed,
  ListedParty,
  restaurantAt,
} from '../core/waitlist/waitlist-party';
import { BusyScreen } from '../shared/busy/busy-screen';
import { OverlayService } from '../shared/overlays/overlay.service';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { loadPartyRefresh } from './lazy-loaders';

const logger = new LoggerService('ChosenLine');

/** Whose line it is: a party keeps its restaurant, whatever menus its guests read meanwhile. */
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
  private readonly renewal = lazy(loadPartyRefresh);
  private readonly party = this.store.localAppState.waitlistDetails;
  private readonly location = computed(() => this.party()?.location);
  private readonly selected = this.store.appState.selectedLocation;

  /** Who has never been in line may want to be where they have looked at the menu. */
  readonly restaurant = computed(() => restaurantAt(this.location()) ?? this.selected());

  /**
   * The next party joins the line of this restaurant. Answers false when the guest would rather keep
   * their place in another one.
   */
  async choose(restaurant: Restaurant): Promise<boolean> {
    // Browsers don't follow a party, which may have had its brunch since.
    if (isListed(this.party())) {
      await this.busyScreen.showDuring(async () => (await this.renewal()).renew());
    }
    const party = this.party();
    if (isInLine(party)) {
      if (party.location?.id === restaurant.id) return true;
      if (!(await this.canLeave(party, restaurant))) return false;
    }
    const next = formerParty(this.party() ?? { party_size: 2 });
    this.localAppStateActions.setWaitlistDetails({ ...next, location: restaurant });
    if (this.selected()?.id !== restaurant.id) void this.select(restaurant);
    return true;
  }

  /** For those who read its menu while they wait. The line itself needs none. */
  private async select(restaurant: Restaurant): Promise<void> {
    try {
      await (await this.locationActions()).setLocation(restaurant);
    } catch (failure) {
      logger.error('no menu: ', failure);
    }
  }

  private async canLeave(party: ListedParty, { name }: Restaurant): Promise<boolean> {
    const old = party.location?.name ?? '';
    const wantsToLeave = await this.overlays.ask({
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
