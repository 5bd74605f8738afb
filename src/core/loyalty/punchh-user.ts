/*
 * Holds a Punchh user together with the nested balance, redemptions and rewards. Input comes
 * either with Punchh's own field names or as the platform's profile in camel case; the PunchhUser
 * constructor decides which it has and sends a profile through toPunchhFields first. From then on
 * the object has one set of names, whatever the source. toContactDetails is the way out, renaming
 * the fields once more for the contact form shared with other users.
 */
import { libraryEnvironment } from '../config/environment';
import { BaseModel, DataOf } from '../record/base-model';
import { CopiedRecord } from '../record/copied-record';
import { ContactDetails, ContactSource } from '../user/contact-details';
import { Profile } from '../user/profile';
import { PunchhRedemption, PunchhReward } from './punchh-rewards';

/**
 * Adds no fields of its own; the separate class lets PunchhBalance name a type for
 * account_balance.
 */
export class PunchhAccountBalance extends CopiedRecord {}
export class PunchhUserRelation extends CopiedRecord {}

export class PunchhBalance extends BaseModel {
  declare account_balance?: PunchhAccountBalance;
  declare active_redemptions?: PunchhRedemption[];
  declare rewards?: PunchhReward[];

  constructor(data?: DataOf<PunchhBalance>) {
    super();
    // The map names the class for each nested field. A new nested record needs an entry here as
    // well as its declaration above.
    this.initialize(data, {
      account_balance: PunchhAccountBalance,
      active_redemptions: PunchhRedemption,
      rewards: PunchhReward,
    });
  }
}

/** Extra fields in the platform's profile for Punchh users. */
interface PlatformProfile extends DataOf<Profile> {
  /**
   * toPunchhFields passes on the values of this interface without converting them; only the names
   * change, such as qrCode to user_as_qrcode.
   */
  profileFieldAnswers?: unknown;
  userRelations?: object[];
  qrCode?: string;
  referralCode?: string;
  referralPath?: string;
  favouriteStoreNumbers?: string;
}

/** A user of the Punchh loyalty program. */
export class PunchhUser extends BaseModel implements ContactSource {
  declare first_name: string;
  declare last_name: string;
  declare email: string;
  declare communicable_email?: string;
  declare phone: string | null;
  declare birthday?: string | null;
  declare anniversary?: string | null;
  declare zip_code?: string | null;
  declare marketing_email_subscription?: boolean | null;
  declare marketing_pn_subscription?: boolean | null;
  declare terms_and_conditions?: boolean | null;
  declare favourite_location_ids?: string | null;
  declare favourite_store_numbers?: string | null;
  declare profile_field_answers?: unknown;
  declare user_as_qrcode?: string;
  declare referral_code?: string;
  declare referral_path?: string;
  declare apn_token?: string | null;
  declare gcm_token?: string | null;
  declare gcm_token_readability?: boolean | null;
  declare balance?: PunchhBalance;
  declare user_relations?: PunchhUserRelation[];

  constructor(data?: DataOf<PunchhUser> & PlatformProfile) {
    super();
    // Punchh's own data says first_name, so a non-empty firstName marks a platform profile. With
    // the setting off, or firstName missing or empty, the data goes to initialize under the names
    // it came with.
    const isFromPlatform = libraryEnvironment.supportsAPIv5 && data?.firstName;
    this.initialize<DataOf<PunchhUser>>(isFromPlatform ? toPunchhFields(data) : data, {
      balance: PunchhBalance,
      user_relations: PunchhUserRelation,
    });
  }

  /**
   * Copies the values as they are, so a field that was not supplied stays undefined here. The push
   * tokens come only from data in Punchh's format, since toPunchhFields does not supply them.
   */
  toContactDetails(): Partial<ContactDetails> {
    return {
      firstname: this.first_name,
      lastname: this.last_name,
      emailaddress: this.email,
      contactnumber: this.phone,
      zip: this.zip_code,
      birthday: this.birthday,
      anniversary: this.anniversary,
      accepted_terms: this.terms_and_conditions,
      marketing_email_subscription: this.marketing_email_subscription,
      marketing_pn_subscription: this.marketing_pn_subscription,
      favourite_location_ids: this.favourite_location_ids,
      profile_field_answers: this.profile_field_answers,
      apn_token: this.apn_token,
      gcm_token: this.gcm_token,
      gcm_token_readability: this.gcm_token_readability,
    };
  }
}

/**
 * One email fills both email and communicable_email. Missing terms become false through the double
 * negation, while the two marketing choices keep null or undefined. The external references
 * replace favouriteLocationIds only if that is null or undefined; an empty string is kept.
 */
function toPunchhFields(profile: PlatformProfile): object {
  return {
    first_name: profile.firstName,
    last_name: profile.lastName,
    email: profile.email,
    communicable_email: profile.email,
    phone: profile.phone,
    birthday: profile.birthday,
    anniversary: profile.anniversary,
    zip_code: profile.zipCode,
    marketing_email_subscription: profile.emailOptIn,
    marketing_pn_subscription: profile.pushOptIn,
    terms_and_conditions: !!profile.termsAndConditions,
    favourite_location_ids: profile.favouriteLocationIds ?? profile.favouriteLocationExtrefs,
    favourite_store_numbers: profile.favouriteStoreNumbers,
    profile_field_answers: profile.profileFieldAnswers,
    user_relations: profile.userRelations,
    user_as_qrcode: profile.qrCode,
    referral_code: profile.referralCode,
    referral_path: profile.referralPath,
  };
}
