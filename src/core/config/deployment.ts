/**
 * The variables MORNVALE_* of the build: MORNVALE_API_BASE_URL arrives as `apiBaseUrl`. What is not
 * set falls back to the local platform server, and keys to nothing.
 */
declare const DEPLOYMENT_SETTINGS: Partial<Record<string, string>>;

const settings = DEPLOYMENT_SETTINGS;

const {
  apiBaseUrl = 'http://localhost:4100/api',
  /** Names the brand to the platform; also the pass phrase of the stored state. */
  apiClientId = 'mornvale',
  frontendBaseUrl = location.origin,
  marketingSiteBaseUrl,
} = settings;

const platform = new URL(apiBaseUrl).origin;
const images = `${platform}/images`;
const outside = `${platform}/outside`;
const marketingSite = marketingSiteBaseUrl ?? `${outside}/elsewhere`;

/** What differs from one installation to the next: hosts, public ids and keys. */
export const deployment = {
  apiBaseUrl,
  apiClientId,
  frontendBaseUrl,
  marketingSiteBaseUrl: marketingSite,
  /** The restaurant in which a kiosk stands. */
  kioskLocationId: Number(settings.kioskLocationId ?? 7001),
  cognitoCallbackRedirectUri: `${frontendBaseUrl}/oauth/callback`,

  radarBaseUrl: settings.radarBaseUrl ?? `${outside}/radar`,
  radarKey: settings.radarKey ?? '',

  oloCheckoutJs: settings.oloCheckoutJs ?? `${outside}/olo-checkout.js`,
  oloCheckoutBrandAccessId: settings.oloCheckoutBrandAccessId ?? '',
  pciProxyJs: settings.pciProxyJs ?? `${outside}/pci-proxy.js`,
  pciProxyMerchantId: settings.pciProxyMerchantId ?? '',
  oloPayJs: settings.oloPayJs ?? `${outside}/olo-pay.js`,
  googlePayJs: settings.googlePayJs ?? `${outside}/google-pay.js`,
  /** The merchant to whom Apple Pay pays. */
  merchantIdentifier: settings.merchantIdentifier ?? '',

  /** Separated by commas in the variable. */
  tagManagerIds: settings.tagManagerIds?.split(',') ?? [],
  tagManagerJs: settings.tagManagerJs ?? `${outside}/tag-manager.js`,
  segmentApi: settings.segmentApi ?? `${outside}/segment`,
  segmentWebWriteKey: settings.segmentWebWriteKey ?? '',
  segmentAndroidWriteKey: settings.segmentAndroidWriteKey ?? '',
  segmentiOSWriteKey: settings.segmentIosWriteKey ?? '',
  /** The brand's Firebase project for browsers. */
  firebaseInitOptions: settings.firebaseApiKey
    ? {
        apiKey: settings.firebaseApiKey,
        authDomain: settings.firebaseAuthDomain,
        databaseURL: settings.firebaseDatabaseUrl,
        projectId: settings.firebaseProjectId,
        storageBucket: settings.firebaseStorageBucket,
        messagingSenderId: settings.firebaseMessagingSenderId,
        appId: settings.firebaseAppId,
        measurementId: settings.firebaseMeasurementId,
      }
    : undefined,
  /** Domains of the links that open the app. */
  branch: {
    branchUrl: settings.branchUrl ?? `${outside}/link`,
    branchAlternateUrl: settings.branchAlternateUrl ?? frontendBaseUrl,
  },
  braze: { ios: brazeFor('Ios'), android: brazeFor('Android'), web: brazeFor('Web') },
  /** The legal notice in the footer; the year stands behind the first piece. */
  legalNotice: {
    sign: settings.legalSign ?? 'Footer.fine_print_1',
    owner: settings.legalOwner ?? 'Footer.fine_print_2',
    rights: settings.legalRights ?? 'Footer.fine_print_3',
  },
  careersLink: settings.careersLink ?? marketingSite,
  /** The form with which guests forbid the sale of their data. */
  doNotSellLink: settings.doNotSellLink ?? marketingSite,
  /** The form with which guests ask for the deletion of their account. */
  accountDeletionLink: settings.accountDeletionLink ?? marketingSite,
  tiktokLink: settings.tiktokLink ?? marketingSite,
  instagramLink: settings.instagramLink ?? marketingSite,
  facebookLink: settings.facebookLink ?? marketingSite,
  iosAppLink: settings.iosAppLink ?? marketingSite,
  androidAppLink: settings.androidAppLink ?? marketingSite,

  // Forms with a password offer Apple and Google where their ids are set.
  siwaWebClientId: settings.siwaWebClientId ?? '',
  siwaJSLibrary: settings.siwaJsLibrary ?? `${outside}/apple-sign-in.js`,
  /** Where Apple leads back to. */
  siwaRedirectURI: settings.siwaRedirectUri ?? null,
  googleOauthClientId: settings.googleOauthClientId ?? '',
  googleSignInJs: settings.googleSignInJs ?? `${outside}/google-sign-in.js`,

  pxAppId: settings.pxAppId ?? '',
  pxScriptUrl: settings.pxScriptUrl ?? `${outside}/perimeterx.js`,
  cloudflareTurnstileSiteKey: settings.cloudflareTurnstileSiteKey ?? '',
  recaptchaJs: settings.recaptchaJs ?? `${outside}/recaptcha.js`,
  /** Forms with a password ask for a captcha where it is set. */
  recaptchaKey: settings.recaptchaKey ?? '',

  /** Pictures of options whose address begins with the first come from the second. */
  s3Bucket: settings.s3Bucket ?? images,
  s3CDNUrl: settings.s3CdnUrl ?? images,

  // Not read by this app, like `unusedSettings`.
  marketingBaseURL: marketingSite,
  s3prefix: settings.s3Prefix ?? images,
  facebookAppId: settings.facebookAppId ?? '',
  gmapKey: settings.gmapKey ?? '',
  gmapStaticApi: settings.gmapStaticApi ?? '',
  gmapGeocodeApi: settings.gmapGeocodeApi ?? '',
  mapboxAccessToken: settings.mapboxAccessToken ?? '',
  mapboxStyleUrl: settings.mapboxStyleUrl ?? '',
  mapboxVersionUrlCss: settings.mapboxVersionUrlCss ?? '',
  mapboxVersionUrlJs: settings.mapboxVersionUrlJs ?? '',
};

export type Deployment = typeof deployment;

function brazeFor(platform: 'Ios' | 'Android' | 'Web') {
  return {
    apiKey: settings[`braze${platform}ApiKey`] ?? '',
    apiEndpoint: settings[`braze${platform}ApiEndpoint`] ?? '',
  };
}
