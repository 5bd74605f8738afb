/*
 * Every order, whether just paid for or found later, passes through one step that clears the
 * pending payment, stores the order for the confirmation page and starts refreshing the user's
 * data. `checkout` gets there by submitting the payment, `findOrder` by asking for an order whose
 * response was lost. Both do their work inside `enqueuePayment` and read the basket there. A
 * failure before there is an order reaches the caller, while a failure after it is logged.
 */
import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { BasketProduct } from '../../core/basket/basket-product';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { SavedPayment, LastSessionOrder } from '../../core/order/last-session-order';
import { Order } from '../../core/order/order';
import { ApplePayData, PaymentData } from '../../core/payment/payment-data';
import {
  confirmationPageViewed,
  setLastSessionOrder,
} from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { isRejection } from '../failure';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { BasketActions } from './basket-actions';
import { CurrentBasket, isBasketEndedError } from './current-basket';
import { FailureActions } from './failure-actions';
import { LoyaltyActions } from './loyalty-actions';
import { PendingPayment } from './pending-payment';
import { PaymentSubmitter, Submission } from './payment-submitter';
import { SessionActions } from './session-actions';
import { InFlightCalls } from './in-flight-calls';

/** Turns the basket into an order, and saves what the confirmation page shows. */
@Injectable({ providedIn: 'root' })
export class CheckoutActions {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly pendingPayment = inject(PendingPayment);
  private readonly paymentSubmitter = inject(PaymentSubmitter);
  private readonly baskets = inject(BasketActions);
  private readonly session = inject(SessionActions);
  private readonly loyalty = inject(LoyaltyActions);
  private readonly failures = inject(FailureActions);
  private readonly loggerService = new LoggerService('CheckoutActions');
  private readonly inFlightCalls = new InFlightCalls();

  /** Pays for the basket and returns the order. A second tap gets the order of the first. */
  checkout(payment: PaymentData | ApplePayData, submit?: Submission): Promise<Order> {
    // The key is the basket's id, not the payment, so two taps match even if each brings its own
    // payment object. `withUser` runs inside the callback, which leaves the payment of a shared
    // second tap untouched.
    return this.inFlightCalls.share([this.currentBasket.get()?.id], () =>
      this.failures.recordIfFails(this.payForBasket(this.withUser(payment), submit)),
    );
  }

  /**
   * Changes the given payment and returns the same object, so the caller's payment carries the
   * token too. A guest's payment stays as it is, and `withoutSecrets` later fills in 'guest' if it
   * names no user type.
   */
  private withUser<Payment extends PaymentData | ApplePayData>(payment: Payment): Payment {
    const { authentication } = this.store.getValue().appState;
    return authentication
      ? Object.assign(payment, { authtoken: authentication.authtoken, usertype: 'user' })
      : payment;
  }

  /**
   * Refreshes the basket before a payment that doesn't name an amount, because another tab may have
   * changed the total. Ignores that the basket was already ordered: paying for it returns that
   * order.
   */
  async refreshBasket(): Promise<void> {
    const send = (basket: Basket) => this.oloOrderingService.getBasket(basket, true);
    await this.currentBasket.change(send).catch((failure) => {
      if (!isBasketEndedError(failure)) throw failure;
    });
  }

  /** Returns the order of a pending payment whose response was lost, if there is one. */
  findOrder(): Promise<Order | undefined> {
    // The basket and the pending flag are read in the callback, because a payment ahead of this
    // one may have changed both.
    return this.currentBasket.enqueuePayment(async () => {
      const basket = this.currentBasket.get();
      if (!basket || !this.pendingPayment.isPending) return undefined;
      // The payment that was sent isn't available here, so the search uses an empty one that holds
      // at most the user's token.
      const payment = this.withUser(new PaymentData());
      const order = await this.paymentSubmitter.findOrder(basket, payment);
      // Without an order nothing is saved, and this method leaves the payment pending.
      return order && this.savePlacedOrder(basket, payment, order);
    });
  }

  private async payForBasket(
    payment: PaymentData | ApplePayData,
    submit?: Submission,
  ): Promise<Order> {
    try {
      return await this.currentBasket.enqueuePayment(async () => {
        const basket = this.currentBasket.getOrFail();
        return this.savePlacedOrder(
          basket,
          payment,
          await this.paymentSubmitter.submit(basket, payment, submit),
        );
      });
    } catch (failure) {
      // Validation starts after the payment's turn in the queue is over. Its own failure is
      // dropped, so the caller gets the reason for the refused payment.
      if (isRejection(failure)) await this.baskets.validateBasket().catch(() => undefined);
      throw failure;
    }
  }

  /**
   * Saves a placed order and refreshes the user's data. Only logs errors, because the order itself
   * has succeeded.
   */
  private savePlacedOrder(
    basket: Basket,
    payment: PaymentData | ApplePayData,
    order: Order,
  ): Order {
    // Comes first, so that an error while saving can't leave a finished payment pending.
    this.pendingPayment.clear();
    const logError = (failure: unknown) =>
      this.loggerService.error('after the order was placed: ', failure);
    // Saving is synchronous and needs a `try`. The refreshes below return promises, which nobody
    // awaits, so each needs a `catch` of its own.
    try {
      this.saveForConfirmation(basket, payment, order);
    } catch (failure) {
      logError(failure);
    }
    this.session.refreshCuvelUser().catch(logError);
    if (this.environment.punchh && this.store.getValue().appState.authentication) {
      this.loyalty.getWalletRewards().catch(logError);
    }
    return order;
  }

  /**
   * Saves the order for the confirmation page, with the basket, because the bag is empty by then.
   */
  private saveForConfirmation(
    basket: Basket,
    payment: PaymentData | ApplePayData,
    order: Order,
  ): void {
    // A line's `categoryProduct` leads to its category and from there to the whole menu. The lines
    // are copied without it, which leaves those of the live basket intact.
    const lines = basket.products.map(
      (line) => new BasketProduct({ ...line, categoryProduct: undefined }),
    );
    const lastOrder = new LastSessionOrder({
      basket: new Basket({ ...basket, cuvel: undefined, products: lines }),
      paymentData: withoutSecrets(payment),
      orderResponse: new Order({ ...order }),
    });
    this.store.dispatch(setLastSessionOrder(lastOrder));
    this.store.dispatch(confirmationPageViewed(false));
    this.eventStateActions.setRWGToken();
  }
}

/**
 * Names each field to keep, so a field added to the payment stays out of the saved order until it
 * is listed here. An account with 'cash', an amount and a token keeps the first two. The user's
 * `authtoken` is dropped in the same way.
 */
function withoutSecrets(payment: PaymentData | ApplePayData): SavedPayment {
  const accounts = payment instanceof PaymentData ? payment.billingaccounts : [];
  return {
    firstname: payment.firstname,
    lastname: payment.lastname,
    emailaddress: payment.emailaddress,
    contactnumber: payment.contactnumber ?? null,
    usertype: payment.usertype ?? 'guest',
    billingmethod: payment.billingmethod ?? '',
    guestoptin: payment.guestoptin ?? false,
    billingaccounts: accounts.map(({ billingmethod, amount, saveonfile }) => ({
      billingmethod,
      amount,
      saveonfile,
    })),
  };
}
