export interface CardEntry {
  cardNumber: string;
  ccv: string;
  /** "MM/YY" */
  expiry: string;
}

/** Turns a card into a payment method. This one can't; a real one extends it. */
export class OloPayProvider {
  /** Answers whether the provider can be used. */
  async initialize(_options: { env: string }): Promise<boolean> {
    return false;
  }

  getPaymentMethod(_card?: CardEntry): Promise<unknown> {
    return Promise.reject();
  }
}
