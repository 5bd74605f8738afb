/*
 * Represents SessionM offers in two forms: those a user already has and those for sale in a reward
 * store. Both turn the response's snake_case fields into the getters that pages call, so pages
 * need not know the provider. A user's offer carries its texts itself, whereas a store offer reads
 * them from its nested details and gives null when these are missing.
 */
import { BaseModel, DataOf } from '../record/base-model';
import { CopiedRecord } from '../record/copied-record';
import { ProviderReward } from './provider-reward';
import { PurchasableRewardView } from './purchasable-reward-view';

export class OfferMedia extends CopiedRecord {
  declare uri: string;
}

/** An offer that the user has. */
export class UserOffer extends ProviderReward {
  declare id: string;
  declare name: string;
  declare description: string | null;
  declare terms: string | null;
  declare expiration_date: string | null;
  declare is_redeemable: boolean;
  declare barcode: string | null;
  declare media?: OfferMedia[];

  constructor(data?: DataOf<UserOffer>) {
    super();
    this.initialize(data, { media: OfferMedia });
  }

  getImageUri(): string | null {
    // Takes the first picture. A missing or empty list gives null, but an empty uri is returned as
    // it is, because the fallback replaces only null and undefined.
    return this.media?.[0]?.uri ?? null;
  }

  getExpirationDate(): string | null {
    return this.expiration_date;
  }

  getName(): string {
    return this.name;
  }

  getDescription(): string | null {
    return this.description;
  }

  override getTerms(): string | null {
    return this.terms;
  }

  /**
   * Passes on the flag from the response; the expiration date is not compared with the current
   * time here.
   */
  override isRedeemable(): boolean {
    return this.is_redeemable;
  }

  getId(): string {
    return this.id;
  }

  getBarcode(): string | null {
    return this.barcode;
  }
}

export class SessionmUserOffers extends BaseModel {
  declare user_offers?: UserOffer[];

  constructor(data?: DataOf<SessionmUserOffers>) {
    super();
    // Naming UserOffer here matters because pages call its getters, which plain response objects
    // lack.
    this.initialize(data, { user_offers: UserOffer });
  }
}

/** A store where users buy offers with points. */
export class SessionmRewardStore extends CopiedRecord {
  declare id: string;
}

export class SessionmRewardStoreMedia extends CopiedRecord {}

export class SessionmOfferDetails extends BaseModel {
  declare title: string;
  declare description: string | null;
  declare terms: string | null;
  /**
   * These entries stay outside the class map below, unlike the media of UserOffer, so the type
   * promises only a uri.
   */
  declare media?: { uri: string }[];
  declare reward_store_media?: SessionmRewardStoreMedia;

  constructor(data?: DataOf<SessionmOfferDetails>) {
    super();
    this.initialize(data, { reward_store_media: SessionmRewardStoreMedia });
  }
}

/** An offer in a reward store. */
export class RewardStoreOffer extends BaseModel implements PurchasableRewardView {
  declare id: string;
  declare reward_store_id: string;
  declare start_date: string | null;
  declare price: number;
  /**
   * May be absent. The id, store, start date and price are on the offer itself and do not depend
   * on it; image, name, description and terms do.
   */
  declare offer_details?: SessionmOfferDetails;

  constructor(data?: DataOf<RewardStoreOffer>) {
    super();
    this.initialize(data, { offer_details: SessionmOfferDetails });
  }

  getImageUri(): string | null {
    // Each step tolerates a missing value: no details, no media, an empty list or an entry without
    // a uri all end in null.
    return this.offer_details?.media?.[0]?.uri ?? null;
  }

  getPurchaseId(): string {
    return this.id;
  }

  getStoreId(): string {
    return this.reward_store_id;
  }

  getStartDate(): string | null {
    return this.start_date;
  }

  getPrice(): number {
    return this.price;
  }

  getPriceName(): string {
    return String(this.price);
  }

  getName(): string | null {
    return this.offer_details?.title ?? null;
  }

  getDescription(): string | null {
    return this.offer_details?.description ?? null;
  }

  getDescriptionPretty(): string | null {
    // Returns the text unchanged, with its line breaks as they came.
    return this.getDescription();
  }

  getTerms(): string | null {
    return this.offer_details?.terms ?? null;
  }
}
