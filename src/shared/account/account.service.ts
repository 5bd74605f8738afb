import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { loadSessionActions } from '../../api/store-actions/lazy-loaders';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { friendsAtStake } from '../../core/group-order/group-order';
import { LoggerService } from '../../core/logger/logger.service';
import { SignalsService } from '../../core/signals/signals.service';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { AREA_SERVICES, type KnownDetails, type SignInWindows } from '../area-services';
import { BusyScreen } from '../busy/busy-screen';
import { keepCheckoutContact } from '../forms/contact/checkout-contact';
import { OverlayService } from '../overlays/overlay.service';
import { ChunkLoadErrors } from '../shell/chunk-load-errors';
import { LocalAppStateActions } from '../state/local-app-state-actions';
import { LOGGED_OUT } from './logged-out';

const logger = new LoggerService('AccountService');

/** Pages that a guest who is not signed in has no use for. */
const personalPages = /\/(signup|rewards|settings)$/;

/** The one entry point to signing in and out. */
@Injectable({ providedIn: 'root' })
export class AccountService {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly chunkLoadErrors = inject(ChunkLoadErrors);
  private readonly signalsService = inject(SignalsService);
  private readonly sessionActions = lazy(loadSessionActions);
  private readonly areaWindows = inject(AREA_SERVICES);
  private readonly isAzure = inject(ENVIRONMENT).azure;
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly busyScreen = inject(BusyScreen);

  private readonly loggedOut = inject(LOGGED_OUT);

  /**
   * Lets a guest sign in or up over the page where they are, and answers whether somebody is signed
   * in then. `startedAt` is what the analytics call that page.
   */
  openGetStartedModal(startedAt: string): Promise<boolean> {
    return this.signIn(startedAt, (windows) => windows.open());
  }

  /** The same for who starts a group order: at Apple or Google they leave the page that waits for it. */
  async signInForGroupOrder(): Promise<boolean> {
    const isSignedIn = await this.signIn('group order', (windows) => windows.open(), true);
    this.localAppStateActions.setGroupOrderChecked(false);
    return isSignedIn;
  }

  /** The same for a guest who has told their number, and perhaps more, with an order or a party. */
  initiateSignup(startedAt: string, phone: string, known: KnownDetails = {}): Promise<boolean> {
    const isWanted = this.untilGoneOn();
    return this.signIn(startedAt, (windows) => windows.openFor(phone, known, isWanted));
  }

  /** The same without being asked, beside news that the guest is still reading. */
  offerSignup(startedAt: string, phone: string, known: KnownDetails): Promise<boolean> {
    const isWanted = this.untilGoneOn();
    return this.signIn(startedAt, (windows) => windows.offerFor(phone, known, isWanted));
  }

  /** A window that opens after a wait is for the page where it was asked for. */
  private untilGoneOn(): () => boolean {
    const { url } = this.router;
    return () => this.router.url === url;
  }

  private async signIn(
    startedAt: string,
    open: (windows: SignInWindows) => Promise<boolean>,
    isForGroupOrder = false,
  ): Promise<boolean> {
    this.localAppStateActions.setGroupOrderChecked(isForGroupOrder);
    this.signalsService.setAuthStartedAt(startedAt);
    try {
      return await open(await this.areaWindows.signIn());
    } catch (failure) {
      logger.error('the sign-in did not open: ', failure);
      // The code of the windows comes with the first one, and a weak connection can lose it.
      this.chunkLoadErrors.tell();
      return false;
    }
  }

  async handleOnLogout(): Promise<void> {
    const friends = friendsAtStake(this.store.getValue());
    const confirmed = await this.overlays.ask({
      title: 'Alert_Action.Logout.title',
      description: [...friends, translate('Alert_Action.Logout.description')].join('<br><br>'),
      okButtonText: 'Alert_Action.Logout.buttonLabel',
      cancelButtonText: 'Alert_Action.Logout.closeButton',
    });
    if (confirmed) await this.signOut();
  }

  /** The bag goes on as a guest's, and a party stays in line. */
  async signOut(): Promise<void> {
    const session = await this.busyScreen.showDuring(() => this.sessionActions());
    this.signalsService.setAllowLogout(true);
    await this.unlockGroupOrder().catch(() => undefined);
    const signedOut = session.userLoggedOut();
    if (personalPages.test(this.router.url)) void this.router.navigateByUrl('/');
    this.localAppStateActions.setFilter(null);
    this.localAppStateActions.setTrackingEvent(null);
    keepCheckoutContact({});
    this.loggedOut.next();
    await signedOut;
    // Else the next one at this device would sign in as the last one there.
    if (this.isAzure) await (await this.areaWindows.azureGuard()).logout();
  }

  /** Friends of a host who signs out at checkout can go on: nobody else could let them. */
  private async unlockGroupOrder(): Promise<void> {
    const { groupOrder } = this.store.getValue().localAppState;
    if (groupOrder?.status !== 'locked') return;
    await this.busyScreen.showDuring(async () =>
      (await this.areaWindows.groupOrdering()).setLocked(false),
    );
  }
}
