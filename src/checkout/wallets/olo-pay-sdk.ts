import type { PluginListenerHandle } from '@capacitor/core';
import { registerPlugin } from '@capacitor/core';

/** The card that the guest has chosen in the wallet. */
export interface WalletCard {
  id: string;
  cardType: string;
  last4: string;
  expYear: number;
  expMonth: number;
  postalCode: string | null;
}

/** Olo's plug-in: the phone's own wallet. */
export interface OloPayPlugin {
  initialize(options: {
    productionEnvironment: boolean;
    applePayMerchantId?: string;
    applePayCompanyLabel?: string;
  }): Promise<void>;
  initializeGooglePay(options: {
    googlePayProductionEnvironment: boolean;
    merchantName: string;
    existingPaymentMethodRequired: boolean;
    countryCode: string;
  }): Promise<void>;
  addListener(event: 'digitalWalletReadyEvent', ready: () => void): Promise<PluginListenerHandle>;
  /** Shows the wallet, which takes dollars; returns undefined if the guest closes it. */
  getDigitalWalletPaymentMethod(options: {
    amount: number;
  }): Promise<{ paymentMethod?: WalletCard } | undefined>;
}

export const OloPaySDK = registerPlugin<OloPayPlugin>('OloPaySDK');
