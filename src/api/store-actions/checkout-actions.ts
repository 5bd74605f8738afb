import { inject, Injectable } from '@angular/core';
import { defer, firstValueFrom, timeout } from 'rxjs';
import { Basket } from '../../core/basket/basket';
import { BasketProduct } from '../../core/basket/basket-product';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { LastSessionOrder } from '../../core/order/last-session-order';
import { Order } from '../../core/order/order';
import { ApplePayData, PaymentData } from '../../core/payment/payment-data';
import {
  confirmationPageViewed,
  setLastSessionOrder,
} from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { isRefusal } from '../failure';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { untilAnswered } from '../until-answered';
import { BasketActions } from './basket-actions';
import { CurrentBasket, hasEnded } from './current-basket';
import { CurrentUser } from './current-user';
import { FailureActions } from './failure-actions';
import { LoyaltyActions } from './loyalty-actions';
import { SessionActions } from './session-actions';
import { SharedRuns } from './shared-runs';

/** Sends the payment in a way of its own. */
export type Submission = () => Promise<Order>;

/** How long a way of its own may take, in milliseconds: a frame of others may never answer. */
const patience = 90_000;

/** Nobody else pays meanwhile. */
const pauses = [3000, 6000];

/**
 * Turns the basket into an order. A payment without an answer is never taken for failed: the platform
 * answers a basket that comes again with the order that it has become.
 */
@Injectable({ providedIn: 'root' })
export class CheckoutActions {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly currentUser = inject(CurrentUser);
  private readonly baskets = inject(BasketActions);
  private readonly session = inject(SessionActions);
  private readonly loyalty = inject(LoyaltyActions);
  private readonly failures = inject(FailureActions);
  private readonly loggerService = new LoggerService('CheckoutActions');
  private readonly runs = new SharedRuns();

  /** A second tap waits for the order of the first. */
  checkout(payment: PaymentData, submit?: Submission | null): Promise<Order>;
  checkout(payment: ApplePayData, submit: Submission): Promise<Order>;
  checkout(payment: PaymentData | ApplePayData, submit?: Submission | null): Promise<Order> {
    return this.runs.share([this.currentBasket.get()?.id], () => {
      const { authentication } = this.store.getValue().appState;
      if (authentication) {
        Object.assign(payment, { authtoken: authentication.authtoken, usertype: 'user' });
      }
      return this.failures.recorded(this.placeOrder(payment, submit));
    });
  }

  /**
   * Learns what the basket costs by now, for payments that name no sum: another tab can have changed
   * it. One that has ended stays, since paying tells of its order.
   */
  async renewBasket(): Promise<void> {
    const ask = (basket: Basket) => this.oloOrderingService.getBasket(basket, true);
    await this.currentBasket.change(ask).catch((failure) => {
      if (!hasEnded(failure)) throw failure;
    });
  }

  /** The order that the basket has become while nobody was there to hear of it, if it has. */
  async findOrder(): Promise<Order | undefined> {
    const basket = this.currentBasket.get();
    if (!basket || !this.currentBasket.isPaymentUnanswered) return undefined;
    return (await this.isOrdered(basket)) ? this.checkout(new PaymentData()) : undefined;
  }

  private async placeOrder(
    payment: PaymentData | ApplePayData,
    submit?: Submission | null,
  ): Promise<Order> {
    try {
      return await this.currentBasket.inTurn(async () => {
        const basket = this.currentBasket.getOrFail();
        const user = this.currentUser.get();
        const hasLeft = () => !!user && !this.currentUser.isStill(user);
        this.currentBasket.setPaymentAnswered(false);
        const order = await this.pay(basket, payment, submit, hasLeft);
        this.currentBasket.setPaymentAnswered(true);
        if (!hasLeft()) this.followUp(basket, payment, order);
        return order;
      });
    } catch (failure) {
      // A basket that may have become an order has to stay, to be sent again.
      const isAnswered = !mayHaveWorked(failure);
      this.currentBasket.setPaymentAnswered(isAnswered);
      if (isAnswered) await this.baskets.validateBasket().catch(() => undefined);
      throw failure;
    }
  }

  private async pay(
    basket: Basket,
    payment: PaymentData | ApplePayData,
    submit: Submission | null | undefined,
    hasLeft: () => boolean,
  ): Promise<Order> {
    const send = () => this.oloOrderingService.multiplePayments(basket, payment as PaymentData);
    try {
      return await (submit ? firstValueFrom(defer(submit).pipe(timeout(patience))) : send());
    } catch (failure) {
      if (!mayHaveWorked(failure) || hasLeft()) throw failure;
      // What was sent in a way of its own can't be sent again, unless it has worked.
      if (submit && !(await this.isOrdered(basket, hasLeft))) throw failure;
      return untilAnswered(send, { pauses, hasLeft });
    }
  }

  private isOrdered(basket: Basket, hasLeft?: () => boolean): Promise<boolean> {
    const ask = () => this.oloOrderingService.getBasket(basket, true);
    return untilAnswered(ask, { pauses, hasLeft }).then(() => false, hasEnded);
  }

  /** The order is placed: whatever goes wrong from here on is not the guest's trouble. */
  private followUp(basket: Basket, payment: PaymentData | ApplePayData, order: Order): void {
    const ignored = (failure: unknown) =>
      this.loggerService.error('after the order was placed: ', failure);
    try {
      this.remember(basket, payment, order);
    } catch (failure) {
      ignored(failure);
    }
    this.session.refreshCuvelUser().catch(ignored);
    if (this.environment.punchh && this.store.getValue().appState.authentication) {
      this.loyalty.getWalletRewards().catch(ignored);
    }
  }

  /** Keeps for the confirmation page what is no longer in the bag by then. */
  private remember(basket: Basket, payment: PaymentData | ApplePayData, order: Order): void {
    const lines = basket.products.map(
      (line) => new BasketProduct({ ...line, categoryProduct: undefined }),
    );
    const { selectedLocation: restaurant } = this.store.getValue().appState;
    const lastOrder = new LastSessionOrder({
      basket: new Basket({ ...basket, restaurant, cuvel: undefined, products: lines }),
      paymentData: withoutSecrets(payment),
      orderResponse: new Order({ ...order }),
    });
    this.store.dispatch(setLastSessionOrder(lastOrder));
    this.store.dispatch(confirmationPageViewed(false));
    this.eventStateActions.setRWGToken();
  }
}

/** Who has paid, and how; not with what. */
function withoutSecrets(payment: PaymentData | ApplePayData): PaymentData {
  const { firstname, lastname, emailaddress, contactnumber, usertype, billingmethod, guestoptin } =
    payment;
  const accounts = payment instanceof PaymentData ? payment.billingaccounts : [];
  return new PaymentData({
    firstname,
    lastname,
    emailaddress,
    contactnumber,
    usertype,
    billingmethod,
    guestoptin,
    billingaccounts: accounts.map(({ billingmethod, amount, saveonfile }) => ({
      billingmethod,
      amount,
      saveonfile,
    })),
  });
}

/** Whether the server may have placed the order although we have not heard of it. */
function mayHaveWorked(failure: unknown): boolean {
  return !isRefusal(failure);
}
