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
  formerParty,
  isInLine,
  isListed,
  isOver,
  ListedParty,
  WaitlistParty,
  WaitlistStatus,
} from '../core/waitlist/waitlist-party';
import { OverlayService } from '../shared/overlays/overlay.service';
import { isHomePage } from '../shared/shell/tab';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { ArrivalCheckIn, arrivalNotification } from './arrival/arrival-check-in';
import { RadarTripService } from './arrival/radar-trip.service';
import { PongGameState } from './game/pong-game-state';
import { mergePartyUpdate, newsOf, PartyNews } from './news/party-news';
import { PartyActions } from './party-actions';
import { WaitlistEvents } from './waitlist-events';
import { WaitlistService } from './waitlist.service';

const pollingInterval = 10_000;
/** How long a guest waits for an answer. */
const patience = 3000;
const after = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
const logger = new LoggerService('WaitlistStatusChanges');

const loadNews = () =>
  import('./news/party-news-modal.component').then(
    ({ PartyNewsModalComponent }) => PartyNewsModalComponent,
  );

/** Follows the guest's party in the installed app, from the sofa to the table. */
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
  private readonly arrivals = inject(ArrivalCheckIn);
  private readonly game = inject(PongGameState);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  private isTelling = false;

  private readonly parties = this.store.select(
    ({ localAppState }) => localAppState.waitlistDetails,
  );

  /** For the start of the app, once. */
  async start(): Promise<void> {
    this.parties
      .pipe(startWith(undefined), pairwise())
      .subscribe(([before, party]) => this.react(newsOf(party, before)));

    this.parties
      .pipe(
        map((party) => isListed(party) && !party.deleted_at && party.id),
        distinctUntilChanged(),
        // What an earlier run of the app has kept may have changed long ago.
        switchMap((id, index) =>
          id ? timer(index ? pollingInterval : 0, pollingInterval) : this.endTrip(),
        ),
        exhaustMap(() => this.renew()),
      )
      .subscribe();

    this.platform.resume.subscribe(() => void this.comeBack());
    void this.arrivals.start();
    await this.openNotifications().catch((failure) => logger.error('notifications: ', failure));
  }

  /** Also who signs out is followed no longer. */
  private endTrip(): Observable<never> {
    void this.trips.cancelTrip();
    return EMPTY;
  }

  private get party(): WaitlistParty | undefined {
    return this.store.getValue().localAppState.waitlistDetails;
  }

  /** Who has waited longer than anybody does is done with the list, also where nobody says so. */
  private async renew(): Promise<void> {
    const answer = this.pollWaitlistStatus();
    // It sets the clock, by which the party may have seemed hours old.
    await Promise.race([answer, after(patience)]);
    const { party } = this;
    if (isListed(party) && isOver(party) && !party.deleted_at) this.partWith(party);
    await answer;
  }

  private async pollWaitlistStatus(): Promise<void> {
    const { party } = this;
    if (!isListed(party)) return;
    try {
      const answer = await this.waitlistService.getWaitlist(party);
      // Since then it has been changed or has gone; the next answer counts.
      if (this.party !== party || this.partyActions.isLeaving) return;
      const learned = mergePartyUpdate(party, answer);
      if (!learned) return;
      this.localAppStateActions.setWaitlistDetails(learned);
      // Whoever is taken off the list has a time for that, too.
      if (learned.status === WaitlistStatus.Canceled && !learned.deleted_at) {
        logger.warn('Unhandled Waitlist Status Change:', learned.id);
      }
      if (learned.status === WaitlistStatus.CheckedIn && party.status === WaitlistStatus.Waiting) {
        await this.events.checkedIn(learned, 'manual');
      }
    } catch (failure) {
      logger.error('Error polling waitlist status:', failure);
    }
  }

  private async openNotifications(): Promise<void> {
    const { LocalNotifications } = await import('@capacitor/local-notifications');
    await LocalNotifications.addListener('localNotificationActionPerformed', ({ notification }) => {
      if (notification.actionTypeId === arrivalNotification) void this.open('/waitlist/info');
    });
  }

  /**
   * Who waits wants to see their place; who is choosing dishes does not want to lose theirs. Since the
   * phone was put away, the party may have had its brunch.
   */
  private async comeBack(): Promise<void> {
    const { party } = this;
    if (!isListed(party) || party.deleted_at) return;
    await Promise.race([this.renew(), after(patience)]);
    if (isHomePage(this.router.url) && isInLine(this.party)) void this.open('/waitlist/info');
  }

  private react(news: PartyNews | undefined): void {
    const { party } = this;
    if (!news || !isListed(party)) return;
    if (news === 'checked-in' || news === 'table-ready') void this.trips.completeTrip();
    if (news === 'forgotten') this.localAppStateActions.setWaitlistDetails(null);
    else if (news === 'seated') this.partWith(party);
    // The game tells it at its end.
    else if (!this.game.isRunning()) void this.tell();
  }

  /** Whether there is something to tell that a game would otherwise end over. */
  hasNews(): boolean {
    const { party } = this;
    if (!isListed(party)) return false;
    const { CheckedIn, TableReady } = WaitlistStatus;
    const isUser = !!this.store.getValue().appState.authentication;
    const hasArrived = party.status === CheckedIn || party.status === TableReady;
    return !!party.deleted_at || (isUser && hasArrived);
  }

  /** Shows how things stand, and goes on following them while it is open; after a game with its score. */
  async tell(score?: number): Promise<void> {
    if (this.isTelling || !this.hasNews()) return;
    this.isTelling = true;
    const choice = await this.overlays.show(loadNews(), { score }, { cssClass: 'whole-screen' });
    this.isTelling = false;
    const { party } = this;
    if (!isListed(party)) return;
    if (party.deleted_at) this.partWith(party, choice === 'rejoin');
    else if (choice === 'play') void this.open('/waitlist/game');
    else if (choice === 'waitlist' || this.isInGame) void this.open('/waitlist');
  }

  /** The list has done its work. */
  private partWith(party: ListedParty, wantsBack = false): void {
    const mayWantBack = wantsBack || this.isInWaitlist;
    this.localAppStateActions.setWaitlistDetails(mayWantBack ? formerParty(party) : null);
    if (mayWantBack) void this.open('/waitlist/form');
  }

  private get isInWaitlist(): boolean {
    return this.router.url.startsWith('/waitlist');
  }

  private get isInGame(): boolean {
    return this.router.url.startsWith('/waitlist/game');
  }

  /** A step back does not lead to what was true of the party before. */
  private open(address: string): Promise<boolean> {
    return this.router.navigateByUrl(address, { replaceUrl: this.isInWaitlist });
  }
}
