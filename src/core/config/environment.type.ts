import { AuthProviderType } from '../user/auth-provider-type';
import { LoyaltyProviderType } from '../loyalty/loyalty-provider-type';
import { Deployment } from './deployment';
import { UnusedSettings } from './unused-settings';

/**
 * The configuration record of a build. An optional key that a build leaves out is off, or has the
 * value that its comment names.
 */
export interface Environment
  extends
    RunMode,
    PlatformServer,
    Identity,
    Ordering,
    HandoffAndTime,
    PlacesAndMaps,
    Payment,
    Images,
    Texts,
    Analytics,
    BotProtection,
    Deployment,
    UnusedSettings {}

interface RunMode {
  /** Off: diagnostics show, the developer pages open, wallets run in their test environments. */
  production: boolean;
  /**
   * "local": the app takes the platform's time. While it contains "prod", the console does not say why
   * an event has not reached Firebase.
   */
  envName: string;
  isMobileApp: boolean;
  isKiosk: boolean;
  /** The site footer under the shell, on desktop web. */
  showGlobalFooter: boolean;
  /** The site footer at the end of the pages that carry one. */
  showComponentFooter: boolean;
  /** On the phone, outside links open in the in-app browser. */
  supportsInAppBrowser: boolean;
  requireOnBoarding: boolean;
  useCustomKioskKeyboard: boolean;
  /** Levels that reach the console; "all" stands for each. Errors alone when left out. */
  loggerLevels?: string | string[];
  /** On the phone, an app older than the version at `firebaseUpdateKey` must be updated. */
  requireForcedUpdate: boolean;
  firebaseUpdateKey: string;
  /** The kiosk prints receipts through its hardware hub. */
  supportsHIM: boolean;
  /** "hybrid-app": starts as on the phone, wherever it runs. */
  cuvelEnv: string;
}

interface PlatformServer {
  /**
   * Version 5 of the platform API: other paths, profiles and a bearer token. Without it, only users of
   * the ordering platform ("OLO") can sign in: calls to other providers name no user.
   */
  supportsAPIv5: boolean;
  /** Leaves the user segment out of the paths of saved products; not the same as `supportsAPIv5`. */
  supportsApiV5?: boolean;
  /** On the phone, requests travel through the native HTTP plug-in. */
  enableNativeHTTP: boolean;
  /** On the web, requests to the page's own host carry credentials. */
  sendXhrWithCredentials: boolean;
  enableApiCdn?: boolean;
  /** With `enableApiCdn`, web requests to the API go to the page's own origin. */
  switchApiHostToHostDomainForWeb: boolean;
  /** Prefix of the content types of content pages and cards. */
  cuvelCMSClient: string | null;
  /** The restaurant whose menu is loaded at start as the global one. */
  globalMenuId: number | null;
  /** External references of restaurants that never show. */
  hiddenLocationExtRefs: string[];
  /** Days after today for which a restaurant's hours are asked. */
  maxCalendarDayRequest: number;
  /** Menu categories whose metadata `display` has this value are dropped. */
  filterCategory: string | null;
  /** Profile fields that are sent even when empty. */
  apiV5NullableProfileFields?: string[];
  /** Further paths on which requests carry no bearer token. */
  idpInterceptorIgnoredRoutes?: string[];
  include86ItemsInMenuRequestOlo?: boolean;
  include86ModifiersInModifiersRequestOlo?: boolean;
  requestSubcategorizedMenu?: boolean;
  precheckValidateBasketValidity?: boolean;
  /** Answers with status 500 are reported to the server's log. */
  supportsApiLogger?: boolean;
  /** Where the pictures of restaurants lie that come without an address. */
  s3LocationImages: string;
}

interface Identity {
  ssoProvider: AuthProviderType;
  loyaltyProvider: LoyaltyProviderType;
  /** Name of the provider in social sign-in requests. */
  oauthProvider: string;
  cognito: boolean;
  cognitoRedirectUri?: string;
  punchh: boolean;
  punchhRedirectUri?: string;
  sessionm: boolean;
  sessionmRedirectUri: string | null;
  sessionmClientId: string | null;
  sessionmApiKey: string | null;
  sessionmUseOauth: boolean;
  /** SessionM users without an external id are synchronised to the CRM. */
  sessionmSfSync: boolean;
  thanxRedirectUri: string | null;
  azure: boolean;
  azureResponseType: string | null;
  azureClientId: string | null;
  azureRedirectUri: string | null;
  azureEndpoint: string | null;
  azureSignupEndpoint: string | null;
  azureLogoutEndpoint: string | null;
  azureLogoutRedirectUri: string | null;
  azureUserinfoEndpoint: string | null;
  /** Profiles carry a CRM profile with the e-mail and SMS opt-ins. */
  salesForceProfile: boolean;
  /** Nobody signs in: the account pages are closed. */
  guestOnly: boolean;
  requireCompleteProfile: boolean;
  supportsEditAccountInfo: boolean;
  autoDeleteDuplicateAddresses: boolean;
  /** The settings page offers to sign in with a second factor. */
  supportsCuvelMFA?: boolean;
  /** Errors of passwords list what is missing. */
  showMissingPasswordRequirement: boolean;
  /** Who signs in on the finder and has not seen the dashboard is led there. */
  loginRedirectToDashboard: boolean;
}

