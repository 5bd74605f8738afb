/*
 * Models SessionM's user, profile, tiers, sign-up response and inbox messages. A user is built
 * either from SessionM's field names or, if the environment supports API v5, from the platform's
 * profile, which toSessionmFields translates before initialize sees it. Birthday, terms and
 * favorite location sit in the nested user_profile, and toContactDetails gathers them with the
 * user's own fields into one flat object. Constructors pass a class map to initialize wherever
 * they have nested records.
 */
import { libraryEnvironment } from '../config/environment';
import { BaseModel, DataOf } from '../record/base-model';
import { CopiedRecord } from '../record/copied-record';
import { ContactDetails, ContactSource } from '../user/contact-details';
import { Profile } from '../user/profile';

export class SessionmPointDetail extends CopiedRecord {}
export class SessionmPointSummary extends CopiedRecord {}
export class SessionmTierOverview extends CopiedRecord {}

export class SessionmPointBalances extends BaseModel {
  declare details?: SessionmPointDetail[];
  declare summary?: SessionmPointSummary;

  constructor(data?: DataOf<SessionmPointBalances>) {
    super();
    this.initialize(data, { details: SessionmPointDetail, summary: SessionmPointSummary });
  }
}

/**
 * Pairs a tier with the one after it. Both overviews have the same shape and share a class.
 */
export class SessionmTierLevel extends BaseModel {
  declare tier_overview?: SessionmTierOverview;
  declare next_tier_overview?: SessionmTierOverview;

  constructor(data?: DataOf<SessionmTierLevel>) {
    super();
    this.initialize(data, {
      tier_overview: SessionmTierOverview,
      next_tier_overview: SessionmTierOverview,
    });
  }
}

export class SessionmTierDetails extends BaseModel {
  declare point_account_balances?: SessionmPointBalances;
  declare tier_levels?: SessionmTierLevel[];

  constructor(data?: DataOf<SessionmTierDetails>) {
    super();
    this.initialize(data, {
      point_account_balances: SessionmPointBalances,
      tier_levels: SessionmTierLevel,
    });
  }
}

export class SessionmUserProfile extends BaseModel {
  /**
   * Default that is in place before initialize runs; toSessionmFields sends no value for it.
   */
  loyalty_opt_in = true;
  declare birthday?: string | null;
  declare phone_number?: string | null;
  declare email_opt_in?: boolean | null;
  declare sms_opt_in?: boolean | null;
  declare accepted_terms?: boolean | string | null;
  declare favorite_location_1?: string | null;
  declare favorite_location_restaurant?: string | null;

  constructor(data?: DataOf<SessionmUserProfile>) {
    super();
    this.initialize(data);
    // Must follow initialize, because it reads the values set there. A non-empty restaurant wins:
    // with restaurant "12" and location "7" the result is "12", while an empty or missing
    // restaurant leaves "7".
    this.favorite_location_1 = this.favorite_location_restaurant || this.favorite_location_1;
  }
}

/** The platform's profile for SessionM users. */
interface PlatformProfile extends DataOf<Profile> {
  smsOptin?: boolean | null;
  favoriteLocation1?: string | null;
}

/** A user of the SessionM loyalty program. */
export class SessionmUser extends BaseModel implements ContactSource {
  /**
   * The defaults from here on are assigned right after super() returns and before initialize is
   * called. If the base constructor filled in the data instead, these assignments would overwrite
   * it.
   */
  account_status: string | null = null;
  activated = false;
  available_points = 0;
  created_at: string | null = null;
  email: string | null = null;
  first_name: string | null = null;
  id: string | null = null;
  last_name: string | null = null;
  opted_in = false;
  profile_photo_url: string | null = null;
  referrer_code: string | null = null;
  registered_at: string | null = null;
  suspended = false;
  test_account = false;
  test_points = 0;
  tier_ends_value: number | null = null;
  tier: string | null = null;
  next_tier_points: number | null = null;
  unclaimed_achievement_count = 0;
  updated_at: string | null = null;
  zip: string | null = null;
  /**
   * Starts as an object rather than null, because toContactDetails reads its fields without
   * checking for it.
   */
  user_profile = new SessionmUserProfile();
  password: string | null = null;
  dob: string | null = null;
  /** A single string if the user was created from the platform's profile. */
  phone_numbers: { phone_number: string }[] | string | null = null;
  external_id: string | null = null;
  /**
   * Declared without a value, so unlike the fields above it gets no default.
   */
  declare tier_levels?: SessionmTierLevel[];
  declare tier_details?: SessionmTierDetails;

