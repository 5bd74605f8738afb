import { Injectable } from '@angular/core';
import type { Basket } from '../../../core/basket/basket';
import type { PaymentMethod } from '../offered-methods';

/** What Apple's sheet answers: the first three on the phone, the last one in a browser. */
export interface ApplePayResponse {
  /** Base64 of a JSON text. */
  paymentData?: string;
  paymentMethodDisplayName?: string;
  paymentMethodNetwork?: string;
  paymentMethod?: { displayName: string; network: string };
}

/** Places the order that is paid; it tells the guest itself when that fails. */
export type ApplePayHandler = (
  response: ApplePayResponse,
  contact: { zip?: string },
) => Promise<void>;

/**
 * Takes what a line "Apple Pay" among the ways to pay comes to. This one offers no such line, as the
 * wallets have buttons of their own; a brand's own service is provided in its place.
 */
@Injectable({ providedIn: 'root' })
export class ApplePayService {
  isAvailableForIOS(): boolean {
    return false;
  }

  isAvailableForWEB(): boolean {
    return false;
  }

  async checkout(_basket: Basket, _line: PaymentMethod, _pay: ApplePayHandler): Promise<void> {}
}
