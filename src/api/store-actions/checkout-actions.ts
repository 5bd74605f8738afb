import { HttpErrorResponse } from '@angular/common/http';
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
import { translate } from '../../core/texts/translate';
import { whole } from '../api-client';
import { isRefusal } from '../failure';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { untilAnswered } from '../until-answered';
import { BasketActions } from './basket-actions';
import { CurrentBasket, endedBasket, hasEnded } from './current-basket';
import { CurrentUser } from './current-user';
import { FailureActions } from './failure-actions';
import { LoyaltyActions } from './loyalty-actions';
import { SessionActions } from './session-actions';
import { SharedRuns } from './shared-runs';

/** Sends the payment in a way of its own. */
export type Submission = () => Promise<Order>;

/** How long a way of its own may take, in milliseconds: a frame of others may never answer. */
const patience = 90_000;

/** How long to wait before each further try. Nobody else pays meanwhile. */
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
    return this.runs.share([this.currentBasket.get()?.id], () =>
      this.failures.recorded(this.placeOrder(this.signed(payment), submit)),
    );
  }

  private signed<Payment extends PaymentData | ApplePayData>(payment: Payment): Payment {
    const { authentication } = this.store.getValue().appState;
    return authentication
      ? Object.assign(payment, { authtoken: authentication.authtoken, usertype: 'user' })
      : payment;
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
  findOrder(): Promise<Order | undefined> {
    return this.currentBasket.payInTurn(async () => {
      const basket = this.currentBasket.get();
      if (!basket || !this.currentBasket.isPaymentUnanswered) return undefined;
      const isOrdered = await untilAnswered(() => this.isOrdered(basket)).catch(
        (silence: Error) => {
          // Who may not ask can still pay: the platform takes a basket once.
          if (isRefusal(silence.cause)) return false;
          throw silence;
        },
      );
      if (!isOrdered) return undefined;
      if (!this.isOwnPayment()) throw this.forgetBasket();
      const payment = this.signed(new PaymentData());
      const order = await this.claim(() => this.send(basket, payment));
      return this.follow(basket, payment, order);
    });
  }

  private async placeOrder(
    payment: PaymentData | ApplePayData,
    submit?: Submission | null,
  ): Promise<Order> {
    try {
      return await this.currentBasket.payInTurn(async () => {
        const basket = this.currentBasket.getOrFail();
        return this.follow(basket, payment, await this.pay(basket, payment, submit));
      });
    } catch (failure) {
      if (isRefusal(failure)) await this.baskets.validateBasket().catch(() => undefined);
      throw failure;
    }
  }

  private async pay(
    basket: Basket,
    payment: PaymentData | ApplePayData,
    submit?: Submission | null,
  ): Promise<Order> {
    const isFirst = !this.currentBasket.isPaymentUnanswered;
    this.currentBasket.notePayment(contactOf(payment.emailaddress, payment.contactnumber));
    const send = () => this.send(basket, payment);
    try {
      if (!submit) return await send();
      return whole(await firstValueFrom(defer(submit).pipe(timeout(patience))), 'id');
    } catch (failure) {
      // What was sent in a way of its own can't be sent again.
      if (!isRefusal(failure)) return this.settle(basket, failure, send, submit ? [] : pauses);
      if (await this.isOrdered(basket).catch(() => false)) return this.claim(send);
      if (isFirst) this.currentBasket.forgetPayment();
      throw failure;
    }
  }

  private send(basket: Basket, payment: PaymentData | ApplePayData): Promise<Order> {
    return this.oloOrderingService.multiplePayments(basket, payment as PaymentData);
  }

  /**
   * Learns what has become of a payment without an answer, and sends it again while there is no order.
   * A repeat that is turned away says nothing of the payment before.
   */
  private async settle(
    basket: Basket,
    failure: unknown,
    send: () => Promise<Order>,
    [pause, ...later]: number[],
  ): Promise<Order> {
    const isOrdered = await untilAnswered(() => this.isOrdered(basket), { pauses });
    if (isOrdered) return this.claim(send);
    if (judgesPayment(failure)) throw failure;
    if (!pause) throw unanswered(failure);
    await new Promise((resolve) => setTimeout(resolve, pause));
    return send().catch((next) => this.settle(basket, next, send, later));
  }

  /** Whether the basket has ended. Fails while the platform does not say. */
  private async isOrdered(basket: Basket): Promise<boolean> {
    try {
      await this.oloOrderingService.getBasket(basket, true);
      return false;
    } catch (failure) {
      if (hasEnded(failure)) return true;
      throw unanswered(failure);
    }
  }

  /** The platform answers a basket that comes again with the order that it has become. */
  private claim(send: () => Promise<Order>): Promise<Order> {
    const ask = () =>
      send().catch((failure) => {
        throw hasEnded(failure) ? this.forgetBasket() : unanswered(failure);
      });
    return untilAnswered(ask, { pauses });
  }

  /** Nobody can tell any more whether it was ordered or has expired. */
  private forgetBasket(): object {
    this.baskets.clearBasket();
    return {
      num: endedBasket,
      headline: 'Common.Labels.heads_up',
      message: translate('Order.Checkout.ordered_or_expired'),
    };
  }

  /** Who signs in at this device after a guest may be another person. */
  private isOwnPayment(): boolean {
    const { unansweredPayment: { userId, contact } = {} } = this.store.getValue().appState;
    const user = this.currentUser.get();
    if (userId || !user) return userId === user?.userguid;
    return contactOf(user.emailaddress, user.phone).some((own) => contact?.includes(own));
  }

  /** The order is placed: whatever goes wrong from here on is not the guest's trouble. */
  private follow(basket: Basket, payment: PaymentData | ApplePayData, order: Order): Order {
    this.currentBasket.forgetPayment();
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
    return order;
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

/** E-mail and phone number, however they were typed. */
function contactOf(email: string | null | undefined, phone: string | null | undefined): string[] {
  return [email?.toLowerCase(), phone?.replace(/\D/g, '').slice(-10)].flatMap((mark) => mark || []);
}

/** Whether a refusal speaks of the payment, not of who brings it or how often. */
function judgesPayment(failure: unknown): boolean {
  return failure instanceof HttpErrorResponse && [400, 402, 422].includes(failure.status);
}

/** No refusal, whatever it was: nobody can know yet whether there is an order. */
function unanswered(cause: unknown): Error {
  return new Error('Nobody says what has become of the basket', { cause });
}
