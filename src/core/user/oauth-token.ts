/*
 * Builds the sign-in token in two passes: `AuthToken` encrypts the refresh token first, then,
 * before version 5, the snake_case fields are filled and the expiry time is derived.
 */
import { libraryEnvironment } from '../config/environment';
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

const profiles = ['loyaltyProfile', 'idpProfile'];

/** The token from signing in. Version 5 of the platform API only sets the fields of `AuthToken`. */
export class OAuthToken extends AuthToken {
  access_token: string | null = null;
  refresh_token: string | null = null;
  created_at = 0;
  expires_in = 0;
  /** In seconds since 1970, like `created_at`. */
  expires_at = 0;
  scope: string | null = null;
  token_type: string | null = null;

  constructor(data: OAuthTokenData) {
    const token = { ...data, ignore: profiles };
    super(token);
    // The field initializers run after `super()` and reset the snake_case fields, so in version 5
    // they keep their defaults.
    if (libraryEnvironment.supportsAPIv5) return;

    // Already set by `AuthToken`; copying them again would replace the encrypted refresh token
    // with the plain one.
    const known = ['token', 'expiresAt', 'refreshToken', 'ready'];
    this.initialize({ ...data, ignore: [...profiles, ...known] });
    this.access_token ??= this.token;
    if (this.expires_in && !this.expires_at) {
      const createdAt = this.created_at || Math.floor(clock.now() / 1000);
      this.expires_at = createdAt + this.expires_in;
    }
  }
}
