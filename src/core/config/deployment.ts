/**
 * The build's MORNVALE_* variables; for example, MORNVALE_API_BASE_URL becomes `apiBaseUrl`.
 * Missing URLs default to the local platform server, missing keys to an empty string.
 */
declare const DEPLOYMENT_SETTINGS: Partial<Record<string, string>>;

const settings = DEPLOYMENT_SETTINGS;

const {
  apiBaseUrl = 'http://localhost:4100/api',
  /** Identifies the brand to the platform. Also the passphrase for the saved state. */
  apiClientId = 'mornvale',
  frontendBaseUrl = location.origin,
  marketingSiteBaseUrl,
} = settings;

const platform = new URL(apiBaseUrl).origin;
const images = `${platform}/images`;
const outside = `${platform}/outside`;
const marketingSite = marketingSiteBaseUrl ?? `${outside}/elsewhere`;

/** Settings that differ between deployments: hosts, public ids and keys. */
export const deployment = {
  apiBaseUrl,
  apiClientId,
  frontendBaseUrl,
  marketingSiteBaseUrl: marketingSite,
  /** The kiosk's restaurant. */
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
  /** The merchant id for Apple Pay. */
  merchantIdentifier: settings.merchantIdentifier ?? '',

  /** The variable separates them with commas. */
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
  /** Domains whose links open the phone app. */
  branch: {
    branchUrl: settings.branchUrl ?? `${outside}/link`,
    branchAlternateUrl: settings.branchAlternateUrl ?? frontendBaseUrl,
    /** Only `npm run phone` needs it. */
    branchKey: settings.branchKey ?? '',
  },
  braze: { ios: brazeFor('Ios'), android: brazeFor('Android'), web: brazeFor('Web') },
  /** The legal notice in the footer. The year comes after `sign`. */
  legalNotice: {
    sign: settings.legalSign ?? 'Footer.fine_print_1',
    owner: settings.legalOwner ?? 'Footer.fine_print_2',
    rights: settings.legalRights ?? 'Footer.fine_print_3',
  },
  careersLink: settings.careersLink ?? marketingSite,
  /** The form for opting out of the sale of personal data. */
  doNotSellLink: settings.doNotSellLink ?? marketingSite,
  /** The form for requesting account deletion. */
  accountDeletionLink: settings.accountDeletionLink ?? marketingSite,
  tiktokLink: settings.tiktokLink ?? marketingSite,
  instagramLink: settings.instagramLink ?? marketingSite,
  facebookLink: settings.facebookLink ?? marketingSite,
  iosAppLink: settings.iosAppLink ?? marketingSite,
  androidAppLink: settings.androidAppLink ?? marketingSite,

  // Password forms offer Apple and Google sign-in if these ids are set.
  siwaWebClientId: settings.siwaWebClientId ?? '',
  siwaJSLibrary: settings.siwaJsLibrary ?? `${outside}/apple-sign-in.js`,
  /** The URL to which Apple redirects after signing in. */
  siwaRedirectURI: settings.siwaRedirectUri ?? null,
  googleOauthClientId: settings.googleOauthClientId ?? '',
  googleSignInJs: settings.googleSignInJs ?? `${outside}/google-sign-in.js`,

  pxAppId: settings.pxAppId ?? '',
  pxScriptUrl: settings.pxScriptUrl ?? `${outside}/perimeterx.js`,
  cloudflareTurnstileSiteKey: settings.cloudflareTurnstileSiteKey ?? '',
  recaptchaJs: settings.recaptchaJs ?? `${outside}/recaptcha.js`,
  /** Password forms require a captcha if this is set. */
  recaptchaKey: settings.recaptchaKey ?? '',

  /** Option pictures whose URL starts with `s3Bucket` are loaded from `s3CDNUrl`. */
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
