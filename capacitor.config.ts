import type { CapacitorConfig } from '@capacitor/cli';

/** Settings of the phone app. `npm run phone` creates its Android and iOS projects. */
const config: CapacitorConfig = {
  appId: 'com.mornvale.ordering',
  appName: 'Mornvale',
  webDir: 'dist/phone',
  backgroundColor: '#fdfdfb',
  android: { path: 'platforms/android' },
  ios: { path: 'platforms/ios' },
  plugins: {
    // Since Android 15, apps extend behind the system bars. "native" keeps the page between them if
    // it doesn't ask for `viewport-fit=cover`. "LIGHT" means dark text, also in dark mode.
    SystemBars: { insetsHandling: 'native', style: 'LIGHT' },
    // On iPhones, this plug-in sets its style again after a page that covered the app.
    StatusBar: { style: 'LIGHT' },
    // The app hides the splash screen when its first page is ready.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#fdfdfb' },
    PushNotifications: { presentationOptions: ['badge', 'sound', 'alert'] },
    LocalNotifications: { smallIcon: 'ic_notification', iconColor: '#3f5e71' },
  },
};

export default config;
