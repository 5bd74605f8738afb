import { inject, Injectable } from '@angular/core';
import { LoggerService } from '../core/logger/logger.service';
import { StoreHandle } from '../core/state/root-state';
import {
  formerParty,
  isListed,
  isOver,
  ListedParty,
  WaitlistStatus,
} from '../core/waitlist/waitlist-party';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { mergePartyUpdate } from './news/party-news';
import { WaitlistService } from './waitlist.service';

const logger = new LoggerService('PartyRenewal');

/** Looks once how a party fares, for browsers: there, nobody follows it. */
@Injectable({ providedIn: 'root' })
export class PartyRefresh {
  private readonly store = inject(StoreHandle);
  private readonly waitlistService = inject(WaitlistService);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly isFollowed = inject(UtilitiesService).canFollowParty();

  /**
   * Forgets a party that is over; its details are kept for the next time. Answers whether the guest
   * could not know of it.
   */
  async renew(): Promise<boolean> {
    const { party } = this;
    if (this.isFollowed || !isListed(party)) return false;
    const answer = await this.ask(party);
    // Only now: the answer has set the clock, by which the party may have seemed hours old.
    const isOld = isOver(party);
    const news = answer ?? (isOld ? party : undefined);
    if (!news || this.party !== party) return false;
    this.localAppStateActions.setWaitlistDetails(isOver(news) ? formerParty(news) : news);
    return !isOld && isOver(news) && news.status !== WaitlistStatus.Seated;
  }

  private async ask(party: ListedParty): Promise<ListedParty | undefined> {
    try {
      return mergePartyUpdate(party, await this.waitlistService.getWaitlist(party));
    } catch (failure) {
      logger.error('not renewed: ', failure);
      return undefined;
    }
  }

  private get party() {
    return this.store.getValue().localAppState.waitlistDetails;
  }
}
