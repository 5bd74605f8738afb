import { inject, Injectable } from '@angular/core';
import { UtilitiesService } from '../app/platform/utilities.service';
import { LocalAppStateActions } from '../app/state/local-app-state-actions';
import { LoggerService } from '../core/logger/logger.service';
import { StoreHandle } from '../core/state/root-state';
import { formerParty, isListed, isOver, ListedParty } from '../core/waitlist/waitlist-party';
import { learn } from './news/party-news';
import { WaitlistService } from './waitlist.service';

const logger = new LoggerService('PartyRenewal');

/** Looks once how a party fares, for browsers: there, nobody follows it. */
@Injectable({ providedIn: 'root' })
export class PartyRenewal {
  private readonly store = inject(StoreHandle);
  private readonly waitlistService = inject(WaitlistService);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly isInstalled = inject(UtilitiesService).isMobileAppPlatform();

  /** Forgets a party that is over; its details are kept for the next time. */
  async renew(): Promise<void> {
    const { party } = this;
    if (this.isInstalled || !isListed(party)) return;
    if (isOver(party)) return this.keep(party);
    try {
      const answer = await this.waitlistService.getWaitlist(party);
      if (this.party === party) this.keep(learn(party, answer) ?? party);
    } catch (failure) {
      logger.error('not renewed: ', failure);
    }
  }

  private keep(party: ListedParty): void {
    this.localAppStateActions.setWaitlistDetails(isOver(party) ? formerParty(party) : party);
  }

  private get party() {
    return this.store.getValue().localAppState.waitlistDetails;
  }
}
