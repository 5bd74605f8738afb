/** The methods that pages use on rewards of all providers. */
export interface RewardView {
  getImageUri(): string | null;
  getExpirationDate(): string | null;
  getName(): string | null;
  getDescription(): string | null;
  getDescriptionPretty(): string | null;
  getTerms(): string | null;
  isRedeemable(): boolean;
  isApplied(): boolean | null;
  getId(): number | string | null;
  getMemebershipId(): number | string | null;
  getReference(): string | null;
  getBarcode(): string | null;
  getRedeemedValue(): number | string | null;
}

/** Replaces line breaks with `<br />`. The caller must still sanitize the text. */
export function withHtmlBreaks(description: string | null): string | null {
  return description?.replace(/\r\n|\r|\n/g, '<br />') ?? null;
}
