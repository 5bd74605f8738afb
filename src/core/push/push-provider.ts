import { InjectionToken } from '@angular/core';

/** Handles push notifications. The default ignores them; other providers extend this class. */
export class PushProvider {
  initProvider(): unknown {
    return null;
  }

  getProvider(): unknown {
    return undefined;
  }

  onPushTokenReceived(_token: unknown): void {}

  onPushNotificationReceived(_notification: unknown): void {}

  pushNotificationActionPerformed(_action: unknown): void {}
}

export const CuvelPushProviders = new InjectionToken<PushProvider[]>('CuvelPushProviders', {
  providedIn: 'root',
  factory: () => [new PushProvider()],
});
