import type { BrazePluginInterface } from './braze-plugin';

/** Lets code that is written for the phone run in a browser, where Braze does nothing. */
export class BrazePluginWeb implements BrazePluginInterface {
  readonly changeUser = notOnWeb('changeUser');
  readonly setUserProfile = notOnWeb('setUserProfile');
  readonly setUserAttributionData = notOnWeb('setUserAttributionData');
  readonly setCustomUserAttribute = notOnWeb('setCustomUserAttribute');
  readonly logCustomEvent = notOnWeb('logCustomEvent');
  readonly logPurchase = notOnWeb('logPurchase');

  async echo<Value>(value: Value): Promise<Value> {
    return value;
  }

  async initialize(): Promise<void> {}

  async getUserId(): Promise<{ userId: string }> {
    tell('getUserId');
    return { userId: '123' };
  }
}

function notOnWeb(operation: string): () => Promise<void> {
  return async () => tell(operation);
}

/** Without what was handed over, which can be a guest's token. */
function tell(operation: string): void {
  console.log(`Not implemented on web (${operation})`);
}
