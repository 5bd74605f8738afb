import type { CapacitorConfig } from '@capacitor/cli';

/** Settings of the phone app. `npm run phone` creates its Android and iOS projects. */
const config: CapacitorConfig = {
  appId: 'com.mornvale.ordering',
  appName: 'Mornvale',
  webDir: 'dist/phone',
  backgroundColor: '#fdfdfb',
  // Otherwise, pages would extend behind the system bars on Android 15 and later.
  android: { path: 'platforms/android', adjustMarginsForEdgeToEdge: 'auto' },
  ios: { path: 'platforms/ios' },
  plugins: {
    // The app hides the splash screen when its first page is ready.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#fdfdfb' },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
    LocalNotifications: { smallIcon: 'ic_notification', iconColor: '#3f5e71' },
  },
};

export default config;
