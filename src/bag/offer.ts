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
    // The offer is valid until the end of its last day.
    const daysBefore = this.expires_at?.length === 'YYYY-MM-DD'.length ? -1 : 0;
    return momentOf(this.expires_at, daysBefore) <= presentTime();
  }

  get isBirthdayOffer(): boolean {
    return !!this.offer_campaign_tags?.some((tag) => birthdayTags.includes(tag));
  }
}
