/** What pages ask of a reward that is bought with points, whoever sells it. */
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
