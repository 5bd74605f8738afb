import { HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { Order } from '../../core/order/order';
import { ApplePayData, PaymentData } from '../../core/payment/payment-data';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { withTimeout } from '../../core/with-timeout';
import { requireBody } from '../api-client';
import {
  BagChangedError,
  isConnectionError,
  isRejection,
  isTimeout,
  readFailure,
} from '../failure';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { withRetry } from '../with-retry';
import { BasketActions } from './basket-actions';
import { endedBasket, hasEnded } from './current-basket';
import { CurrentUser } from './current-user';
import { PendingPayment } from './pending-payment';

/** Sends the payment in a way of its own. */
export type Submission = () => Promise<Order>;

/**
 * Sends a payment to the platform, and finds out what has become of the basket if the answer is lost.
 * The platform takes a basket once: if it is sent again, the answer is the order that it became.
 */
@Injectable({ providedIn: 'root' })
export class PaymentSubmitter {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly pendingPayment = inject(PendingPayment);
  private readonly currentUser = inject(CurrentUser);
  private readonly baskets = inject(BasketActions);

  /** Returns the order that an earlier payment has made, if there is one. */
  async findOrder(basket: Basket, payment: PaymentData): Promise<Order | undefined> {
    const isOrdered = await this.isOrdered(basket).catch((silence: Error) => {
      // Without permission to read the basket, the guest can still pay for it. Other rejections can
      // come from a proxy.
      if ([401, 403].includes(readFailure(silence.cause).statusCode)) return false;
      throw silence;
    });
    if (!isOrdered) return undefined;
    if (!this.isOwnPayment()) throw this.forgetBasket();
    return this.claim(basket, payment);
  }

  /**
   * Sends the payment. If no answer comes, the bank may still be working on it, so only the guest sends
   * another one. The payment stays noted until then.
   */
  async submit(
    basket: Basket,
    payment: PaymentData | ApplePayData,
    submit: Submission = () => this.sendWithRetry(basket, payment),
  ): Promise<Order> {
    const isFirst = !this.pendingPayment.isNoted;
    this.pendingPayment.note(contactOf(payment.emailaddress, payment.contactnumber));
    try {
      return requireBody(await submit(), 'id');
    } catch (failure) {
      const isOrdered = await this.isOrdered(basket).catch(() => undefined);
      if (isOrdered) return this.claim(basket, payment);
      // A proxy can reject the answer although the platform has taken the payment.
      const isRejected = judgesPayment(failure) || (isRejection(failure) && isOrdered === false);
      if (!isRejected) throw unanswered(failure);
      if (isFirst && isOrdered === false) this.pendingPayment.forget();
      throw failure;
    }
  }

  /** Sends the payment a second time if the connection breaks, but not if the answer only takes long. */
  private async sendWithRetry(basket: Basket, payment: PaymentData | ApplePayData): Promise<Order> {
    try {
      return await this.send(basket, payment);
    } catch (failure) {
      if (!isConnectionError(failure) || isTimeout(failure)) throw failure;
      await new Promise((resolve) => setTimeout(resolve, 1000));
      return this.send(basket, payment);
    }
  }

  private send(basket: Basket, payment: PaymentData | ApplePayData): Promise<Order> {
    return this.oloOrderingService.multiplePayments(basket, payment);
  }

  /** Whether the basket has ended. Fails if the platform doesn't say. */
  private isOrdered(basket: Basket): Promise<boolean> {
    return lookUp(async () => {
      try {
        await this.oloOrderingService.getBasket(basket, true);
        return false;
      } catch (failure) {
        if (hasEnded(failure)) return true;
        throw unanswered(failure);
      }
    });
  }

  /** Gets the order of a basket that has ended, by sending the basket again. */
  private async claim(basket: Basket, payment: PaymentData | ApplePayData): Promise<Order> {
    const ask = () =>
      this.send(basket, payment).catch((failure) => {
        throw hasEnded(failure) ? failure : unanswered(failure);
      });
    try {
      return await lookUp(ask);
    } catch (failure) {
      throw hasEnded(failure) ? this.forgetBasket() : failure;
    }
  }

  /** Nobody can tell any more whether it was ordered or has expired. */
  private forgetBasket(): BagChangedError {
    this.baskets.clearBasket();
    const message = translate('Order.Checkout.ordered_or_expired');
    return new BagChangedError({ num: endedBasket, message });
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

/** A lost connection needs a moment to come back, but the guest has waited for the payment already. */
function lookUp<Answer>(ask: () => Promise<Answer>): Promise<Answer> {
  return withTimeout(10, withRetry(ask, [1000, 3000]));
}

/** Whether a refusal speaks of the payment, not of who brings it or how often. */
function judgesPayment(failure: unknown): boolean {
  return failure instanceof HttpErrorResponse && [400, 402, 422].includes(failure.status);
}

/** No refusal, whatever it was: nobody can know yet whether there is an order. */
function unanswered(cause: unknown): Error {
  return new Error('Nobody says what has become of the basket', { cause });
}
