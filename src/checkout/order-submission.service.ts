import { computed, inject, Injectable, signal } from '@angular/core';
import { Router } from '@angular/router';
import { BagChangedError, errorTitle, isRejection, readFailure } from '../api/failure';
import { BasketActions } from '../api/store-actions/basket-actions';
import { CheckoutActions } from '../api/store-actions/checkout-actions';
import { CurrentBasket, isBasketEndedError } from '../api/store-actions/current-basket';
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
import { FormDrafts } from '../shared/forms/form-drafts';
import { KioskVisit } from '../shared/kiosk/kiosk-visit';
import { OverlayService } from '../shared/overlays/overlay.service';
import { UtilitiesService } from '../shared/platform/utilities.service';
import { HimService } from './kiosk/him.service';
import { receiptOf } from './kiosk/receipt';
import { OrderReports } from './order-reports';

const logger = new LoggerService('OrderSubmission');

const loadConfirmation = () => import('../orders/orders.routes');

/** A payment for an order. Contains card data: pass it on, never store or log it. */
export interface Payment {
  data: PaymentData | ApplePayData;
  /** Submits the payment if it doesn't use the standard request. */
  submit?: Submission;
  /** For analytics: "Credit Card, Mornvale Gift Cards" */
  method: string;
  /** For analytics: the provider of the card fields, if a new card pays. */
  cardEntry?: string;
}

/** Why there is no order. The guest has been told. */
interface Rejection {
  reason?: string;
}