  constructor(data?: DataOf<SessionmUser> & PlatformProfile) {
    super();
    // The setting alone decides, not the shape of the data: while it is on, whatever is passed in
    // is read by the platform's field names. Without data nothing is translated and the defaults
    // stand.
    const isFromPlatform = data && libraryEnvironment.supportsAPIv5;
    this.initialize<DataOf<SessionmUser>>(isFromPlatform ? toSessionmFields(data) : data, {
      tier_levels: SessionmTierLevel,
      tier_details: SessionmTierDetails,
      user_profile: SessionmUserProfile,
    });
  }

  toContactDetails(): Partial<ContactDetails> {
    // The contact number is taken only from a list: [{ phone_number: "555" }] gives "555". An
    // empty list, an empty number, null or a single string gives null. The birthday is that of
    // user_profile, not dob.
    const { user_profile, phone_numbers } = this;
    return {
      firstname: this.first_name,
      lastname: this.last_name,
      emailaddress: this.email,
      zip: this.zip,
      birthday: user_profile.birthday,
      favorite_location_1: user_profile.favorite_location_1,
      accepted_terms: user_profile.accepted_terms,
      opted_in: this.opted_in,
      contactnumber: (Array.isArray(phone_numbers) && phone_numbers[0]?.phone_number) || null,
    };
  }
}

/**
 * Some values go to two places: the birthday to dob and the profile, the phone to phone_numbers
 * and the profile. The favorite location fills both location fields, so the choice in
 * SessionmUserProfile's constructor has the same outcome either way. Points, tiers and account
 * status are not part of the result.
 */
function toSessionmFields(profile: PlatformProfile): object {
  return {
    id: profile.loyaltyId,
    first_name: profile.firstName,
    last_name: profile.lastName,
    email: profile.email,
    dob: profile.birthday,
    phone_numbers: profile.phone,
    user_profile: new SessionmUserProfile({
      birthday: profile.birthday,
      phone_number: profile.phone,
      email_opt_in: profile.emailOptIn,
      sms_opt_in: profile.smsOptin,
      accepted_terms: profile.termsAndConditions,
      favorite_location_1: profile.favoriteLocation1,
      favorite_location_restaurant: profile.favoriteLocation1,
    }),
  };
}

/** SessionM's response to signing up. */
export class SessionmAuthResponse extends BaseModel {
  /**
   * Both parts use the user class and are null until the response supplies them.
   */
  oauth: SessionmUser | null = null;
  user: SessionmUser | null = null;

  constructor(data: DataOf<SessionmAuthResponse>) {
    super();
    this.initialize(data, { oauth: SessionmUser, user: SessionmUser });
  }
}

/** The errors of a response whose status isn't "ok". */
export class SessionmErrors extends CopiedRecord {}

/** A message in the user's inbox. */
export class SessionmMessage extends BaseModel {
  id: string | null = null;
  subject: string | null = null;
  type: string | null = null;
  state: string | null = null;
  weight: number | null = null;
  image: string | null = null;
  created_at: string | null = null;
  updated_at: string | null = null;

  constructor(data?: DataOf<SessionmMessage>) {
    super();
    // Needs no class map, since the fields hold plain strings and numbers.
    this.initialize(data);
  }
}
