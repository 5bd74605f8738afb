/** Leads the guest to an order whose answer got lost; checkout knows how. */
export abstract class OrderRecovery {
  /** Answers whether there is one. Fails while the platform does not say. */
  abstract find(): Promise<boolean>;
}
