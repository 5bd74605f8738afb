import { Injectable } from '@angular/core';
import type { Basket } from '../../../core/basket/basket';
import type { PaymentMethod } from '../offered-methods';

/** What a provider has taken for a bag. */
export interface PrepaidReceipt {
  transactionId: string;
  /** For the platform and the analytics: "Campus Meal Plan" */
  description?: string;
}

/** Places the order that is paid, and tells the guest if that fails. */
export type PrepaidHandler = (receipt: PrepaidReceipt) => Promise<void>;

/**
 * Takes money that the guest has with somebody else, such as a meal plan. This default offers no such
 * payment line; a brand provides its own provider in its place.
 *
 * The money is taken before there is an order, so a real provider must refund every payment that didn't
 * lead to one.
 */
@Injectable({ providedIn: 'root' })
export class PrepaidProvider {
  isAvailable(): boolean {
    return false;
  }

  async checkout(_basket: Basket, _line: PaymentMethod, _pay: PrepaidHandler): Promise<void> {}
}
