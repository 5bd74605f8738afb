import { computed, inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { BagChangedError, errorTitle, isRejection, readFailure } from '../api/failure';
import { BasketActions } from '../api/store-actions/basket-actions';
import { CheckoutActions } from '../api/store-actions/checkout-actions';
import { CurrentBasket, hasEnded } from '../api/store-actions/current-basket';
import { PendingPayment } from '../api/store-actions/pending-payment';
import { OrderStartActions } from '../api/store-actions/order-start-actions';
import type { Submission } from '../api/store-actions/payment-submitter';
import { PlacedOrderActions } from '../api/store-actions/placed-order-actions';
import { InFlightCalls } from '../api/store-actions/in-flight-calls';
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

/** Why there is no order. The guest has read it by now. */
export interface Rejection {
  reason?: string;
}

/** Gets an order for the basket. Returns whether there is one. */
type Step = (basket: Basket) => Promise<boolean>;

/**
 * Turns a bag into an order. Only one attempt runs at a time, whether it comes from the button, a
 * wallet or a page that was opened again. Once there is an order, the confirmation opens.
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
  private readonly pendingPayment = inject(PendingPayment);
  private readonly orderStart = inject(OrderStartActions);
  private readonly placedOrders = inject(PlacedOrderActions);
  private readonly availability = inject(AvailabilityService);
  private readonly tipService = inject(TipService);
  private readonly reports = inject(OrderReports);
  private readonly himService = inject(HimService);
  private readonly kioskVisit = inject(KioskVisit);
  private readonly runs = new InFlightCalls();

  private readonly ordered = signal<Basket | undefined>(undefined);
  /** The bag that is becoming an order, as the guest has sent it. */
  readonly basket = this.ordered.asReadonly();
  /** From a tap on "Place Order" until the guest has read why there is no order. */
  private readonly isTrying = signal(false);
  readonly isPlacing = computed(() => this.isTrying() && !!this.ordered());
  readonly busy = computed(() => this.isTrying() || !!this.ordered());

  /**
   * Sends the payment that `pay` returns. Without one, something is missing, which the page shows.
   * `read` is the bag that the guest has agreed to pay for.
   */
  async place(
    read: Basket,
    pay: () => Promise<Payment | undefined>,
  ): Promise<Rejection | undefined> {
    if (this.busy()) return undefined;
    const { basket } = this.store.getValue().appState;
    this.isTrying.set(true);
    try {
      await this.alone((basket) => this.order(basket, read, pay));
      return undefined;
    } catch (failure) {
      const reason = await this.explain(failure, basket, read);
      // The order may have been found while the guest was reading.
      const isOrdered = isOrderOf(basket, this.store.getValue().appState.lastSessionOrder);
      return isOrdered ? undefined : { reason };
    } finally {
      this.isTrying.set(false);
    }
  }

  private async order(
    basket: Basket,
    read: Basket,
    pay: () => Promise<Payment | undefined>,
  ): Promise<boolean> {
    // An earlier payment may have made the order: then there is nothing left to pay.
    if (await this.isOrdered(basket)) return true;
    const payment = await pay();
    if (!payment) return false;
    this.expectUnchanged(read);
    // The next page comes along: the connection may be gone once the order is placed.
    void loadConfirmation().catch(() => undefined);
    await this.checkoutActions.checkout(payment.data, payment.submit);
    attempt(() => this.reports.orderPlaced(basket, payment.method, payment.cardEntry));
    return true;
  }

  /** Leads on to an order that was placed while nobody was there to hear of it, if there is one. */
  async resume(): Promise<boolean> {
    const { basket } = this.store.getValue().appState;
    try {
      return await this.find();
    } catch (failure) {
      await this.explain(failure, basket);
      return false;
    }
  }

  /** The same for those who say themselves why it is not known. */
  find(): Promise<boolean> {
    return this.runs.share([], async () => {
      const { basket, lastSessionOrder } = this.store.getValue().appState;
      // Nobody waits where nothing was sent.
      if (!this.pendingPayment.isNoted && !isOrderOf(basket, lastSessionOrder)) return false;
      return this.alone(async (basket) => {
        if (!(await this.isOrdered(basket))) return false;
        // An open alert, such as "No answer yet", would cover the confirmation.
        await this.overlays.closeAll().catch(() => undefined);
        return true;
      });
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

  private newsSince(read: Basket): BagChangedError | undefined {
    const { basket } = this.store.getValue().appState;
    const changes = basket && changedTerms(read, basket);
    return changes
      ? new BagChangedError(translate('Order.Checkout.order_changed', { changes }))
      : undefined;
  }

  /** Runs one attempt at a time. If it gets an order, the confirmation opens. */
  private async alone(step: Step): Promise<boolean> {
    const { basket } = this.store.getValue().appState;
    if (this.ordered() || !basket) return false;
    this.ordered.set(basket);
    try {
      return await this.busyScreen.showDuring(async () => {
        const isOrdered = await step(basket);
        if (isOrdered) await this.leave(basket);
        return isOrdered;
      });
    } finally {
      this.ordered.set(undefined);
    }
  }

  /** The order stands: nothing from here on may look as if it had failed. */
  private async leave(basket: Basket): Promise<void> {
    attempt(() => {
      // A link may have led to a group order meanwhile, or signing in may have replaced the bag.
      const { basket: bag, lastSessionOrder } = this.store.getValue().appState;
      const isOrdered = bag?.id === basket.id || isOrderOf(bag, lastSessionOrder);
      if (isOrdered) this.basketActions.clearBasket();
    });
    attempt(() => this.himService.executePrint(receiptOf(basket)));
    void this.startAnew(basket).catch((failure) => logger.warn('after the order: ', failure));
    const isOwnDevice = this.utilities.isPersonalDevice();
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
    if (await this.currentBasket.waitForChanges()) return;
    if (!isMobileApp) await this.orderStart.createBasket(restaurant ?? vendorid);
    if (resetTipAfterCheckout) await this.tipService.applyDefaultTip();
  }

  /** Says why there is no order, or that nobody knows yet whether there is one. Returns the message. */
  private async explain(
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
    if (isRejection(failure)) {
      if (await this.availability.removeUnavailable()) return undefined;
    }
    const isPaying = !!basket && unansweredPayment?.basketId === basket.id;
    const givesReason = isRejection(failure) && readFailure(failure, '').message !== '';
    const isUnanswered = isPaying && !givesReason;
    // Another tab may have changed the bag, and the platform only says that the sum is wrong.
    const reason = (isRejection(failure) && read && this.newsSince(read)) || failure;
    const headline = errorTitle(reason) ?? 'Order.Checkout.failed_title';
    const notSent = translate('Order.Checkout.not_sent');
    const why = isRejection(reason) ? readFailure(reason, notSent).message : notSent;
    const message = isUnanswered ? translate('Order.Checkout.no_answer') : why;
    await this.overlays.ask({
      title: isUnanswered ? 'Order.Checkout.no_answer_title' : headline,
      description: escapeHtml(message),
      okButtonText: 'Error.basic.buttonLabel',
      iconType: '32-warning-red',
      showXCloseBtn: false,
    });
    return message;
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
