/**
 * Data from a sign-in provider, or from the page that starts the sign-in. Each has its own names.
 */
export interface SocialSignIn {
  provider?: string | null;
  providertoken?: string | null;
  provideruserid?: string | null;
  phone?: string | null;
  contactnumber?: string | null;
  firstname?: string | null;
  firstName?: string | null;
  lastname?: string | null;
  lastName?: string | null;
  email?: string | null;
  emailaddress?: string | null;
  emailAddress?: string | null;
  emailOptIn?: boolean | null;
  signupChannel?: string | null;
  redirectUri?: string | null;
  redirect_uri?: string | null;
  /** JSON text that we sent to the provider and that it returned. */
  state?: string | null;
  user?: {
    external_source?: string;
    external_source_id?: string | null;
    authorization_code?: string | null;
    first_name?: string | null;
    last_name?: string | null;
  };
}

/** Converts the data of any provider to the platform's field names. */
export function toPlatformSignIn(source: SocialSignIn, phone?: string): Record<string, unknown> {
  const { user } = source;
  const provider = user?.external_source_id ? (user.external_source ?? 'apple') : source.provider;
  return {
    provider: provider?.toLowerCase(),
    providerToken: source.providertoken ?? user?.authorization_code,
    providerUserId: source.provideruserid ?? user?.external_source_id,
    phone: source.phone ?? source.contactnumber ?? phone,
    firstName: source.firstname ?? source.firstName ?? user?.first_name,
    lastName: source.lastname ?? source.lastName ?? user?.last_name,
    email: source.email ?? source.emailaddress ?? source.emailAddress,
    emailOptIn: source.emailOptIn,
    signupChannel: source.signupChannel,
    redirectUri: source.redirectUri ?? source.redirect_uri ?? redirectIn(source.state),
  };
}

function redirectIn(state?: string | null): string | undefined {
  try {
    return JSON.parse(state ?? '{}').redirect_uri;
  } catch {
    return undefined;
  }
}
