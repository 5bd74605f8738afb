/**
 * Merges the differently named push tokens of a device into one object. The constructor prefers
 * snake_case names, then camelCase, then the shared `accountCode`.
 */
export interface PushTokensData extends Partial<PushTokens> {
  gcm_token?: string | null;
  gcm_token_readability?: boolean | null;
  apn_token?: string | null;
  fcm_token?: string | null;
  /** The same token for all services. */
  accountCode?: string | null;
}

/** The tokens for sending push notifications to this device. */
export class PushTokens {
  gcmToken?: string | null;
  gcmTokenReadability?: boolean | null = true;
  apnToken?: string | null;
  fcmToken?: string | null;
  appIdentifier?: string | null;

  constructor(data?: PushTokensData) {
    if (!data) return;
    // `??` skips only null and undefined, so an empty string still counts as a token. `{
    // accountCode: 'c' }` sets all three tokens to 'c'.
    this.gcmToken = data.gcm_token ?? data.gcmToken ?? data.accountCode;
    this.gcmTokenReadability = data.gcm_token_readability ?? data.gcmTokenReadability;
    this.apnToken = data.apn_token ?? data.apnToken ?? data.accountCode;
    this.fcmToken = data.fcm_token ?? data.fcmToken ?? data.accountCode;
    this.appIdentifier = data.appIdentifier;
  }
}
