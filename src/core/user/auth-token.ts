import { cipher } from '../encryption/cipher';
import { BaseModel, DataOf } from '../record/base-model';

export interface AuthTokenData extends DataOf<AuthToken> {
  authToken?: string | null;
  authExpiresAt?: number | null;
}

/** The platform's access and refresh tokens. The refresh token is stored encrypted. */
export class AuthToken extends BaseModel {
  declare token: string;
  /** In milliseconds since 1970. */
  declare expiresAt: number;
  declare refreshToken?: string | null;
  /** Whether `refreshToken` is already encrypted. */
  declare ready?: boolean;

  constructor(data?: AuthTokenData) {
    super();
    this.initialize(data);
    if (!this.token && data?.authToken) this.token = data.authToken;
    if (!this.expiresAt && data?.authExpiresAt) this.expiresAt = data.authExpiresAt;
    if (this.refreshToken && !this.ready) {
      // If the encryption code isn't loaded, the refresh token is dropped, and the user must sign
      // in again when the access token expires.
      this.refreshToken = cipher()?.encrypt(this.refreshToken, passPhraseOf(this.token));
      this.ready = true;
    }
  }

  /** Returns null if there is no refresh token or it belongs to another access token. */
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
