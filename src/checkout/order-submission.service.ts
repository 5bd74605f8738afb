import { computed, inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { BagNews, headlineOf, isRefusal, readFailure } from '../api/failure';
import { BasketActions } from '../api/store-actions/basket-actions';
import { CheckoutActions } from '../api/store-actions/checkout-actions';
import { CurrentBasket, hasEnded } from '../api/store-actions/current-basket';
import { OpenPayment } from '../api/store-actions/open-payment';
import { OrderStartActions } from '../api/store-actions/order-start-actions';
import type { Submission } from '../api/store-actions/payment-delivery';
import { PlacedOrderActions } from '../api/store-actions/placed-order-actions';
import { SharedRuns } from '../api/store-actions/shared-runs';
import { TipService } from '../bag/tip.service';
import type { Basket } from '../core/basket/basket';
import { changedTerms } from '../core/basket/agreed-terms';
import { ENVIRONMENT } from '../core/config/environment';
import { LoggerService } from '../core/logger/logger.service';
import { isOrderOf } from '../core/order/last-session-order';
import type { ApplePayData, PaymentData } from '../core/payment/payment-data';
import { catchUpWithTabs } from '../core/state/persistence/persist-store';
import { StoreHandle } from '../core/state/root-state';
import { escapeHtml } from '../core/texts/escape-html';
import { translate } from '../core/texts/translate';
import { AvailabilityService } from '../handoff/availability.service';
import { BusyScreen } from '../shared/busy/busy-screen';
import { KioskVisit } from '../shared/kiosk/kiosk-visit';
import { OverlayService } from '../shared/overlays/overlay.service';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { HimService } from './kiosk/him.service';
import { receiptOf } from './kiosk/receipt';
import { OrderReports } from './order-reports';

const logger = new LoggerService('OrderSubmission');

const loadConfirmation = () => import('../orders/orders.routes');

/** What pays an order. It holds what nobody else may see: hand it on, and keep none of it. */
export interface Payment {
  data: PaymentData | ApplePayData;
  /** Sends it, where it has a way of its own. */
  submit?: Submission;
  /** For the analytics: "Credit Card, Mornvale Gift Cards" */
  method: string;
  /** For the analytics, when a new card pays: whose fields have taken it. */
  cardEntry?: string;
}

/** How far a bag has come. It is stopped by what is missing, which the page shows, or by another attempt. */
type Reached = 'stopped' | 'accepted' | 'placed';
type Step = (basket: Basket) => Promise<Reached>;

/** Who is refused has read why. */
export type Outcome = { is: Reached } | { is: 'refused'; reason?: string };

/**
 * The gate between a bag and its order. One passes at a time, whoever comes: the button, a wallet or a
 * page that was opened again. Once the platform has made an order of the bag, the guest gets to the
 * thanks.
 */
@Injectable({ providedIn: 'root' })
export class OrderSubmission {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly environment = inject(ENVIRONMENT);
  private readonly utilities = inject(UtilitiesService);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly checkoutActions = inject(CheckoutActions);
  private readonly basketActions = inject(BasketActions);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly openPayment = inject(OpenPayment);
  private readonly orderStart = inject(OrderStartActions);
  private readonly placedOrders = inject(PlacedOrderActions);
  private readonly availability = inject(AvailabilityService);
  private readonly tipService = inject(TipService);
  private readonly reports = inject(OrderReports);
  private readonly himService = inject(HimService);
  private readonly kioskVisit = inject(KioskVisit);
  private readonly runs = new SharedRuns();

  private readonly ordered = signal<Basket | undefined>(undefined);
  /** The bag that is on its way to the kitchen, as the guest has sent it. */
  readonly basket = this.ordered.asReadonly();
  /** What the guest has asked for; they learn why there is no order before they can send another one. */
  private readonly attempted = signal<'placing' | 'telling' | undefined>(undefined);
  readonly isPlacing = computed(() => this.attempted() === 'placing');
  readonly busy = computed(() => !!this.ordered() || !!this.attempted());

  /**
   * Finds out whether only the money is missing. `read` is the bag that the guest has agreed to pay for;
   * `prepare` saves and asks what has to be right before that.
   */
  accept(read: Basket, prepare: () => Promise<void>): Promise<Outcome> {
    const step: Step = async (basket) => {
      // An earlier payment may have made the order: then there is nothing left to pay.
      if (await this.isOrdered(basket)) return 'placed';
      await prepare();
      // The address alone can change what a delivery costs.
      this.expectUnchanged(read);
      return 'accepted';
    };
    return this.attempt(read, step);
  }

  /** Sends what `pay` answers; nothing while something of it is missing, which the page shows. */
  place(read: Basket, pay: () => Promise<Payment | undefined>): Promise<Outcome> {
    return this.attempt(read, async (basket) => {
      const payment = await pay();
      if (!payment) return 'stopped';
      this.expectUnchanged(read);
      // The next page comes along: the connection may be gone once the order is placed.
      void loadConfirmation().catch(() => undefined);
      await this.checkoutActions.checkout(payment.data, payment.submit);
      attempt(() => this.reports.orderPlaced(basket, payment.method, payment.cardEntry));
      return 'placed';
    });
  }

  private async attempt(read: Basket, step: Step): Promise<Outcome> {
    if (this.busy()) return { is: 'stopped' };
    const { basket } = this.store.getValue().appState;
    this.attempted.set('placing');
    try {
      return { is: await this.alone(step) };
    } catch (failure) {
      this.attempted.set('telling');
      const reason = await this.tell(failure, basket, read);
      // While the guest was reading, the platform may have said what has become of the payment.
      const isPlaced = isOrderOf(basket, this.store.getValue().appState.lastSessionOrder);
      return isPlaced ? { is: 'placed' } : { is: 'refused', reason };
    } finally {
      this.attempted.set(undefined);
    }
  }

  /** Leads on to an order that was placed while nobody was there to hear of it, if there is one. */
  async resume(): Promise<boolean> {
    const { basket } = this.store.getValue().appState;
    try {
      return await this.find();
    } catch (failure) {
      await this.tell(failure, basket);
      return false;
    }
  }

  /** The same for those who say themselves why it is not known. */
  find(): Promise<boolean> {
    return this.runs.share([], async () => {
      const { basket, lastSessionOrder } = this.store.getValue().appState;
      // Nobody waits where nothing was sent.
      if (!this.openPayment.isNoted && !isOrderOf(basket, lastSessionOrder)) return false;
      const reached = await this.alone(async (basket) => {
        if (!(await this.isOrdered(basket))) return 'stopped';
        // What the guest has been asked meanwhile would cover it, also that nobody knows yet.
        await this.overlays.closeAll().catch(() => undefined);
        return 'placed';
      });
      return reached === 'placed';
    });
  }

  private async isOrdered(basket: Basket): Promise<boolean> {
    // It may have been paid for in another tab, which has told the rest.
    this.store.dispatch(catchUpWithTabs());
    const { lastSessionOrder } = this.store.getValue().appState;
    if (isOrderOf(basket, lastSessionOrder)) return true;
    if (!(await this.checkoutActions.findOrder())) return false;
    // Nobody knows any more what has paid it.
    attempt(() => this.reports.orderPlaced(basket));
    return true;
  }

  /** Fails, with a word about what is no longer as the guest has read it. */
  expectUnchanged(read: Basket): void {
    const news = this.newsSince(read);
    if (news) throw news;
  }

  private newsSince(read: Basket): BagNews | undefined {
    const { basket } = this.store.getValue().appState;
    const changes = basket && changedTerms(read, basket);
    return changes
      ? new BagNews(translate('Order.Checkout.order_changed', { changes }))
      : undefined;
  }

  /** The gate. Who has an order after the step is led to it. */
  private async alone(step: Step): Promise<Reached> {
    const { basket } = this.store.getValue().appState;
    if (this.ordered() || !basket) return 'stopped';
    this.ordered.set(basket);
    try {
      return await this.busyScreen.covered(async () => {
        const reached = await step(basket);
        if (reached === 'placed') await this.leave(basket);
        return reached;
      });
    } finally {
      this.ordered.set(undefined);
    }
  }

  /** The order stands: nothing from here on may look as if it had failed. */
  private async leave(basket: Basket): Promise<void> {
    attempt(() => {
      // The guest may have joined friends meanwhile, or have had the bag made anew by signing in.
      const { basket: bag, lastSessionOrder } = this.store.getValue().appState;
      const isOrdered = bag?.id === basket.id || isOrderOf(bag, lastSessionOrder);
      if (isOrdered) this.basketActions.clearBasket();
    });
    attempt(() => this.himService.executePrint(receiptOf(basket)));
    void this.startAnew(basket).catch((failure) => logger.warn('after the order: ', failure));
    const isOwnDevice = this.utilities.isOwnDevice();
    // The code of the page may have got lost on the way.
    while (!(await this.opensConfirmation())) {
      await this.overlays.ask({
        title: 'Order.thanks_for_ordering',
        description: 'Order.order_has_been_sent',
        okButtonText: isOwnDevice ? 'Order.view_order' : 'Kiosk.done',
        dismissible: false,
      });
      // A new release may have replaced it, which a kiosk takes up between two guests.
      if (!isOwnDevice) return this.kioskVisit.end();
    }
  }

  private async opensConfirmation(): Promise<boolean> {
    // The router answers false for a page that got lost, and nothing for the one that is open.
    return (await this.router.navigateByUrl('/order/confirmation', { replaceUrl: true })) !== false;
  }

  private async startAnew({ restaurant, vendorid }: Basket): Promise<void> {
    const { isMobileApp, resetTipAfterCheckout } = this.environment;
    void this.placedOrders.getRecentOrders(true).catch(() => undefined);
    if (await this.currentBasket.settled()) return;
    if (!isMobileApp) await this.orderStart.createBasket(restaurant ?? vendorid);
    if (resetTipAfterCheckout) await this.tipService.applyDefaultTip();
  }

  /** Why there is no order, or that nobody knows yet whether there is one. Answers what was said. */
  private async tell(
    failure: unknown,
    basket?: Basket,
    read = basket,
  ): Promise<string | undefined> {
    logger.error('no order: ', failure);
    const { unansweredPayment, openAlert } = this.store.getValue().appState;
    // The bag has expired, which the guest is reading already.
    if (openAlert) return undefined;
    if (hasEnded(failure)) {
      await this.basketActions.tell(readFailure(failure).message);
      return undefined;
    }
    // What can't be had any more is the reason, and gone once it has been named.
    if (isRefusal(failure)) {
      if (await this.availability.removeUnavailable()) return undefined;
    }
    const isPaying = !!basket && unansweredPayment?.basketId === basket.id;
    const givesReason = isRefusal(failure) && readFailure(failure, '').message !== '';
    const isUnanswered = isPaying && !givesReason;
    // Another tab may have changed the bag, and the platform only says that the sum is wrong.
    const reason = (isRefusal(failure) && read && this.newsSince(read)) || failure;
    const headline = headlineOf(reason) ?? 'Order.Checkout.failed_title';
    const message = translate(isUnanswered ? 'Order.Checkout.no_answer' : this.messageOf(reason));
    await this.overlays.ask({
      title: isUnanswered ? 'Order.Checkout.no_answer_title' : headline,
      description: escapeHtml(message),
      okButtonText: 'Error.basic.buttonLabel',
      iconType: '32-warning-red',
      showXCloseBtn: false,
    });
    return message;
  }

  private messageOf(reason: unknown): string {
    if (isRefusal(reason)) return readFailure(reason).message;
    const { prepaidPayment } = this.store.getValue().appState;
    return prepaidPayment ? 'Order.Checkout.not_sent_yet' : 'Order.Checkout.not_sent';
  }
}

/** For what the guest need not know of when it goes wrong. */
function attempt(step: () => void): void {
  try {
    step();
  } catch (failure) {
    logger.warn('after the order: ', failure);
  }
}
