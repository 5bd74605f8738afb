import type { PunchhHelperPlugin } from './punchh-helper';

/** A browser has nothing to tell. */
export class PunchhHelperWeb implements PunchhHelperPlugin {
  async getDeviceId(): Promise<{ value: string }> {
    return { value: '' };
  }

  async getUserAgent(): Promise<{ value: string }> {
    return { value: '' };
  }
}