interface Ordering {
  /** Most items in a basket, all quantities added up. */
  basketLimit: number;
  /** A basket is cleared this long after its last change. */
  basketResetTimeoutHours: number;
  /** Most products that the bag takes from each cross-sell group. */
  crossSellMaxProducts: number;
  redirectToCartAfterAddItem: boolean;
  redirectToFirstCategory?: boolean;
  /** The category that counts as hidden. */
  utensilCategorySlug: string | null;
  validateMinimumDelivery: boolean;
  displayMinimumOrderConfirmation: boolean;
  displayDeliveryUnavailableModal: boolean;
  canCombineCouponsWithRewards?: boolean;
  /** After a change of rewards the basket is not validated. */
  disableValidationOnDiscounts?: boolean;
  /** A guest keeps one favourite restaurant. */
  singleFavoriteOnly: boolean;
  /** Orders placed longer ago are hidden; 90. */
  recentOrdersDays?: number;
  /** The menu page takes the handoff mode in its address. */
  canCheckForHandoffParam?: boolean;
  /** Describes menus to search engines, as a thing of this type ("Restaurant"). */
  menuSchema?: { type?: string; priceRange?: string; servesCuisine?: string };
  /** Several rewards at once; else a new one replaces the other. */
  canStackRewards?: boolean;
  /** Errors of promo codes open a window instead of standing below the field. */
  alertCouponError: boolean;
  /** Additional sides open in a window of their own. */
  displayAdditionalSidesModal: boolean;
  /** The calories of a dish follow its options. */
  dynamicCalories: boolean;
  submitSpecialInstructionsViaButton: boolean;
  /** What a dish's metadata says, and the sign for it. */
  nutritionalIconMapping: Record<string, string>;
  /** Icons of menu categories come from their metadata. */
  supportsDynamicIcons: boolean;
  /** An order that is shown is looked for among the favourites. */
  searchForAssociatedFavorite: boolean;
  /** An order of the list opens in a window, instead of unfolding. */
  showOrderDetailsInModal: boolean;
  /** Asks before an order is modified, also where there is no bag that it would replace. */
  alwaysNotifyOnModifyOrder?: boolean;
  /** The page of order modes offers to start an order instead of signing up. */
  disableDelivery: boolean;
}

interface HandoffAndTime {
  /** Pickup and curbside take at least `orderTimeOffsetMinutes`. */
  offsetOrderTime: boolean;
  orderTimeOffsetMinutes: number;
  /** Minutes without order times before closing, where orders end earlier than the day. */
  dosNotSupportOrders2CloseOffset: number;
  /** The same after opening. */
  dosNotSupportOrdersAtOpeningOffset: number;
  /** Off: a later order is for the next day on which the restaurant is open. */
  canSelectFutureDay: boolean;
  /** The restaurants' own drivers come from tomorrow on. */
  deliveryMustBeAdvance: boolean;
  /** An order starts at the menu, and asks at most how the guest gets the food. */
  timeSelectionAtCheckout: boolean;
  /** With `timeSelectionAtCheckout`, it asks nothing. */
  bypassHandoffModeSelection: boolean;
  /** An order starts with the choice of its time; one from the finder does so anyway. */
  alwaysRequireTimeSelection: boolean;
  /** Ready times show as a range of minutes: the estimate plus `orderWindow`. */
  showTimeReadyRange: boolean;
  orderWindow: { lower: number; upper: number };
  /** The same for an empty bag. */
  emptyBasketLeadTime: { lower: number; upper: number };
  /** With `showTimeReadyRange`, a placed order counts down. */
  countDownReadyTime: boolean;
  /** What guests read on arrival where the restaurant says nothing itself. */
  defaultPickupMessage: string;
  defaultCurbsideMessage: string;
  defaultDispatchMessage: string;
}