/** Finds or places the basket's order. Returns whether there is one. */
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
  private readonly drafts = inject(FormDrafts);
  private readonly inFlightCalls = new InFlightCalls();

  private readonly submittedBag = signal<Basket | undefined>(undefined);
  /** The bag that is being ordered, as the guest submitted it. */
  readonly basket = this.submittedBag.asReadonly();
  /** From a tap on "Place Order" until the guest has read why there is no order. */
  private readonly isSubmitting = signal(false);
  readonly isPlacing = computed(() => this.isSubmitting() && !!this.submittedBag());
  readonly busy = computed(() => this.isSubmitting() || !!this.submittedBag());

  /**
   * Submits the payment that `getPayment` returns. If that is undefined, input is missing and the
   * page shows what. `agreedBag` is the bag that the guest agreed to pay for.
   */
  async submit(
    agreedBag: Basket,
    getPayment: () => Promise<Payment | undefined>,
  ): Promise<Rejection | undefined> {
    if (this.busy()) return undefined;
    const { basket } = this.store.getValue().appState;
    this.isSubmitting.set(true);
    try {
      await this.runExclusively((basket) => this.findOrPlaceOrder(basket, agreedBag, getPayment));
      return undefined;
    } catch (failure) {
      const reason = await this.explainFailure(failure, basket, agreedBag);
      // The order may have been found while the guest was reading the error.
      const isPlaced = isOrderOf(basket, this.store.getValue().appState.lastSessionOrder);
      return isPlaced ? undefined : { reason };
    } finally {
      this.isSubmitting.set(false);
    }
  }

  private async findOrPlaceOrder(
    basket: Basket,
    agreedBag: Basket,
    getPayment: () => Promise<Payment | undefined>,
  ): Promise<boolean> {
    // If an earlier payment has already created the order, the guest must not pay again.
    if (await this.findEarlierOrder(basket)) return true;
    const payment = await getPayment();
    if (!payment) return false;
    this.requireUnchangedBag(agreedBag);
    // Preload the confirmation: the connection may fail after the order is placed.
    void loadConfirmation().catch(() => undefined);
    await this.checkoutActions.checkout(payment.data, payment.submit);
    logIfFails(() => this.reports.reportOrder(basket, payment.method, payment.cardEntry));
    return true;
  }

  /** Opens the confirmation of an order whose response was lost, if there is one. Shows errors. */
  async tryRecoverOrder(): Promise<boolean> {
    const { basket } = this.store.getValue().appState;
    try {
      return await this.recoverOrder();
    } catch (failure) {
      await this.explainFailure(failure, basket);
      return false;
    }
  }

  /** Like `tryRecoverOrder()`, but throws errors for the caller to show. */
  recoverOrder(): Promise<boolean> {
    return this.inFlightCalls.share([], async () => {
      const { basket, lastSessionOrder } = this.store.getValue().appState;
      // Without a pending payment there is nothing to look up.
      if (!this.pendingPayment.isPending && !isOrderOf(basket, lastSessionOrder)) return false;
      return this.runExclusively(async (basket) => {
        if (!(await this.findEarlierOrder(basket))) return false;
        // An open alert, such as "No answer yet", would cover the confirmation.
        await this.overlays.closeAll().catch(() => undefined);
        return true;
      });
    });
  }

  private async findEarlierOrder(basket: Basket): Promise<boolean> {
    // Another tab may have paid for it and reported the order to analytics.
    this.store.dispatch(catchUpWithTabs());
    const { lastSessionOrder } = this.store.getValue().appState;
    if (isOrderOf(basket, lastSessionOrder)) return true;
    if (!(await this.checkoutActions.findOrder())) return false;
    // The earlier attempt's payment method is unknown.
    logIfFails(() => this.reports.reportOrder(basket));
    return true;
  }

  /** Throws an error that names the changes if the bag no longer matches `agreedBag`. */
  requireUnchangedBag(agreedBag: Basket): void {
    const error = this.findBagChange(agreedBag);
    if (error) throw error;
  }

  private findBagChange(agreedBag: Basket): BagChangedError | undefined {
    const { basket } = this.store.getValue().appState;
    const changes = basket && changedTerms(agreedBag, basket);
    return changes
      ? new BagChangedError(translate('Order.Checkout.order_changed', { changes }))
      : undefined;
  }

  /** Runs one attempt at a time. If it gets an order, the confirmation opens. */
  private async runExclusively(step: Step): Promise<boolean> {
    const { basket } = this.store.getValue().appState;
    if (this.submittedBag() || !basket) return false;
    this.submittedBag.set(basket);
    try {
      return await this.busyScreen.showDuring(async () => {
        const isOrdered = await step(basket);
        if (isOrdered) await this.showConfirmation(basket);
        return isOrdered;
      });
    } finally {
      this.submittedBag.set(undefined);
    }
  }

  /**
   * Opens the confirmation. The order is placed, so later errors must not look like a failed order.
   */
  private async showConfirmation(basket: Basket): Promise<void> {
    logIfFails(() => {
      // Keep a different bag: a link may have opened a group order, or a sign-in replaced the bag.
      const { basket: bag, lastSessionOrder } = this.store.getValue().appState;
      const isOrdered = bag?.id === basket.id || isOrderOf(bag, lastSessionOrder);
      if (isOrdered) this.basketActions.clearBasket();
    });
    // Each dish starts fresh in the next order. The guest may have chosen "No Mushrooms" for somebody
    // else, and then not added the dish.
    this.drafts.remove('productForms');
    logIfFails(() => this.himService.executePrint(receiptOf(basket)));
    void this.prepareNextBag(basket).catch((failure) => logger.warn('after the order: ', failure));
    const isOwnDevice = this.utilities.isPersonalDevice();
    // Loading the page's code can fail. Each tap on the button tries again.
    while (!(await this.openConfirmation())) {
      await this.overlays.confirm({
        title: 'Order.thanks_for_ordering',
        description: 'Order.order_has_been_sent',
        okButtonText: isOwnDevice ? 'Order.view_order' : 'Kiosk.done',
        dismissible: false,
      });
      // A new release may have removed that code. The kiosk loads the release for its next guest.
      if (!isOwnDevice) return this.kioskVisit.end();
    }
  }

  private async openConfirmation(): Promise<boolean> {
    // The router returns false if the page can't load, and null if it is already open.
    return (await this.router.navigateByUrl('/order/confirmation', { replaceUrl: true })) !== false;
  }

  private async prepareNextBag({ restaurant, vendorid }: Basket): Promise<void> {
    const { isMobileApp, resetTipAfterCheckout } = this.environment;
    void this.placedOrders.getRecentOrders(true).catch(() => undefined);
    if (await this.currentBasket.waitForChanges()) return;
    if (!isMobileApp) await this.orderStart.createBasket(restaurant ?? vendorid);
    if (resetTipAfterCheckout) await this.tipService.applyDefaultTip();
  }

  /** Tells the guest why there is no order, or that the outcome is unknown. Returns the message. */
  private async explainFailure(
    failure: unknown,
    basket?: Basket,
    agreedBag = basket,
  ): Promise<string | undefined> {
    logger.error('no order: ', failure);
    // An open alert already says that the bag has expired.
    if (this.store.getValue().appState.openAlert) return undefined;
    if (isBasketEndedError(failure)) {
      // An earlier payment may have ordered the bag, even if the guest couldn't read it.
      const message = this.pendingPayment.isPendingFor(basket)
        ? translate('Order.Checkout.ordered_or_expired')
        : readFailure(failure).message;
      await this.basketActions.showMessage(message);
      return undefined;
    }
    // Unavailable products are the likely reason. `askAboutUnavailable()` tells the guest.
    if (isRejection(failure)) {
      if (await this.availability.askAboutUnavailable()) return undefined;
    }
    // If another tab changed the bag, the platform only says that the total is wrong.
    const reason = (isRejection(failure) && agreedBag && this.findBagChange(agreedBag)) || failure;
    const why = isRejection(reason) ? readFailure(reason, '').message : '';
    const [title, message] = this.pendingPayment.isPendingFor(basket)
      ? ['Order.Checkout.no_answer_title', `${why} ${translate('Order.Checkout.no_answer')}`.trim()]
      : [
          errorTitle(reason) ?? 'Order.Checkout.failed_title',
          why || translate('Order.Checkout.not_sent'),
        ];
    await this.overlays.confirm({
      title,
      description: escapeHtml(message),
      okButtonText: 'Error.basic.buttonLabel',
      iconType: '32-warning-red',
      showXCloseBtn: false,
    });
    return message;
  }
}

/** Runs a step after the order. Only logs errors, because the order itself has succeeded. */
function logIfFails(step: () => void): void {
  try {
    step();
  } catch (failure) {
    logger.warn('after the order: ', failure);
  }
}
