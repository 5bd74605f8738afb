import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { Order } from '../../core/order/order';
import { ApplePayData, PaymentData } from '../../core/payment/payment-data';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { withTimeout } from '../../core/with-timeout';
import { whole } from '../api-client';
import { BagNews, isRefusal, readFailure } from '../failure';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { untilAnswered } from '../until-answered';
import { BasketActions } from './basket-actions';
import { endedBasket, hasEnded } from './current-basket';
import { CurrentUser } from './current-user';
import { OpenPayment } from './open-payment';

/** Sends the payment in a way of its own. */
export type Submission = () => Promise<Order>;

/** How long to wait before each further try. Nobody else pays meanwhile. */
const pauses = [3000, 6000];

/**
 * Brings a payment to the platform, and stays with it until it is known what has become of the basket.
 * The platform takes a basket once, and answers one that comes again with the order that it has become.
 */
@Injectable({ providedIn: 'root' })
export class PaymentDelivery {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly openPayment = inject(OpenPayment);
  private readonly currentUser = inject(CurrentUser);
  private readonly baskets = inject(BasketActions);

  /** The order that an earlier payment has made, if it has. */
  async findOrder(basket: Basket, payment: PaymentData): Promise<Order | undefined> {
    const isOrdered = await untilAnswered(() => this.isOrdered(basket)).catch((silence: Error) => {
      // Who may not ask can still pay. Other refusals can come from something on the way.
      if ([401, 403].includes(readFailure(silence.cause).statusCode)) return false;
      throw silence;
    });
    if (!isOrdered) return undefined;
    if (!this.isOwnPayment()) throw this.forgetBasket();
    return this.claim(() => this.send(basket, payment));
  }

  async deliver(
    basket: Basket,
    payment: PaymentData | ApplePayData,
    submit?: Submission | null,
  ): Promise<Order> {
    const isFirst = !this.openPayment.isNoted;
    this.openPayment.note(contactOf(payment.emailaddress, payment.contactnumber));
    const send = () => this.send(basket, payment);
    try {
      if (!submit) return await send();
      // As long as the platform has: sending a payment again too early could charge the guest twice.
      return whole(await withTimeout(90, submit()), 'id');
    } catch (failure) {
      // What was sent in a way of its own can't be sent again.
      if (!isRefusal(failure)) return this.settle(basket, failure, send, submit ? [] : pauses);
      const ask = () => this.isOrdered(basket);
      // Other refusals can come from somewhere on the way back, when the payment is taken already.
      const isOrdered = await (judgesPayment(failure)
        ? ask().catch(() => undefined)
        : untilAnswered(ask, pauses));
      if (isOrdered) return this.claim(send);
      if (isFirst && isOrdered === false) this.openPayment.forget();
      throw failure;
    }
  }

  private send(basket: Basket, payment: PaymentData | ApplePayData): Promise<Order> {
    return this.oloOrderingService.multiplePayments(basket, payment);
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
    const isOrdered = await untilAnswered(() => this.isOrdered(basket), pauses);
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

  private claim(send: () => Promise<Order>): Promise<Order> {
    const ask = () =>
      send().catch((failure) => {
        throw hasEnded(failure) ? this.forgetBasket() : unanswered(failure);
      });
    return untilAnswered(ask, pauses);
  }

  /** Nobody can tell any more whether it was ordered or has expired. */
  private forgetBasket(): BagNews {
    this.baskets.clearBasket();
    const message = translate('Order.Checkout.ordered_or_expired');
    return new BagNews({ num: endedBasket, message });
  }

  /** Who is here after a log-out may be another person, and so may who signs in after a guest. */
  private isOwnPayment(): boolean {
    const { unansweredPayment } = this.store.getValue().appState;
    const { userId, contact, hasLoggedOut } = unansweredPayment ?? {};
    const user = this.currentUser.get();
    if (!user) return !hasLoggedOut;
    if (user.userguid === userId) return true;
    return contactOf(user.emailaddress, user.phone).some((own) => contact?.includes(own));
  }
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
