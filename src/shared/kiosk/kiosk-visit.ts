import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { exhaustMap, filter, fromEvent, interval, merge, switchMap, timer } from 'rxjs';
import { OrderRecovery } from '../../api/store-actions/order-recovery';
import { setBasket } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { AccountService } from '../account/account.service';
import { OverlayService, type Question } from '../overlays/overlay.service';
import { isProductPage } from '../shell/tab';

const minute = 60_000;
const patience = 5 * minute;
/** People need that long to read the question and to reach the screen. */
const warning = 20_000;
/** For the platform, to say what has become of a payment. */
const timeToAnswer = 10_000;
const thanks = '/order/confirmation';
const after = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/** What one guest does at a kiosk. Nothing of it is left for the next one: the app begins anew. */
@Injectable({ providedIn: 'root' })
export class KioskVisit {
  private readonly document = inject(DOCUMENT);
  private readonly router = inject(Router);
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);
  private readonly accountService = inject(AccountService);
  private readonly orderRecovery = inject(OrderRecovery, { optional: true });
  private readonly unfinished: Promise<unknown>[] = [];
  private searching?: Promise<boolean>;
  private ending?: Promise<void>;

  /** Ends the visits of guests who just walk away. */
  watch(): void {
    const signs = ['touchend', 'click', 'mousemove', 'keydown'];
    const thanked = this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd && event.url === thanks),
    );
    // What lies open would cover the number of the order.
    thanked.subscribe(() => void this.overlays.closeAll());
    const lastSign = merge(
      thanked,
      interval(1000).pipe(filter(() => this.isTouchedInFrame())),
      ...signs.map((sign) => fromEvent(this.document, sign)),
    );
    const untouchedFor = (time: () => number) =>
      lastSign.pipe(
        // Who waits for a payment has nothing to touch: then it is looked at again later.
        switchMap(() => timer(time(), warning).pipe(exhaustMap(() => this.opensUnheardOrder()))),
        filter((isOrdered) => !isOrdered),
      );
    // Who has ordered goes to wait for the food, and somebody else may be waiting for the kiosk.
    untouchedFor(() => (this.router.url === thanks ? minute : patience)).subscribe(
      () => void this.end(),
    );
    untouchedFor(() => patience - warning).subscribe(() => this.warn());

    // Whichever way they leave, the next one must not order in their name.
    this.router.events
      .pipe(filter((event) => event instanceof NavigationStart && this.router.url === thanks))
      .subscribe(() => void this.end());

    // A long press offers to open links in windows that nobody could close.
    this.document.addEventListener('contextmenu', (event) => event.preventDefault());
    // A step back can bring the page of the last guest to life again.
    addEventListener('pageshow', ({ persisted }) => persisted && void this.beginAnew());
  }

  /** The visit ends only after this, unless it takes too long. */
  waitFor(work: Promise<unknown>): void {
    this.unfinished.push(work);
  }

  /** Asks first when there is something to lose. */
  async startOver(): Promise<void> {
    if (await this.opensUnheardOrder()) return;
    const isSure =
      !this.isUnderWay() ||
      (await this.ask({
        title: 'Kiosk.start_over',
        description: this.isPaymentOpen ? 'Kiosk.payment_is_open' : 'Kiosk.nothing_is_kept',
        okButtonText: 'Kiosk.start_over',
        cancelButtonText: 'Kiosk.keep_ordering',
      }));
    if (isSure) await this.end();
  }

  /** Who only talks the menu over goes on with one touch. */
  private warn(): void {
    if (this.ending || !(this.isUnderWay() || this.overlays.isOpen())) return;
    const soon = translate('Kiosk.starts_over_soon', { seconds: warning / 1000 });
    void this.ask({
      title: 'Kiosk.still_there',
      description: this.isPaymentOpen ? `${translate('Kiosk.payment_is_open')} ${soon}` : soon,
      okButtonText: 'Kiosk.keep_ordering',
      backdropDismiss: true,
    });
  }

  private ask(question: Question): Promise<boolean> {
    return this.overlays.ask(question);
  }

  /** A dish that is half made is in no bag yet. */
  private isUnderWay(): boolean {
    const { authentication, basket } = this.store.getValue().appState;
    const isFilled = !!basket && !basket.isEmpty();
    const { url } = this.router;
    return url !== thanks && (!!authentication || isFilled || isProductPage(url));
  }

  private get isPaymentOpen(): boolean {
    return !!this.store.getValue().appState.unansweredPayment;
  }

  /** Leads on to an order whose answer got lost. One that is still on its way counts, too. */
  private async opensUnheardOrder(): Promise<boolean> {
    if (!this.isPaymentOpen) return false;
    if (!this.searching && this.store.getValue().localAppState.loading) return true;
    this.searching ??= Promise.resolve(this.orderRecovery?.find())
      .then(Boolean, () => false)
      .finally(() => (this.searching = undefined));
    return Promise.race([this.searching, after(timeToAnswer).then(() => false)]);
  }

  /** A page of others, such as that about allergens, keeps its events to itself. */
  private isTouchedInFrame(): boolean {
    return !!this.document.querySelector('iframe') && navigator.userActivation?.isActive;
  }

  end(): Promise<void> {
    return (this.ending ??= this.beginAnew());
  }

  private async beginAnew(): Promise<void> {
    // What is still under way has no screen to come back to; the first screen lies below.
    this.document.querySelector('app-root')?.remove();
    const { authentication } = this.store.getValue().appState;
    // Else it would go on as the bag of a guest.
    if (authentication) this.store.dispatch(setBasket());
    const work = [authentication && this.accountService.signOut(), ...this.unfinished];
    await Promise.race([Promise.allSettled(work), after(5000)]);
    // Without a connection the browser would show a page of its own.
    while (!(await isAppThere())) {
      dispatchEvent(new Event('firstpagelost'));
      await after(3000);
    }
    location.replace('/');
  }
}

function isAppThere(): Promise<boolean> {
  const options = { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(5000) } as const;
  return fetch('/', options).then(
    ({ ok }) => ok,
    () => false,
  );
}
