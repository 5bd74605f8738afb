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
import { endedBasketCode, isBasketEndedError } from './current-basket';
import { CurrentUser } from './current-user';
import { PendingPayment } from './pending-payment';

/** A custom way to send the payment, such as that of a wallet. */
export type Submission = () => Promise<Order>;

/**
 * Sends a payment to the platform. If the response is lost, finds out whether the basket was
 * ordered. The platform accepts a basket only once: submitting it again returns the order that it
 * became.
 */
@Injectable({ providedIn: 'root' })
export class PaymentSubmitter {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly pendingPayment = inject(PendingPayment);
  private readonly currentUser = inject(CurrentUser);
  private readonly baskets = inject(BasketActions);

  /** Returns the order of an earlier payment, if there is one. */
  async findOrder(basket: Basket, payment: PaymentData): Promise<Order | undefined> {
    const isOrdered = await this.isOrdered(basket).catch((failure: Error) => {
      // Without permission to read the basket, the guest can still pay for it. Other rejections
      // prove nothing, because they may come from a proxy.
      if ([401, 403].includes(readFailure(failure.cause).statusCode)) return false;
      throw failure;
    });
    if (!isOrdered) return undefined;
    if (!this.isOwnPayment()) throw this.clearEndedBasket();
    return this.retrieveOrder(basket, payment);
  }

  /**
   * Sends the payment. Without a response, the bank may still be working on it, so only the guest
   * can decide to pay again. The payment stays pending until its outcome is known.
   */
  async submit(
    basket: Basket,
    payment: PaymentData | ApplePayData,
    submit: Submission = () => this.sendWithRetry(basket, payment),
  ): Promise<Order> {
    const isFirst = !this.pendingPayment.isPending;
    this.pendingPayment.save(contactOf(payment.emailaddress, payment.contactnumber));
    try {
      return requireBody(await submit(), 'id');
    } catch (failure) {
      const isOrdered = await this.isOrdered(basket).catch(() => undefined);
      if (isOrdered) return this.retrieveOrder(basket, payment);
      // A proxy can return an error although the platform has accepted the payment.
      const isRejected =
        isPaymentRejection(failure) || (isRejection(failure) && isOrdered === false);
      if (!isRejected) throw unknownOutcomeError(failure);
      if (isFirst && isOrdered === false) this.pendingPayment.clear();
      throw failure;
    }
  }

  /** Sends the payment again if the connection breaks, but not after a timeout. */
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

  /** Returns whether the basket was ordered or has expired. Throws if that stays unknown. */
  private isOrdered(basket: Basket): Promise<boolean> {
    return withQuickRetry(async () => {
      try {
        await this.oloOrderingService.getBasket(basket, true);
        return false;
      } catch (failure) {
        if (isBasketEndedError(failure)) return true;
        throw unknownOutcomeError(failure);
      }
    });
  }

  /**
   * Returns the order of an ended basket by submitting the basket again. This can't charge the
   * guest twice, because the platform accepts a basket only once.
   */
  private async retrieveOrder(basket: Basket, payment: PaymentData | ApplePayData): Promise<Order> {
    const send = () =>
      this.send(basket, payment).catch((failure) => {
        throw isBasketEndedError(failure) ? failure : unknownOutcomeError(failure);
      });
    try {
      return await withQuickRetry(send);
    } catch (failure) {
      throw isBasketEndedError(failure) ? this.clearEndedBasket() : failure;
    }
  }

  /**
   * Clears an ended basket whose order we can't show. Returns the message for the guest: the basket
   * was ordered or has expired.
   */
  private clearEndedBasket(): BagChangedError {
    this.baskets.clearBasket();
    const message = translate('Order.Checkout.ordered_or_expired');
    return new BagChangedError({ num: endedBasketCode, message });
  }

  /**
   * Returns whether the pending payment was made by the current guest. After a log-out or a new
   * sign-in, it may be somebody else's.
   */
  private isOwnPayment(): boolean {
    const { unansweredPayment } = this.store.getValue().appState;
    const { userId, contact, hasLoggedOut } = unansweredPayment ?? {};
    const user = this.currentUser.get();
    if (!user) return !hasLoggedOut;
    if (user.userguid === userId) return true;
    return contactOf(user.emailaddress, user.phone).some((own) => contact?.includes(own));
  }
}

/** Returns the email address and phone number in one format, so that they can be compared. */
function contactOf(email: string | null | undefined, phone: string | null | undefined): string[] {
  return [email?.toLowerCase(), phone?.replace(/\D/g, '').slice(-10)].flatMap((mark) => mark || []);
}

/**
 * Retries twice, because a lost connection needs a moment to come back, but gives up after 10
 * seconds: the guest has already waited for the payment.
 */
function withQuickRetry<Result>(send: () => Promise<Result>): Promise<Result> {
  return withTimeout(10, withRetry(send, [1000, 3000]));
}

/**
 * Returns whether the platform rejected the payment itself, and not the user or too many requests.
 */
function isPaymentRejection(failure: unknown): boolean {
  return failure instanceof HttpErrorResponse && [400, 402, 422].includes(failure.status);
}

/** Wraps an error so that it doesn't count as a rejection: the order may have been placed. */
function unknownOutcomeError(cause: unknown): Error {
  return new Error('It is unknown whether the basket was ordered', { cause });
}
