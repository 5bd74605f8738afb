import { effect, inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { loadSessionActions } from '../../api/store-actions/lazy-loaders';
import { PendingPayment } from '../../api/store-actions/pending-payment';
import type { Basket } from '../../core/basket/basket';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { hostWarning } from '../../core/group-order/group-order';
import { LoggerService } from '../../core/logger/logger.service';
import { SignalsService } from '../../core/signals/signals.service';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { withTimeout } from '../../core/with-timeout';
import { AREA_SERVICES, type KnownDetails, type SignInModals } from '../area-services';
import { BusyScreen } from '../busy/busy-screen';
import { FormDrafts } from '../forms/form-drafts';
import { OverlayService } from '../overlays/overlay.service';
import { ChunkLoadErrors } from '../shell/chunk-load-errors';
import { createPageCheck } from '../shell/page-check';
import { LocalAppStateActions } from '../state/local-app-state-actions';
import { LOGGED_OUT } from './logged-out';

const logger = new LoggerService('AccountService');

/** Pages that are only for signed-in users. */
const personalPages = /\/(signup|rewards|settings)$/;

/** Signs users in and out for all areas. */
@Injectable({ providedIn: 'root' })
export class AccountService {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly chunkLoadErrors = inject(ChunkLoadErrors);
  private readonly signalsService = inject(SignalsService);
  private readonly sessionActions = lazy(loadSessionActions);
  private readonly areaServices = inject(AREA_SERVICES);
  private readonly environment = inject(ENVIRONMENT);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly busyScreen = inject(BusyScreen);
  private readonly drafts = inject(FormDrafts);
  private readonly pendingPayment = inject(PendingPayment);

  private readonly loggedOut = inject(LOGGED_OUT);

  /**
   * The page where a sign-in was last open, maybe before a reload. Read at the start, because the
   * next page replaces `redirect`.
   */
  private signInPage = this.store.getValue().appState.redirect;

  constructor() {
    // Load the code for a log-out in time, because it has to work without a connection.
    effect(() => {
      if (this.store.appState.authentication()) this.sessionActions().catch(() => undefined);
    });
  }

  /**
   * Lets a guest sign in or up over the current page. Returns whether somebody is signed in
   * afterward. `startedAt` names the page for the analytics.
   */
  openGetStartedModal(startedAt: string): Promise<boolean> {
    return this.signIn(startedAt, (modals) => modals.open());
  }

  /**
   * Like `openGetStartedModal()`, for a guest who starts a group order. If they leave for Apple or
   * Google, the group order resumes when they return.
   */
  async signInForGroupOrder(): Promise<boolean> {
    const isSignedIn = await this.signIn('group order', (modals) => modals.open(), true);
    this.localAppStateActions.setGroupOrderChecked(false);
    return isSignedIn;
  }

  /**
   * Like `openGetStartedModal()`, for a guest who already gave their phone number with an order or
   * a party.
   */
  initiateSignup(startedAt: string, phone: string, known: KnownDetails = {}): Promise<boolean> {
    const isWanted = createPageCheck(this.router);
    return this.signIn(startedAt, (modals) => modals.openForPhone(phone, known, isWanted));
  }

  /**
   * Like `initiateSignup()`, but the guest didn't ask for it and may still be reading something
   * else.
   */
  offerSignup(startedAt: string, phone: string, known: KnownDetails): Promise<boolean> {
    const isWanted = createPageCheck(this.router);
    return this.signIn(startedAt, (modals) => modals.offerForPhone(phone, known, isWanted));
  }

  /**
   * Opens the sign-in again if a phone reloaded the page while the guest read the texted code in
   * another app. The account pages continue by themselves. If the app starts on another page,
   * forgets the sign-in, because this may be another person.
   */
  resumeSignIn(): void {
    const { url } = this.router;
    if (!this.store.localAppState.authPhone() || url.startsWith('/account')) return;
    // The phone app always starts at home.
    const isSamePage = this.environment.isMobileApp || url === this.signInPage;
    if (isSamePage) void this.continueSignIn();
    else this.localAppStateActions.setAuthenticationPhone(null);
  }

  private async continueSignIn(): Promise<void> {
    const isForGroupOrder = !!this.store.localAppState.isGroupOrderChecked();
    await this.signIn('unknown', (modals) => modals.resume(), isForGroupOrder);
    if (!isForGroupOrder) return;
    const groupOrdering = await this.areaServices.groupOrdering();
    await groupOrdering.resume();
  }

  private async signIn(
    startedAt: string,
    open: (modals: SignInModals) => Promise<boolean>,
    isForGroupOrder = false,
  ): Promise<boolean> {
    this.signInPage = this.router.url;
    this.localAppStateActions.setGroupOrderChecked(isForGroupOrder);
    this.signalsService.setAuthStartedAt(startedAt);
    try {
      return await open(await this.areaServices.signIn());
    } catch (failure) {
      logger.error('the sign-in did not open: ', failure);
      // The modals are lazy-loaded, which can fail on a weak connection.
      this.chunkLoadErrors.handleFailure();
      return false;
    }
  }

  async handleOnLogout(): Promise<void> {
    const state = this.store.getValue();
    const { basket } = state.appState;
    const warnings = hostWarning(state);
    if (basket?.deliveryaddress && !basket.isEmpty() && !state.localAppState.groupOrder) {
      warnings.push(this.describeLostDelivery(basket));
    }
    const confirmed = await this.overlays.confirm({
      title: 'Alert_Action.Logout.title',
      description: [...warnings, translate('Alert_Action.Logout.description')].join('<br><br>'),
      okButtonText: 'Alert_Action.Logout.buttonLabel',
      cancelButtonText: 'Alert_Action.Logout.closeButton',
    });
    if (confirmed) await this.signOut();
  }

  private describeLostDelivery({ restaurant }: Basket): string {
    if (this.pendingPayment.isPending) return translate('Alert_Action.Logout.may_be_ordered');
    return restaurant?.hasAnyPickup()
      ? translate('Alert_Action.Logout.becomes_pickup')
      : translate('Alert_Action.Logout.loses_address');
  }

  /**
   * Signs the user out. The bag stays as a guest's bag without the user's address, and a party stays
   * on the waitlist.
   */
  async signOut(): Promise<void> {
    const session = await this.busyScreen.showDuring(async () => {
      const actions = await this.sessionActions();
      await this.unlockGroupOrder().catch(() => undefined);
      return actions;
    });
    this.signalsService.setAllowLogout(true);
    session.releaseBelongings();
    const signedOut = session.userLoggedOut();
    if (personalPages.test(this.router.url)) void this.router.navigateByUrl('/');
    this.localAppStateActions.setFilter(null);
    this.localAppStateActions.setTrackingEvent(null);
    this.drafts.clear();
    this.loggedOut.next();
    await signedOut;
    // Otherwise the next person at this device would be signed in to the same Azure account.
    if (this.environment.azure) await (await this.areaServices.azureGuard()).logout();
  }

  /**
   * Unlocks the group order of a host who signs out during checkout. Nobody else can do so, and the
   * host only while they are signed in.
   */
  private async unlockGroupOrder(): Promise<void> {
    const { groupOrder } = this.store.getValue().localAppState;
    if (groupOrder?.status !== 'locked') return;
    const groupOrdering = await this.areaServices.groupOrdering();
    // Signing out has to work without a connection, so don't wait long for earlier requests.
    await withTimeout(3, groupOrdering.setLocked(false)).catch(() => groupOrdering.unlockAtOnce());
  }
}
