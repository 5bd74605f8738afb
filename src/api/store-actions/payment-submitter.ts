import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { Order } from '../../core/order/order';
import { ApplePayData, PaymentData } from '../../core/payment/payment-data';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { contactKeys } from '../../core/user/contact-keys';
import { requireBody } from '../api-client';
import { BagChangedError, isRejection, readFailure } from '../failure';
import { OloOrderingService, Payer } from '../ordering/olo-ordering.service';
import { withRetry } from '../with-retry';
import { BasketActions } from './basket-actions';
import { endedBasketCode, isBasketEndedError } from './current-basket';
import { CurrentUser } from './current-user';
import { PendingPayment } from './pending-payment';

/** A custom way to send the payment, such as that of a wallet. */
export type Submission = (basket: Basket) => Promise<Order>;

/**
 * The timeouts of the requests that look for an order, in seconds. A guest who has just paid may
 * have waited for 30 seconds already.
 */
const timeout = 15;
const timeoutAfterPayment = 5;

/**
 * Sends payments, and finds the order if a response was lost. The payment for a basket has one of
 * these states:
 *
 * - none: "Place Order" sends a payment.
 * - sent: The platform or the bank is working on it.
 * - ordered: There is an order, and the confirmation opens.
 * - rejected: The platform rejected the only payment, so there is no order. The next one
 *   starts from none.
 * - unknown: Everything else. The next tap, reload or start looks for the order. If there is none
 *   yet, another tap sends another payment. The platform turns a basket into one order, so it
 *   charges the guest only once.
 *
 * `PendingPayment` saves that a payment is sent or unknown.
 */
@Injectable({ providedIn: 'root' })
export class PaymentSubmitter {
  private readonly store = inject(StoreHandle);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly pendingPayment = inject(PendingPayment);
  private readonly currentUser = inject(CurrentUser);
  private readonly baskets = inject(BasketActions);

  /** Sends the payment once. Throws if it's rejected, or if the outcome stays unknown. */
  async submit(
    basket: Basket,
    payment: PaymentData | ApplePayData,
    send: Submission = () => this.oloOrderingService.multiplePayments(basket, payment),
  ): Promise<Order> {
    const isOnlyPayment = !this.pendingPayment.isPendingFor(basket);
    this.pendingPayment.save(contactKeys(payment.emailaddress, payment.contactnumber));
    try {
      return requireBody(await send(basket), 'id');
    } catch (failure) {
      if (isOnlyPayment && isRejectedByPlatform(failure)) {
        this.pendingPayment.clear();
        throw failure;
      }
      const hasEnded = await this.hasEnded(basket, timeoutAfterPayment).catch(() => false);
      if (!hasEnded) throw failure;
      return this.getOrder(basket, payment, timeoutAfterPayment);
    }
  }

  /** Returns the order of an earlier payment, if there is one. Throws if that stays unknown. */
  async findOrder(basket: Basket, payer: Payer): Promise<Order | undefined> {
    if (!(await this.hasEnded(basket, timeout))) return undefined;
    if (!this.isOwnPayment()) throw this.clearEndedBasket();
    return this.getOrder(basket, payer, timeout);
  }

  /**
   * Returns whether the basket was ordered or has expired. If the guest may not read it, assumes so
   * only if somebody else has paid.
   */
  private async hasEnded(basket: Basket, timeoutSeconds: number): Promise<boolean> {
    try {
      await withRetry(() => this.oloOrderingService.getBasket(basket, true, timeoutSeconds));
      return false;
    } catch (failure) {
      if (isBasketEndedError(failure)) return true;
      if ([401, 403].includes(readFailure(failure).statusCode)) return !this.isOwnPayment();
      throw unknownOutcomeError(failure);
    }
  }

  /** Returns the order of an ended basket. */
  private async getOrder(basket: Basket, payer: Payer, timeoutSeconds: number): Promise<Order> {
    try {
      return await withRetry(() =>
        this.oloOrderingService.submitEndedBasket(basket, payer, timeoutSeconds),
      );
    } catch (failure) {
      const isRefused = isBasketEndedError(failure) || isRejectedByPlatform(failure);
      throw isRefused ? this.clearEndedBasket() : unknownOutcomeError(failure);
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
    return contactKeys(user.emailaddress, user.phone).some((own) => contact?.includes(own));
  }
}

/** Returns whether the platform rejected a request. A proxy's error has no message for the guest. */
function isRejectedByPlatform(failure: unknown): boolean {
  return isRejection(failure) && readFailure(failure, '').message !== '';
}

/** Wraps an error so that it doesn't count as a rejection: the order may have been placed. */
function unknownOutcomeError(cause: unknown): Error {
  return new Error('It is unknown whether the basket was ordered', { cause });
}
