import { CopiedRecord } from '../record/copied-record';
import { DataOf } from '../record/base-model';
import { ProviderReward } from './provider-reward';
import { PurchasableRewardView } from './purchasable-reward-view';
import { withHtmlBreaks } from './reward-view';

/** The code for redeeming a reward. */
export class PunchhRedemption extends ProviderReward {
  declare redeemable_id?: number | null;
  declare redeemable_name: string;
  declare redeemable_description: string | null;
  declare redemption_image_url: string | null;
  declare redemption_tracking_code: string;
  declare redeemed_value?: number | string | null;
  declare expiring_at: string | null;

  constructor(data?: DataOf<PunchhRedemption>) {
    super();
    this.initialize(data);
  }

  getImageUri(): string | null {
    return this.redemption_image_url;
  }

  getExpirationDate(): string | null {
    return this.expiring_at;
  }

  getName(): string {
    return this.redeemable_name;
  }

  getDescription(): string | null {
    return this.redeemable_description;
  }

  getId(): string {
    return this.redemption_tracking_code;
  }

  override getReference(): string | null {
    return this.redeemable_id?.toString() ?? null;
  }

  getBarcode(): string {
    return this.redemption_tracking_code;
  }

  override getRedeemedValue(): number | string | null {
    return this.redeemed_value ?? null;
  }
}

/** A reward that the user has. */
export class PunchhReward extends ProviderReward {
  declare reward_id: number;
  declare name: string;
  declare description: string | null;
  declare reward_image_url: string | null;
  declare redemption_tracking_code?: string | null;
  declare redemption_details?: PunchhRedemption | null;
  declare expiring_at: string | null;

  constructor(data?: DataOf<PunchhReward>) {
    super();
    this.initialize(data, { redemption_details: PunchhRedemption });
  }

  getImageUri(): string | null {
    return this.reward_image_url;
  }

  getExpirationDate(): string | null {
    return this.expiring_at;
  }

  getName(): string {
    return this.name;
  }

  getDescription(): string | null {
    return this.description;
  }

  getId(): number {
    return this.reward_id;
  }

  getBarcode(): string | null {
    return this.redemption_tracking_code ?? null;
  }
}

/** A reward that can be bought with points. */
export class PunchhRedeemable extends CopiedRecord implements PurchasableRewardView {
  declare redeemable_id: number;
  declare redeemable_image_url: string | null;
  declare name: string;
  declare description: string | null;
  declare points_required_to_redeem: number;

  getImageUri(): string | null {
    return this.redeemable_image_url;
  }

  getPurchaseId(): string {
    return String(this.redeemable_id);
  }

  getStoreId(): null {
    return null;
  }

  getStartDate(): null {
    return null;
  }

  getPrice(): number {
    return this.points_required_to_redeem;
  }

  getPriceName(): string {
    return `${this.getPrice()} Glints`;
  }

  getName(): string {
    return this.name;
  }

  getDescription(): string | null {
    return this.description;
  }

  getDescriptionPretty(): string | null {
    return withHtmlBreaks(this.description);
  }

  getTerms(): null {
    return null;
  }
}
