import { registerPlugin } from '@capacitor/core';

/** Our own plug-in, which reads the phone's data for the loyalty service Punchh. */
export interface PunchhHelperPlugin {
  getDeviceId(): Promise<{ value: string }>;
  getUserAgent(): Promise<{ value: string }>;
}

export const PunchhHelper = registerPlugin<PunchhHelperPlugin>('PunchhHelper', {
  web: () => import('./punchh-helper.web').then((file) => new file.PunchhHelperWeb()),
});
