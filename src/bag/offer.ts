import { momentOf } from '../core/content/validity';
import { CopiedRecord } from '../core/record/copied-record';
import { presentTime } from '../core/time/present';

const birthdayTags = ['Birthday', 'Half-Birthday'];

/** A personal offer. Its credential is a promo code in the bag and a barcode in the restaurant. */
export class Offer extends CopiedRecord {
  declare offer_id: string;
  declare credential_identifier: string;
  declare offer_short_name: string;
  declare offer_description?: string;
  declare offer_terms_and_conditions?: string;
  /** A date, with or without a time. */
  declare expires_at?: string;
  declare offer_mobile_thumb_url?: string;
  declare offer_web_thumb_url?: string;
  declare offer_mobile_image_url?: string;
  declare offer_web_image_url?: string;
  declare offer_campaign_tags?: string[] | null;
  declare offer_campaign_name?: string;
  declare campaign_xid?: string;

  get hasEnded(): boolean {
    // An offer that expires on a date is valid until the end of that day.
    const isDate = /^[\d-]{10}(T00:00[0:.]*)?$/.test(this.expires_at ?? '');
    return momentOf(this.expires_at, isDate ? -1 : 0) <= presentTime();
  }

  get isBirthdayOffer(): boolean {
    return !!this.offer_campaign_tags?.some((tag) => birthdayTags.includes(tag));
  }
}
