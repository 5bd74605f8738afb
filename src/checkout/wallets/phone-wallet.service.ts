import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { NativeDevice } from '../../core/device/native-device';
import { withTimeout } from '../../core/with-timeout';
import type { OloPayPlugin } from './olo-pay-sdk';

/**
 * Initializes the plug-in of the phone's wallet, only once for all taps and visits to checkout. The
 * plug-in may not say again that the wallet is ready.
 */
@Injectable({ providedIn: 'root' })
export class PhoneWalletService {
  private readonly environment = inject(ENVIRONMENT);
  private readonly isApple = inject(NativeDevice).platformName === 'ios';
  private ready?: Promise<void>;

  /** Waits until the wallet is ready. The next call retries a failed one. */
  prepare(sdk: OloPayPlugin): Promise<void> {
    this.ready ??= this.initializeUntilReady(sdk).catch((failure: unknown) => {
      this.ready = undefined;
      throw failure;
    });
    return this.ready;
  }

  /** Initializes the plug-in, and waits for the event that says that the wallet is ready. */
  private async initializeUntilReady(sdk: OloPayPlugin): Promise<void> {
    let setReady!: () => void;
    const ready = new Promise<void>((resolve) => (setReady = resolve));
    const listener = sdk.addListener('digitalWalletReadyEvent', setReady);
    try {
      await withTimeout(20, Promise.all([listener, this.initialize(sdk), ready]));
    } finally {
      void listener.then((handle) => handle.remove()).catch(() => undefined);
    }
  }

  private async initialize(sdk: OloPayPlugin): Promise<void> {
    const { production, merchantIdentifier, vendorName } = this.environment;
    const productionEnvironment = production;
    if (this.isApple) {
      await sdk.initialize({
        productionEnvironment,
        applePayMerchantId: merchantIdentifier,
        applePayCompanyLabel: vendorName,
      });
      return;
    }
    await sdk.initialize({ productionEnvironment });
    await sdk.initializeGooglePay({
      googlePayProductionEnvironment: production,
      merchantName: vendorName,
      existingPaymentMethodRequired: false,
      countryCode: 'us',
    });
  }
}
