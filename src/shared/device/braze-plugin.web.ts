import type { BrazePluginInterface } from './braze-plugin';

/** Does nothing, so that code written for the phone also runs in a browser. */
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
    logCall('getUserId');
    return { userId: '123' };
  }
}

function notOnWeb(operation: string): () => Promise<void> {
  return async () => logCall(operation);
}

/** Logs the call without its arguments, which can contain a user's token. */
function logCall(operation: string): void {
  console.log(`Not implemented on web (${operation})`);
}
