/** Names by which the UI framework is asked where the app runs. */
export const DevicePlatform = {
  Mobileweb: 'mobileweb',
  Hybrid: 'hybrid',
  IOS: 'ios',
  Android: 'android',
  Electron: 'electron',
} as const;

export type DevicePlatform = (typeof DevicePlatform)[keyof typeof DevicePlatform];
