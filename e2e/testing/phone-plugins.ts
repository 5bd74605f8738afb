/** The installed plug-ins and their methods, as the phone lists them for the page. */
export const plugins: Record<string, string> = {
  AdvertisingId: 'requestTracking getAdvertisingId getAdvertisingStatus',
  AppLauncher: 'canOpenUrl openUrl',
  App: 'exitApp getInfo getLaunchUrl getState minimizeApp toggleBackButtonHandler',
  BranchDeepLinks: 'handleUrl getLatestReferringParams getFirstReferringParams',
  Browser: 'open close',
  CapacitorCookies: 'getCookies setCookie deleteCookie clearCookies clearAllCookies',
  CapacitorHttp: 'request get post put patch delete',
  Device: 'getId getInfo getBatteryInfo getLanguageCode getLanguageTag',
  FirebaseAnalytics:
    'getAppInstanceId setConsent setUserId setUserProperty setCurrentScreen logEvent setSessionTimeoutDuration setEnabled isEnabled resetAnalyticsData',
  FirebaseRemoteConfig:
    'activate fetchAndActivate fetchConfig getString setMinimumFetchInterval setSettings',
  Geolocation: 'getCurrentPosition watchPosition clearWatch',
  InAppBrowser: 'openInWebView openInSystemBrowser openInExternalBrowser close',
  InAppReview: 'requestReview',
  Keyboard: 'show hide setAccessoryBarVisible setStyle setResizeMode getResizeMode setScroll',
  LocalNotifications:
    'schedule cancel getPending registerActionTypes areEnabled getDeliveredNotifications removeDeliveredNotifications removeAllDeliveredNotifications createChannel deleteChannel listChannels',
  NativeSettings: 'open openAndroid openIOS',
  PushNotifications:
    'register unregister getDeliveredNotifications removeDeliveredNotifications removeAllDeliveredNotifications createChannel deleteChannel listChannels',
  Radar:
    'initialize setUserId trackOnce startTrackingContinuous startTrackingCustom stopTracking setForegroundServiceOptions startTrip updateTrip completeTrip cancelTrip',
  ScreenBrightness: 'setBrightness getBrightness',
  Share: 'share canShare',
  SignInWithApple: 'authorize',
  SplashScreen: 'show hide',
  StatusBar: 'setStyle setBackgroundColor hide show getInfo setOverlaysWebView',
};

/** Has no package, so only phones of some brands have it. */
export const walletPlugin = {
  OloPaySDK: 'initialize initializeGooglePay getDigitalWalletPaymentMethod',
};
