/** The methods that pages use on rewards that cost points, for all providers. */
export interface PurchasableRewardView {
  getImageUri(): string | null;
  getPurchaseId(): string | null;
  getStoreId(): string | null;
  getStartDate(): string | null;
  getPrice(): number;
  /** The price with its unit. */
  getPriceName(): string;
  getName(): string | null;
  getDescription(): string | null;
  getDescriptionPretty(): string | null;
  getTerms(): string | null;
}
