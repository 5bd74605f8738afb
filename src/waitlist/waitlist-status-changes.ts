import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { Platform } from '@ionic/angular/platform';
import {
  distinctUntilChanged,
  EMPTY,
  exhaustMap,
  map,
  Observable,
  pairwise,
  startWith,
  switchMap,
  timer,
} from 'rxjs';
import { LoggerService } from '../core/logger/logger.service';
import { StoreHandle } from '../core/state/root-state';
import {
  rejoinDetails,
  isOnWaitlist,
  isListed,
  isPartyOver,
  ListedParty,
  WaitlistParty,
  WaitlistStatus,
} from '../core/waitlist/waitlist-party';
import { OverlayService } from '../shared/overlays/overlay.service';
import { isHomePage } from '../shared/shell/tab';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { ArrivalCheckIn } from './arrival/arrival-check-in';
import { arrivalNotification, RadarTripService } from './arrival/radar-trip.service';
import { PongGameState } from './game/pong-game-state';
import { mergePartyUpdate, findNews, PartyNews } from './news/party-news';
import { PartyActions } from './party-actions';
import { WaitlistEvents } from './waitlist-events';
import { WaitlistService } from './waitlist.service';

const pollingInterval = 10_000;
/** How long to wait for the platform before going on without its response. */
const responseTimeout = 3000;
const delay = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
const logger = new LoggerService('WaitlistStatusChanges');

const loadNewsModal = () =>
  import('./news/party-news-modal.component').then(
    ({ PartyNewsModalComponent }) => PartyNewsModalComponent,
  );

/** Polls the guest's party in the installed app, and shows what has changed. */
@Injectable({ providedIn: 'root' })
export class WaitlistStatusChanges {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly platform = inject(Platform);
  private readonly overlays = inject(OverlayService);
  private readonly waitlistService = inject(WaitlistService);
  private readonly partyActions = inject(PartyActions);
  private readonly events = inject(WaitlistEvents);
  private readonly trips = inject(RadarTripService);
  private readonly arrivalCheckIn = inject(ArrivalCheckIn);
  private readonly game = inject(PongGameState);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  private isShowingNews = false;

  private readonly parties = this.store.select(
    ({ localAppState }) => localAppState.waitlistDetails,
  );

  /** Call once, when the app starts. */
  async start(): Promise<void> {
    this.parties
      .pipe(startWith(undefined), pairwise())
      .subscribe(([before, party]) => this.handleNews(findNews(party, before)));

    this.parties
      .pipe(
        map((party) => isListed(party) && !party.deleted_at && party.id),
        distinctUntilChanged(),
        // A party saved by an earlier run may have changed, so poll at once. Later ones are new.
        switchMap((id, index) =>
          id ? timer(index ? pollingInterval : 0, pollingInterval) : this.endTrip(),
        ),
        exhaustMap(() => this.refreshParty()),
      )
      .subscribe();

    this.platform.resume.subscribe(() => void this.handleResume());
    void this.arrivalCheckIn.start();
    await this.openNotifications().catch((failure) => logger.error('notifications: ', failure));
  }

  /** Also runs when a guest signs out, because that clears the party. */
  private endTrip(): Observable<never> {
    void this.trips.cancelTrip();
    return EMPTY;
  }

  private get party(): WaitlistParty | undefined {
    return this.store.getValue().localAppState.waitlistDetails;
  }

  /**
   * Refreshes the party and removes it if it is over. A party ends by its age too, even if the
   * platform doesn't respond.
   */
  private async refreshParty(): Promise<void> {
    const response = this.pollWaitlistStatus();
    // Wait for the response first: it corrects the clock, which decides whether the party is too
    // old.
    await Promise.race([response, delay(responseTimeout)]);
    const { party } = this;
    if (isListed(party) && isPartyOver(party) && !party.deleted_at) this.removeParty(party);
    await response;
  }

