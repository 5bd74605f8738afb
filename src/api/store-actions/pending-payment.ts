import { inject, Injectable } from '@angular/core';
import type { Basket } from '../../core/basket/basket';
import { isPaymentPending } from '../../core/payment/is-payment-pending';
import { setUnansweredPayment } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';

/**
 * Remembers a payment for the guest's basket whose outcome is unknown. Survives a reload and stays
 * until the platform reports the outcome, because the basket may already be an order.
 */
@Injectable({ providedIn: 'root' })
export class PendingPayment {
  private readonly store = inject(StoreHandle);

  /** Whether there is such a payment for the current basket. */
  get isPending(): boolean {
    return this.isPendingFor(this.store.getValue().appState.basket);
  }

  isPendingFor(basket: Basket | undefined): boolean {
    return isPaymentPending(basket, this.store.getValue().appState);
  }

  /**
   * Returns the warning for a guest whose bag is about to be replaced; empty if no payment is
   * pending.
   */
  warning(): string[] {
    return this.isPending ? [translate('Order.payment_is_open')] : [];
  }

  /** `contact` identifies the guest if nobody is signed in. */
  save(contact?: string[]): void {
    const { basket, authentication } = this.store.getValue().appState;
    if (!basket) return;
    const userId = authentication?.userguid;
    this.store.dispatch(setUnansweredPayment({ basketId: basket.id, userId, contact }));
  }

  clear(): void {
    this.store.dispatch(setUnansweredPayment());
  }
}
