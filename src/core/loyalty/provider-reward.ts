import { BaseModel } from '../record/base-model';
import { RewardView, withHtmlBreaks } from './reward-view';

/** Default methods for rewards of external providers. */
export abstract class ProviderReward extends BaseModel implements RewardView {
  abstract getImageUri(): string | null;
  abstract getExpirationDate(): string | null;
  abstract getName(): string | null;
  abstract getDescription(): string | null;
  abstract getId(): number | string | null;
  abstract getBarcode(): string | null;

  getDescriptionPretty(): string | null {
    return withHtmlBreaks(this.getDescription());
  }

  getTerms(): string | null {
    return null;
  }

  isRedeemable(): boolean {
    return true;
  }

  isApplied(): boolean | null {
    return null;
  }

  getMemebershipId(): null {
    return null;
  }

  getReference(): string | null {
    return null;
  }

  getRedeemedValue(): number | string | null {
    return null;
  }
}
