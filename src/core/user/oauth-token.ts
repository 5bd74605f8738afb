import { libraryEnvironment } from '../config/environment';
import { unset } from '../record/base-model';
import { clock } from '../time/clock';
import { AuthToken, AuthTokenData } from './auth-token';

export interface OAuthTokenData extends AuthTokenData {
  access_token?: string | null;
  refresh_token?: string | null;
  created_at?: number | null;
  expires_in?: number | null;
  expires_at?: number | null;
  scope?: string | null;
  token_type?: string | null;
}

/** The token of a sign-in. Version 5 of the platform API fills the fields of `AuthToken` alone. */
export class OAuthToken extends AuthToken {
  access_token: string = unset;
  refresh_token: string = unset;
  created_at = 0;
  expires_in = 0;
  /** In seconds since 1970, like `created_at`. */
  expires_at = 0;
  scope: string = unset;
  token_type: string = unset;

  constructor(data: OAuthTokenData) {
    const token = { ...data, ignore: ['loyaltyProfile', 'idpProfile'] };
    super(token);
    if (libraryEnvironment.supportsAPIv5) return;

    token.access_token ??= token.token;
    if (token.expires_in && !token.expires_at) {
      const createdAt = token.created_at || Math.floor(clock.now() / 1000);
      token.expires_at = createdAt + token.expires_in;
    }
    this.initialize(token);
  }
}
