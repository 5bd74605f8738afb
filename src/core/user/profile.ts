/*
 * Converts user data from several sources into one set of profile fields. Contact details are
 * renamed by `toProfileData()`, while other input keeps its names and gets its nested token
 * rebuilt as an `AuthToken`. On phones, push tokens are then gathered from whichever shape the
 * input uses.
 */
import { libraryEnvironment } from '../config/environment';
import { BaseModel, DataOf } from '../record/base-model';
import { AuthToken } from './auth-token';
import { ContactDetails } from './contact-details';
import { PushTokens, PushTokensData } from './push-tokens';

/**
 * Push tokens may come nested or as flat fields. `Omit` drops the flat names that `Profile`
 * declares itself, so their types don't clash.
 */
type ProfileData = Omit<DataOf<Profile>, 'pushTokens'> &
  Omit<PushTokensData, keyof Profile> & {
    pushTokens?: PushTokensData | null;
    pushAccount?: PushTokensData | null;
  };

const pushFields = [
  'pushAccount',
  'pushTokens',
  'gcm_token',
  'gcmToken',
  'apnToken',
  'apn_token',
  'fcmToken',
] as const;

/** The platform's profile of a user. Also the request body for creating or changing it. */
export class Profile extends BaseModel {
  /**
   * `declare` emits no code, so the class itself creates none of these fields; they have no null
   * defaults.
   */
  declare userId?: string;
  declare loyaltyId?: string | null;
  declare firstName?: string | null;
  declare lastName?: string | null;
  declare email?: string | null;
  declare phone?: string | null;
  declare zipCode?: string | null;
  declare birthday?: string | null;
  declare anniversary?: string | null;
  declare emailOptIn?: boolean | null;
  declare pushOptIn?: boolean | null;
  declare smsOptIn?: boolean | null;
  declare marketingSms?: boolean | null;
  declare termsAndConditions?: boolean | string | null;
  /** External references of the favorite restaurants, separated by commas. */
  declare favouriteLocationExtrefs?: string | null;
  declare favouriteLocationIds?: string | null;
  declare mfaDeliveryPreference?: string | null;
  declare mfaOptIn?: boolean | null;
  declare authToken?: AuthToken;
  declare pushTokens?: PushTokens;
  declare apnToken?: string | null;
  declare gcmToken?: string | null;
  declare gcmTokenReadability?: boolean;

  constructor(data?: ProfileData | ContactDetails) {
    super();
    if (data instanceof ContactDetails) {
      // Only the renamed fields are passed on, so names such as `firstname` don't end up in the
      // request body.
      this.initialize(toProfileData(data));
      return;
    }
    // A token restored from JSON is a plain object; this makes it an `AuthToken` with
    // `getRefreshToken()` again.
    this.initialize(data, { authToken: AuthToken });
    if (data && libraryEnvironment.isMobileApp && pushFields.some((field) => data[field])) {
      // The first source that isn't null or undefined wins. With `{ apn_token: 'a' }` both nested
      // objects are missing, so `data` itself is read and `apnToken` becomes 'a'.
      this.pushTokens = new PushTokens(data.pushTokens ?? data.pushAccount ?? data);
    }
  }
}

/**
 * `marketingsms` fills both SMS fields. If `favouriteLocationExtrefs` is missing, location ids
 * take its place: `favourite_location_ids: '101'` alone gives '101' in both location fields.
 */
function toProfileData(details: ContactDetails): ProfileData {
  return {
    firstName: details.firstname,
    lastName: details.lastname,
    email: details.emailaddress,
    phone: details.contactnumber,
    zipCode: details.zip,
    birthday: details.birthday,
    anniversary: details.anniversary,
    emailOptIn: details.marketing_email_subscription,
    pushOptIn: details.marketing_pn_subscription,
    smsOptIn: details.marketingsms,
    marketingSms: details.marketingsms,
    termsAndConditions: details.terms_accept_date,
    favouriteLocationIds: details.favourite_location_ids,
    favouriteLocationExtrefs:
      details.favouriteLocationExtrefs ??
      details.favourite_location_ids ??
      details.favouriteLocationIds,
    mfaDeliveryPreference: details.mfaDeliveryPreference,
    mfaOptIn: details.mfaOptIn,
  };
}
