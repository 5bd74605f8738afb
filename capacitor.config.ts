import type { CapacitorConfig } from '@capacitor/cli';

/** The phone app around the web pages. `npm run phone` makes its projects for Android and iOS. */
const config: CapacitorConfig = {
  appId: 'com.mornvale.ordering',
  appName: 'Mornvale',
  webDir: 'dist/phone',
  backgroundColor: '#fdfdfb',
  // From Android 15 on, pages would lie under the system's bars.
  android: { path: 'platforms/android', adjustMarginsForEdgeToEdge: 'auto' },
  ios: { path: 'platforms/ios' },
  plugins: {
    // The app takes it away once its first page stands.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#fdfdfb' },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
    LocalNotifications: { smallIcon: 'ic_notification', iconColor: '#3f5e71' },
  },
};

export default config;
