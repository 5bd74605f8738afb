import { Injectable } from '@angular/core';
import type { Basket } from '../../../core/basket/basket';
import type { PaymentMethod } from '../offered-methods';

/** Result of Apple's sheet. The first three fields come from the phone, the last from a browser. */
export interface ApplePayResponse {
  /** Base64 of a JSON text. */
  paymentData?: string;
  paymentMethodDisplayName?: string;
  paymentMethodNetwork?: string;
  paymentMethod?: { displayName: string; network: string };
}

/** Places the paid order, and tells the guest if that fails. */
export type ApplePayHandler = (
  response: ApplePayResponse,
  contact: { zip?: string },
) => Promise<void>;

/**
 * Pays with Apple Pay as one of the listed payment methods. This default isn't available, because
 * wallets have their own buttons; a brand can provide its own service instead.
 */
@Injectable({ providedIn: 'root' })
export class ApplePayService {
  isAvailableForIOS(): boolean {
    return false;
  }

  isAvailableForWEB(): boolean {
    return false;
  }

  async checkout(_basket: Basket, _method: PaymentMethod, _pay: ApplePayHandler): Promise<void> {}
}
