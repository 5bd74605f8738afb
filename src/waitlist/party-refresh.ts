import { inject, Injectable } from '@angular/core';
import { LoggerService } from '../core/logger/logger.service';
import { StoreHandle } from '../core/state/root-state';
import {
  rejoinDetails,
  isListed,
  isPartyOver,
  ListedParty,
  WaitlistStatus,
} from '../core/waitlist/waitlist-party';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { mergePartyUpdate } from './news/party-news';
import { WaitlistService } from './waitlist.service';

const logger = new LoggerService('PartyRefresh');

/** Refreshes the party on demand, for browsers. The installed app polls it instead. */
@Injectable({ providedIn: 'root' })
export class PartyRefresh {
  private readonly store = inject(StoreHandle);
  private readonly waitlistService = inject(WaitlistService);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly isPolled = inject(UtilitiesService).canFollowParty();

  /**
   * Reloads the party. Removes it if it is over, but keeps its details for the next time. Returns
   * whether the guest should be told that it has ended.
   */
  async refreshParty(): Promise<boolean> {
    const { party } = this;
    if (this.isPolled || !isListed(party)) return false;
    const response = await this.fetchParty(party);
    // Check this after the request, because the response corrects the clock.
    const isOld = isPartyOver(party);
    const news = response ?? (isOld ? party : undefined);
    if (!news || this.party !== party) return false;
    this.localAppStateActions.setWaitlistDetails(isPartyOver(news) ? rejoinDetails(news) : news);
    return !isOld && isPartyOver(news) && news.status !== WaitlistStatus.Seated;
  }

  private async fetchParty(party: ListedParty): Promise<ListedParty | undefined> {
    try {
      return mergePartyUpdate(party, await this.waitlistService.getWaitlist(party));
    } catch (failure) {
      logger.error('not refreshed: ', failure);
      return undefined;
    }
  }

  private get party() {
    return this.store.getValue().localAppState.waitlistDetails;
  }
}
