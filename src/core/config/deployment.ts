/** What differs from one installation to the next: hosts, public ids and keys. */
export interface Deployment {
  apiBaseUrl: string;
  /** Names the brand to the platform; also the pass phrase of the stored state. */
  apiClientId: string;
  frontendBaseUrl: string;
  marketingSiteBaseUrl: string;
  marketingBaseURL: string;
  /** Option pictures whose address starts with `s3Bucket` come from `s3CDNUrl`. */
  s3Bucket: string;
  s3CDNUrl: string;
  s3prefix: string;
  /** The restaurant in which a kiosk stands. */
  kioskLocationId: number;
  cognitoCallbackRedirectUri: string;
  facebookAppId: string;
  siwaJSLibrary: string;

  radarBaseUrl: string;
  radarKey: string;
  gmapKey: string;
  gmapStaticApi: string;
  gmapGeocodeApi: string;
  mapboxAccessToken: string;
  mapboxStyleUrl: string;
  mapboxVersionUrlCss: string;
  mapboxVersionUrlJs: string;

  oloCheckoutJs: string;
  oloCheckoutBrandAccessId: string;
  pciProxyJs: string;
  pciProxyMerchantId: string;
  /** The merchant to whom Apple Pay pays. */
  merchantIdentifier: string;

  tagManagerIds: string[];
  firebaseInitOptions?: {
    apiKey: string;
    authDomain: string;
    databaseURL: string;
    projectId: string;
    storageBucket: string;
    messagingSenderId: string;
    appId: string;
    measurementId: string;
  };
  segmentWebWriteKey: string;
  segmentAndroidWriteKey: string;
  segmentiOSWriteKey: string;
  /** Domains of the links that open the app. */
  branch: { branchUrl: string; branchAlternateUrl: string };
  braze: Record<'ios' | 'android' | 'web', { apiKey: string; apiEndpoint: string }>;
  iosAppLink: string;
  androidAppLink: string;

  pxAppId: string;
  pxScriptUrl: string;
  cloudflareTurnstileSiteKey: string;
}

/** Settings of this build, put in by `tools/build.mjs` from the variables MORNVALE_*. */
declare const DEPLOYMENT_SETTINGS: Partial<Deployment>;

const platform = 'http://localhost:4100';
const outside = `${platform}/outside`;
const site = 'http://localhost:4200';
const noBraze = { apiKey: '', apiEndpoint: '' };

/** Without settings, everything is asked of the local platform server, and keys are empty. */
export const deployment: Deployment = {
  apiBaseUrl: `${platform}/api`,
  apiClientId: 'mornvale',
  frontendBaseUrl: site,
  marketingSiteBaseUrl: `${outside}/elsewhere`,
  marketingBaseURL: `${outside}/elsewhere`,
  s3Bucket: `${platform}/images`,
  s3CDNUrl: `${platform}/images`,
  s3prefix: `${platform}/images`,
  kioskLocationId: 7001,
  cognitoCallbackRedirectUri: `${site}/oauth/callback`,
  facebookAppId: '',
  siwaJSLibrary: '',

  radarBaseUrl: `${outside}/radar`,
  radarKey: '',
  gmapKey: '',
  gmapStaticApi: '',
  gmapGeocodeApi: '',
  mapboxAccessToken: '',
  mapboxStyleUrl: '',
  mapboxVersionUrlCss: '',
  mapboxVersionUrlJs: '',

  oloCheckoutJs: `${outside}/olo-checkout.js`,
  oloCheckoutBrandAccessId: '',
  pciProxyJs: `${outside}/pci-proxy.js`,
  pciProxyMerchantId: '',
  merchantIdentifier: '',

  tagManagerIds: [],
  segmentWebWriteKey: '',
  segmentAndroidWriteKey: '',
  segmentiOSWriteKey: '',
  branch: { branchUrl: site, branchAlternateUrl: site },
  braze: { ios: noBraze, android: noBraze, web: noBraze },
  iosAppLink: `${outside}/elsewhere`,
  androidAppLink: `${outside}/elsewhere`,

  pxAppId: '',
  pxScriptUrl: `${outside}/perimeterx.js`,
  cloudflareTurnstileSiteKey: '',

  ...DEPLOYMENT_SETTINGS,
};