interface PlacesAndMaps {
  geocodeProvider: 'radar' | 'mapbox' | 'google';
  geocodeFallback: 'radar' | 'mapbox' | 'google' | null;
  /** Radar layers of a search for a town or postal code. */
  radarLimitRegionOnly: string;
  radarLimitToCountries: string;
  radarMapStyle: string;
  radarMapZoomMobile: string;
  radarMapZoomDesktop: string;
  /** Miles, as the text that travels. */
  locationSearchRadius: string;
  /** Most restaurants asked of a search nearby; 6. */
  locationSearchLimit?: number;
  /** Milliseconds without typing before a search starts. */
  locationSearchDebounce: number;
  /** Most restaurants tried in turn for a delivery. */
  limitDispatchAttemptStores: number;
  /** The pin of a restaurant, on the phone and elsewhere. */
  mapDropletImageMobile: string;
  mapDropletImageDesktop: string;
  /** The finder's map waits until the guest opens it. */
  canDisableMap: boolean;
  /** "Use my location" moves the map there, too. */
  enhancedMapFeatures?: boolean;
}

interface Payment {
  /** Card numbers are typed into the fields of the card-entry product. */
  requirePCI: boolean;
  activePciCheckoutProduct: PciCheckoutProduct;
  fallbackPciCheckoutProduct: PciCheckoutProduct;
  olopay: boolean;
  olopayEnv: string;
  /** Cards are submitted on the ordering paths instead of `/pci/submit`. */
  disablePciProxyEndpoints: boolean;
  googlePayEnv?: 'PRODUCTION' | 'TEST';
  /** Payment lines of these types are gift cards. */
  giftCardTypes: string[];
  excludeBillingSchemesById: number[];
  excludeBillingSchemesByName: string[];
  tipAmountDollars: number[];
  tipAmountPercents: number[];
  /** Dollar presets below `tipThreshold`, percentages from there on. */
  tipThresholdEnabled: boolean;
  tipThreshold: number;
  tipIndexDefault: number;
  tipResetOnThresholdChange: boolean;
  resetTipAfterCheckout?: boolean;
  supportsDynamicCMSTips?: boolean;
  /** The tip follows each change of the bag. */
  tipAuto: boolean;
  /** Amounts are typed as cents: "300" is $3.00. */
  autoFormatCurrencyInput: boolean;
  /** A saved card that is not marked as usual waits until it is chosen. */
  addCreditCardViaButton: boolean;
  /** Gift cards are added after a captcha; it needs `recaptchaKey`. */
  enableGiftCardRecaptcha: boolean;
  /** A frame that tells the bank about the device; the session's id is appended. */
  kountDeviceIdUrl: string | null;
  /** A prepaid way to pay, for orders that are wanted at once. */
  prepaidProvider?: { scripts: string[] };
}

type PciCheckoutProduct = 'OLO_CHECKOUT_JS' | 'PCI_PROXY';

/** Menu records carry a picture for each image group; these name the group to show. */
interface Images {
  productImageId: string;
  productMobileImageId: string;
  productCategoryImageId: string;
  productMobileCategoryImageId: string;
  categoryImageId: string;
  categoryMobileImageId: string;
  modifierImageId: string;
  modifierMobileImageId: string;
  emptyProductImage: string;
  emptyCategoryImage: string;
}

interface Texts {
  vendorName: string;
  seoKeywords: string;
  /** What the server says about a restaurant's availability, and what guests read instead. */
  availabilityMessages: Record<string, string>;
  deleteFavoriteTitle: string;
  deleteFavoriteDescription: string;
  continueDelete: string;
  discardDelete: string;
  addFavoriteTitle: string;
  addFavoriteDescription: string;
  continueAdding: string;
  discardAdding: string;
}

interface Analytics {
  /**
   * This and `enableFirebaseAnalytics` add to the brand's own reports, which reach Google by Firebase in
   * the phone app and by Tag Manager in browsers.
   */
  enableGTMTracking: boolean;
  /** Chooses the event builder: "4v2", else "3" or "4". */
  gaEventBuilder: string;
  /** The same for Tag Manager alone. */
  gtmGAVersion?: string;
  enableFirebaseAnalytics: boolean;
  /** Clears the data layer's `ecommerce` before each event that carries one. */
  supportsNullificationOfAnalyticsEcom: boolean;
  canTrackRWGToken?: boolean;
}

interface BotProtection {
  pxEnabled: boolean;
  notifyCloudflareOnRouteChange: boolean;
  enableCloudflareManagedChallengeInterceptor: boolean;
  enableCloudflareTurnstile: boolean;
}
