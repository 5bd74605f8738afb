import { registerPlugin } from '@capacitor/core';

/** Our own plug-in: what the loyalty service Punchh wants to know of a phone. */
export interface PunchhHelperPlugin {
  getDeviceId(): Promise<{ value: string }>;
  getUserAgent(): Promise<{ value: string }>;
}

export const PunchhHelper = registerPlugin<PunchhHelperPlugin>('PunchhHelper', {
  web: () => import('./punchh-helper.web').then((file) => new file.PunchhHelperWeb()),
});
