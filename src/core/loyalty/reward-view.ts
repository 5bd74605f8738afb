/** What pages ask of a reward, whoever gives it. */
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

/** A description with its line breaks in markup; the reader still sanitises it. */
export function withHtmlBreaks(description: string | null): string | null {
  return description?.replace(/\r\n|\r|\n/g, '<br />') ?? null;
}
