import { cipher } from '../encryption/cipher';
import { BaseModel, DataOf } from '../record/base-model';

export interface AuthTokenData extends DataOf<AuthToken> {
  authToken?: string | null;
  authExpiresAt?: number | null;
}

/** The platform's pair of tokens; the refresh token is kept encrypted. */
export class AuthToken extends BaseModel {
  declare token: string;
  /** In milliseconds since 1970. */
  declare expiresAt: number;
  declare refreshToken?: string | null;
  /** Whether `refreshToken` is encrypted already. */
  declare ready?: boolean;

  constructor(data?: AuthTokenData) {
    super();
    if (data) {
      if (!data.token && data.authToken) data.token = data.authToken;
      if (!data.expiresAt && data.authExpiresAt) data.expiresAt = data.authExpiresAt;
      if (data.refreshToken && !data.ready) {
        // Without the cipher the guest signs in again when the token ends.
        data.refreshToken = cipher()?.encrypt(data.refreshToken, passPhraseOf(data.token));
        data.ready = true;
      }
    }
    this.initialize(data);
  }

  /** Null as well when the refresh token belongs to another access token. */
  getRefreshToken(): string | null {
    const encryption = cipher();
    if (!this.refreshToken || !this.token || !encryption) return null;
    try {
      return encryption.decrypt(this.refreshToken, passPhraseOf(this.token));
    } catch {
      return null;
    }
  }
}

function passPhraseOf(accessToken?: string | null): string {
  return (accessToken ?? '').replace(/[^a-z]/gi, '');
}
