import { BaseModel, DataOf } from '../record/base-model';
import { CopiedRecord } from '../record/copied-record';
import { RewardView, withHtmlBreaks } from './reward-view';

/** A reward from the ordering platform's own loyalty program. */
export class LoyaltyReward extends CopiedRecord implements RewardView {
  declare rewardid: number;
  declare membershipid: number;
  declare reference: string;
  declare label: string;
  declare description: string | null;
  declare fineprint: string | null;
  declare imageurl: string | null;
  /** The same reward's picture from another provider. */
  declare loyaltyProviderImageUrl?: string | null;
  /** Such as "20260331 00:00". */
  declare expirationdate: string | null;
  declare applied: boolean;
  declare meta_data?: unknown;

  getImageUri(): string | null {
    return this.imageurl;
  }

  getExpirationDate(): string | null {
    // The date pipe only reads ISO dates.
    return this.expirationdate?.replace(/^(\d{4})(\d\d)(\d\d) /, '$1-$2-$3T') ?? null;
  }

  getName(): string {
    return this.label;
  }

  getDescription(): string | null {
    return this.description;
  }

  getDescriptionPretty(): string | null {
    return withHtmlBreaks(this.description);
  }

  getTerms(): string | null {
    return this.fineprint;
  }

  isRedeemable(): boolean {
    return true;
  }

  isApplied(): boolean {
    return this.applied;
  }

  getId(): number {
    return this.rewardid;
  }

  getMemebershipId(): number {
    return this.membershipid;
  }

  getReference(): string {
    return this.reference;
  }

  getBarcode(): null {
    return null;
  }

  getRedeemedValue(): null {
    return null;
  }
}

/** The loyalty program that applies to a basket. */
export class LoyaltyScheme extends BaseModel {
  declare id?: number;
  membership: LoyaltyMembership | null = null;

  constructor(data?: DataOf<LoyaltyScheme>) {
    super();
    this.initialize(data, { membership: LoyaltyMembership });
  }
}

export class LoyaltyMembership extends BaseModel {
  declare membershipnumber?: string;
  rewards: LoyaltyReward[] = [];

  constructor(data?: DataOf<LoyaltyMembership>) {
    super();
    this.initialize(data, { rewards: LoyaltyReward });
  }
}
