import { libraryEnvironment } from '../config/environment';
import { DataOf } from '../record/base-model';
import { AuthProviderType } from './auth-provider-type';
import { AuthToken } from './auth-token';
import { Profile } from './profile';
import type { ProfileExtras } from './sign-up-requests';

type ProviderProfiles = Partial<Record<string, DataOf<Profile>>>;

export interface UserData extends DataOf<User> {
  /** The user's profiles by provider, or a single profile. */
  profiles?: ProviderProfiles | null;
  profile?: (DataOf<Profile> & { commerceProviderId?: string }) | null;
}

/** The signed-in user. */
export class User extends Profile {
  /** The token for the ordering platform. */
  authtoken: string | null = null;
  /** The phone number. */
  contactdetails: string | null = null;
  deliveryaddresses: object[] | null = null;
  emailaddress: string | null = null;
  firstname: string | null = null;
  lastname: string | null = null;
  dashboardseen = false;
  access_token: string | null = null;
  refresh_token: string | null = null;
  created_at = 0;
  expires_in = 0;
  /** Extra fields from the platform. */
  cuvel: Partial<ProfileExtras> | null = null;

  /** The user's id at the ordering platform. */
  declare userguid?: string;
  declare providerUserId?: string;
  declare providertoken?: string;
  /** The identity provider. */
  declare idp_source?: AuthProviderType;
  /** The identity provider's user record. */
  declare idpProfile?: Profile | null;
  /** The loyalty provider's user record. */
  declare loyaltyProfile?: object | null;

  constructor(data: UserData) {
    super();
    if (libraryEnvironment.supportsAPIv5) {
      this.initialize(toOloFields(data), { authToken: AuthToken });
    } else {
      this.initialize(data);
      this.phone ??= this.contactdetails;
    }
    if (libraryEnvironment.ssoProvider === 'COGNITO' && data.providertoken) {
      this.access_token = data.providertoken;
    }
  }
}

/** Adds the ordering platform's names for the profile fields. */
function toOloFields(data: UserData): UserData {
  const profile = chooseProfile(data);
  return {
    userguid:
      data.profiles?.['olo']?.userId ??
      data.profile?.commerceProviderId ??
      data.userId ??
      profile.userId,
    authToken: data.authToken,
    firstname: profile.firstName,
    lastname: profile.lastName,
    emailaddress: profile.email,
    ...profile,
  };
}

function chooseProfile(data: UserData): UserData {
  const profiles = (data.profile ?? data.profiles) as ProviderProfiles | null | undefined;
  const provider = libraryEnvironment.loyaltyProvider.toLowerCase();
  return profiles?.[provider] ?? profiles?.['olo'] ?? profiles ?? data;
}
