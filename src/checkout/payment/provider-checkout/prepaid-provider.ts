import { Injectable } from '@angular/core';
import type { Basket } from '../../../core/basket/basket';
import type { DigitalWallet } from '../../../core/payment/digital-wallet';
import type { PaymentMethod } from '../offered-methods';

/** Confirms that the provider took the money. */
export interface PrepaidReceipt {
  transactionId: string;
  /** For the platform and the analytics: "Campus Meal Plan" */
  description?: string;
}

/** Places the order that is paid, and tells the guest if that fails. */
export type PrepaidHandler = (receipt: PrepaidReceipt) => Promise<void>;

/**
 * Pays with money that the guest has at another company, such as a meal plan. This default isn't
 * available; a brand can provide its own provider instead.
 *
 * The money is taken before there is an order, so a real provider must refund every payment that
 * didn't lead to one.
 */
@Injectable({ providedIn: 'root' })
export class PrepaidProvider {
  isAvailable(): boolean {
    return false;
  }

  /** Prepares the provider when checkout offers it. Its scripts load afterwards. */
  async initialize(_method: PaymentMethod): Promise<void> {}

  /** Called when the guest taps the button of a wallet. `checkout()` follows with "Place Order". */
  triggerPrepaid(_wallet: DigitalWallet): void {}

  async checkout(_basket: Basket, _method: PaymentMethod, _pay: PrepaidHandler): Promise<void> {}
}
