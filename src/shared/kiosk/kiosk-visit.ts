import { DOCUMENT, inject, Injectable } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { debounce, debounceTime, filter, fromEvent, merge, timer } from 'rxjs';
import { setBasket } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { AccountService } from '../account/account.service';
import { OverlayService } from '../overlays/overlay.service';

const minute = 60_000;
const patience = 5 * minute;
/** People need that long to read the question and to reach the screen. */
const warning = 20_000;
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
  private readonly unfinished: Promise<unknown>[] = [];
  private ending?: Promise<void>;

  /** Ends the visits of guests who just walk away. */
  watch(): void {
    const signs = ['touchend', 'click', 'mousemove', 'keydown'];
    const thanked = this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd && event.url === thanks),
    );
    const lastSign = merge(thanked, ...signs.map((sign) => fromEvent(this.document, sign)));
    lastSign
      // Who has ordered goes to wait for the food, and somebody else may be waiting for the kiosk.
      .pipe(debounce(() => timer(this.router.url === thanks ? minute : patience)))
      .subscribe(() => void this.end());
    lastSign.pipe(debounceTime(patience - warning)).subscribe(() => this.warn());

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
    const { unansweredPayment } = this.store.getValue().appState;
    const isSure =
      !this.isUnderWay() ||
      (await this.overlays.ask({
        title: 'Kiosk.start_over',
        description: unansweredPayment ? 'Kiosk.payment_is_open' : 'Kiosk.nothing_is_kept',
        okButtonText: 'Kiosk.start_over',
        cancelButtonText: 'Kiosk.keep_ordering',
      }));
    if (isSure) await this.end();
  }

  /** Who only talks the menu over goes on with one touch. */
  private warn(): void {
    if (this.ending || !this.isUnderWay()) return;
    void this.overlays.ask({
      title: 'Kiosk.still_there',
      description: translate('Kiosk.starts_over_soon', { seconds: warning / 1000 }),
      okButtonText: 'Kiosk.keep_ordering',
    });
  }

  private isUnderWay(): boolean {
    const { authentication, basket } = this.store.getValue().appState;
    const isFilled = !!basket && !basket.isEmpty();
    return this.router.url !== thanks && (!!authentication || isFilled);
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
