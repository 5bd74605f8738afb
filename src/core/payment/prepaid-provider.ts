import { DigitalWallet } from './digital-wallet';

/** Pays an order before it is submitted. This one offers nothing; a real one extends it. */
export class PrepaidProvider {
  /** Awaited before the form of the payment line is built. */
  async initialize(_paymentLine: unknown): Promise<void> {}

  setPaymentComponent(_paymentLine: unknown): void {}

  isAvailable(_value?: unknown): boolean {
    return false;
  }

  triggerPrepaid(_wallet: DigitalWallet): void {}

  async checkout(_basket: unknown, _paymentLine: unknown, _handler: unknown): Promise<void> {}
}