  private async pollWaitlistStatus(): Promise<void> {
    const { party } = this;
    if (!isListed(party)) return;
    try {
      const response = await this.waitlistService.getWaitlist(party);
      // Ignore the response if the party has changed since the request. The next poll has the new
      // state.
      if (this.party !== party || this.partyActions.isLeaving) return;
      const updated = mergePartyUpdate(party, response);
      if (!updated) return;
      this.localAppStateActions.setWaitlistDetails(updated);
      // A canceled party should have `deleted_at` too.
      if (updated.status === WaitlistStatus.Canceled && !updated.deleted_at) {
        logger.warn('Unhandled Waitlist Status Change:', updated.id);
      }
      if (updated.status === WaitlistStatus.CheckedIn && party.status === WaitlistStatus.Waiting) {
        await this.events.reportCheckIn(updated, 'manual');
      }
    } catch (failure) {
      logger.error('Error polling waitlist status:', failure);
    }
  }

  private async openNotifications(): Promise<void> {
    const { LocalNotifications } = await import('@capacitor/local-notifications');
    await LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) => {
      if (notification.actionTypeId !== arrivalNotification) return;
      void this.open('/waitlist/info');
      void this.overlays.closeAll();
    });
  }

  /**
   * Opens the status page when a guest on the waitlist returns to the home page of the app. On
   * other pages, they may be choosing products. Refreshes the party first, because it may be over.
   */
  private async handleResume(): Promise<void> {
    const { party } = this;
    if (!isListed(party) || party.deleted_at) return;
    await Promise.race([this.refreshParty(), delay(responseTimeout)]);
    if (isHomePage(this.router.url) && isOnWaitlist(this.party)) void this.open('/waitlist/info');
  }

  private handleNews(news: PartyNews | undefined): void {
    const { party } = this;
    if (!news || !isListed(party)) return;
    if (news === 'checked-in' || news === 'table-ready') void this.trips.completeTrip();
    if (news === 'forgotten') this.localAppStateActions.setWaitlistDetails(null);
    else if (news === 'seated') this.removeParty(party);
    // During a game, the news waits until the guest ends or leaves it.
    else if (!this.game.isRunning()) void this.showNews();
  }

  /** Call when the guest leaves a game. */
  showMissedNews(): void {
    this.handleNews(findNews(this.party));
  }

  /** Whether there is news to show, in place of the end screen of a game. */
  hasNews(): boolean {
    const { party } = this;
    if (!isListed(party)) return false;
    const { CheckedIn, TableReady } = WaitlistStatus;
    const isUser = !!this.store.getValue().appState.authentication;
    const hasStatusNews = party.status === CheckedIn || party.status === TableReady;
    return !!party.deleted_at || (isUser && hasStatusNews);
  }

  /**
   * Shows the news in a modal, which updates while it is open. After a game, includes the score.
   */
  async showNews(score?: number): Promise<void> {
    if (this.isShowingNews || !this.hasNews()) return;
    this.isShowingNews = true;
    const choice = await this.overlays.show(
      loadNewsModal(),
      { score },
      { cssClass: 'whole-screen' },
    );
    this.isShowingNews = false;
    const { party } = this;
    if (!isListed(party)) return;
    if (party.deleted_at) this.removeParty(party, choice === 'rejoin');
    else if (choice === 'play') void this.open('/waitlist/game');
    else if (choice === 'waitlist' || this.isInGame) void this.open('/waitlist');
  }

  /**
   * Removes a party that is over. Keeps its details and opens the form if the guest may want to
   * join again.
   */
  private removeParty(party: ListedParty, wantsBack = false): void {
    const mayWantBack = wantsBack || this.isInWaitlist;
    this.localAppStateActions.setWaitlistDetails(mayWantBack ? rejoinDetails(party) : null);
    if (mayWantBack) void this.open('/waitlist/form');
  }

  private get isInWaitlist(): boolean {
    return this.router.url.startsWith('/waitlist');
  }

  private get isInGame(): boolean {
    return this.router.url.startsWith('/waitlist/game');
  }

  /** Replaces waitlist pages in the history, because they may be out of date. */
  private open(address: string): Promise<boolean> {
    return this.router.navigateByUrl(address, { replaceUrl: this.isInWaitlist });
  }
}
