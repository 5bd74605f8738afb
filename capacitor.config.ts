import type { CapacitorConfig } from '@capacitor/cli';

/** The phone app around the web pages. `npm run phone` makes its projects for Android and iOS. */
const config: CapacitorConfig = {
  appId: 'com.mornvale.ordering',
  appName: 'Mornvale',
  webDir: 'dist/phone',
  backgroundColor: '#fdfdfb',
  android: { path: 'platforms/android' },
  ios: { path: 'platforms/ios' },
  plugins: {
    // The app takes it away once its first page stands.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#fdfdfb' },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
    LocalNotifications: { smallIcon: 'ic_notification', iconColor: '#2c4b5f' },
  },
};

export default config;
