import { Injectable } from '@angular/core';

/** Pays a payment line with Apple Pay. This one offers nothing; a real one is provided in its place. */
@Injectable({ providedIn: 'root' })
export class ApplePayService {
  isAvailableForIOS(): boolean {
    return false;
  }

  isAvailableForWEB(): boolean {
    return false;
  }

  async checkout(_basket: unknown, _paymentLine: unknown, _handler: unknown): Promise<unknown> {
    return null;
  }

  checkoutWithApplePayForIOS(basket: unknown, line: unknown, handler: unknown): Promise<unknown> {
    return this.checkout(basket, line, handler);
  }

  checkoutWithApplePayForWEB(basket: unknown, line: unknown, handler: unknown): Promise<unknown> {
    return this.checkout(basket, line, handler);
  }
}
