/** Opens an order whose response was lost. Checkout implements this. */
export abstract class OrderRecovery {
  /** Returns whether there is such an order. Fails if the platform doesn't say. */
  abstract find(): Promise<boolean>;
}
