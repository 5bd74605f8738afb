import { InjectionToken } from '@angular/core';
import { registerPlugin } from '@capacitor/core';

/** Our own plug-in, which calls the Braze SDK on the phone. */
export interface BrazePluginInterface {
  echo<Value>(value: Value): Promise<Value>;
  initialize(options: { apiEndpoint: string; apiKey: string }): Promise<void>;
  changeUser(user: { userId: string; sdkAuthenticationToken?: string }): Promise<void>;
  getUserId(): Promise<{ userId: string }>;
  setUserProfile(profile: { pushStatus: 'opted_in' | 'unsubscribed' }): Promise<void>;
  setUserAttributionData(data: object): Promise<void>;
  setCustomUserAttribute(attribute: object): Promise<void>;
  logCustomEvent(event: object): Promise<void>;
  logPurchase(purchase: object): Promise<void>;
}

const plugin = registerPlugin<BrazePluginInterface>('BrazePlugin', {
  web: () => import('./braze-plugin.web').then((file) => new file.BrazePluginWeb()),
});

/**
 * Wrapped in an object, because Angular looks for methods such as `ngOnDestroy` on provided values,
 * and a plug-in treats any name as one of its methods.
 */
export const BRAZE = new InjectionToken('BRAZE', {
  providedIn: 'root',
  factory: () => ({ plugin }),
});
