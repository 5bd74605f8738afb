import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import {
  concat,
  exhaustMap,
  filter,
  first,
  fromEvent,
  interval,
  merge,
  skip,
  switchMap,
  tap,
  timer,
} from 'rxjs';
import { OrderRecovery } from '../../api/store-actions/order-recovery';
import { setBasket } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { AccountService } from '../account/account.service';
import { FormDrafts } from '../forms/form-drafts';
import { OverlayService } from '../overlays/overlay.service';
import { isProductPage } from '../shell/tab';

const minute = 60_000;
/** How long guests get to read the question and tap, in milliseconds. */
const warningTime = 20_000;
/** How long to wait for the platform to report the outcome of a payment, in milliseconds. */
const paymentCheckTimeout = 10_000;
const checkoutPage = '/order/checkout';
const confirmationPage = '/order/confirmation';
const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/**
 * The visit of one guest at a kiosk. It ends with a reload of the app, so nothing is left for the
 * next guest.
 */
@Injectable({ providedIn: 'root' })
export class KioskVisit {
  private readonly document = inject(DOCUMENT);
  private readonly router = inject(Router);
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);
  private readonly accountService = inject(AccountService);
  private readonly drafts = inject(FormDrafts);
  private readonly orderRecovery = inject(OrderRecovery, { optional: true });
  private readonly pendingWork: Promise<unknown>[] = [];
  private pendingSearch?: Promise<boolean>;
  private ending?: Promise<void>;

  /** Ends the visit when the guest walks away. */
  watch(): void {
    const activityEvents = ['touchend', 'click', 'mousemove', 'wheel', 'keydown'];
    const pageChanges = this.router.events.pipe(filter((event) => event instanceof NavigationEnd));
    // An open modal would cover the order number.
    pageChanges
      .pipe(filter(({ url }) => url === confirmationPage))
      .subscribe(() => void this.overlays.closeAll());
    const isSignedIn = this.store.select(({ appState }) => !!appState.authentication);
    const payment = this.store.select(({ appState }) => appState.unansweredPayment);
    const activity = merge(
      // The page decides how long the guest gets.
      pageChanges,
      // The guest is signed in only some time after their tap.
      isSignedIn.pipe(skip(1)),
      // Some card providers send the payment long after the guest's last tap.
      payment.pipe(skip(1)),
      interval(1000).pipe(filter(() => this.isTouchedInFrame())),
      ...activityEvents.map((name) => fromEvent(this.document, name)),
    );
    // While a payment is pending, the guest has nothing to tap. So check the payment, and repeat
    // that later.
    const idleFor = (time: number) =>
      timer(time, warningTime).pipe(
        exhaustMap(() => this.openLostOrder()),
        first((isOrdered) => !isOrdered),
      );
    activity
      .pipe(
        switchMap(() =>
          concat(
            idleFor(this.timeUntilWarning()).pipe(tap(() => void this.warn())),
            idleFor(warningTime).pipe(tap(() => void this.end())),
          ),
        ),
      )
      .subscribe();

    // End the visit when the guest leaves the confirmation, so that the next guest doesn't order in
    // their name.
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationStart && this.router.url === confirmationPage),
      )
      .subscribe(() => void this.end());

    // A long press would offer to open links in new windows, which nobody could close.
    this.document.addEventListener('contextmenu', (event) => event.preventDefault());
    // The browser's back button can restore the page of the last guest from its cache.
    addEventListener('pageshow', ({ persisted }) => persisted && void this.restartApp());
  }

  /** Delays the end of the visit until the work is done, but only for a few seconds. */
  delayEndUntil(work: Promise<unknown>): void {
    this.pendingWork.push(work);
  }

  /** Ends the visit. Asks first if the guest would lose something. */
  async startOver(): Promise<void> {
    if (await this.openLostOrder()) return;
    const isSure =
      !this.hasStarted() ||
      (await this.confirmStartOver(
        'Kiosk.start_over',
        this.hasPendingPayment ? 'Kiosk.payment_is_open' : 'Kiosk.nothing_is_kept',
      ));
    if (isSure) await this.end();
  }

  private timeUntilWarning(): number {
    // After ordering, guests leave to wait for their food, and the next guest may need the kiosk.
    if (this.router.url === confirmationPage) return minute - warningTime;
    // The next guest could pay with a member's saved card, or with a card that somebody has typed. So
    // ask after one minute, but not earlier, because the guest may be reading.
    const isSignedIn = !!this.store.getValue().appState.authentication;
    const hasTyped = this.router.url === checkoutPage && !!this.drafts.read('checkoutForm');
    // A pending payment needs more time, or its receipt could be lost.
    const isShort = isSignedIn || (hasTyped && !this.hasPendingPayment);
    return isShort ? minute : 5 * minute - warningTime;
  }

  /** Warns an idle guest, who can tap to keep ordering. */
  private async warn(): Promise<void> {
    // On the confirmation page, the question would cover the order number.
    if (this.ending || this.router.url === confirmationPage) return;
    if (!this.hasStarted() && !this.overlays.isOpen()) return;
    const soon = translate('Kiosk.starts_over_soon', { seconds: warningTime / 1000 });
    const description = this.hasPendingPayment
      ? `${translate('Kiosk.payment_is_open')} ${soon}`
      : soon;
    const isLeaving = await this.confirmStartOver('Kiosk.still_there', description);
    if (isLeaving) await this.end();
  }

  private confirmStartOver(title: string, description: string): Promise<boolean> {
    return this.overlays.confirm({
      title,
      description,
      okButtonText: 'Kiosk.start_over',
      cancelButtonText: 'Kiosk.keep_ordering',
      backdropDismiss: true,
    });
  }

  /** A product page counts, because a half-customized product isn't in the bag yet. */
  private hasStarted(): boolean {
    const { authentication, basket } = this.store.getValue().appState;
    const isFilled = !!basket && !basket.isEmpty();
    const { url } = this.router;
    return url !== confirmationPage && (!!authentication || isFilled || isProductPage(url));
  }

  private get hasPendingPayment(): boolean {
    return !!this.store.getValue().appState.unansweredPayment;
  }

  /**
   * Opens an order whose response was lost. Also returns true while the payment is still being
   * sent.
   */
  private async openLostOrder(): Promise<boolean> {
    if (!this.hasPendingPayment) return false;
    if (!this.pendingSearch && this.store.getValue().localAppState.loading) return true;
    this.pendingSearch ??= Promise.resolve(this.orderRecovery?.find())
      .then(Boolean, () => false)
      .finally(() => (this.pendingSearch = undefined));
    return Promise.race([this.pendingSearch, wait(paymentCheckTimeout).then(() => false)]);
  }

  /**
   * Detects taps in an iframe, such as the allergen page, whose events don't reach this document.
   */
  private isTouchedInFrame(): boolean {
    return !!this.document.querySelector('iframe') && navigator.userActivation?.isActive;
  }

  end(): Promise<void> {
    return (this.ending ??= this.restartApp());
  }

  private async restartApp(): Promise<void> {
    // Unfinished work must not open anything. Only the first screen of index.html stays visible.
    this.document.querySelector('app-root')?.remove();
    const { authentication } = this.store.getValue().appState;
    // Otherwise signing out would turn the basket into a guest's basket.
    if (authentication) this.store.dispatch(setBasket());
    const work = [authentication && this.accountService.signOut(), ...this.pendingWork];
    await Promise.race([Promise.allSettled(work), wait(5000)]);
    // Reloading without a connection would show the browser's error page.
    while (!(await isServerReachable())) {
      dispatchEvent(new Event('firstpagelost'));
      await wait(3000);
    }
    location.replace('/');
  }
}

function isServerReachable(): Promise<boolean> {
  const options = { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(5000) } as const;
  return fetch('/', options).then(
    ({ ok }) => ok,
    () => false,
  );
}
