import type { PunchhHelperPlugin } from './punchh-helper';

/** Returns empty values, because the loyalty service only needs them from phones. */
export class PunchhHelperWeb implements PunchhHelperPlugin {
  async getDeviceId(): Promise<{ value: string }> {
    return { value: '' };
  }

  async getUserAgent(): Promise<{ value: string }> {
    return { value: '' };
  }
}
