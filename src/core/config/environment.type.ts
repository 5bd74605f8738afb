import { AuthProviderType } from '../user/auth-provider-type';
import { LoyaltyProviderType } from '../loyalty/loyalty-provider-type';
import { Deployment } from './deployment';
import { UnusedSettings } from './unused-settings';

/**
 * The configuration of a build. Missing optional keys mean "off", or the default that their comment
 * names.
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
  /** If false, diagnostics and developer pages are available, and wallets run in test mode. */
  production: boolean;
  /**
   * If "local", the app uses the platform's clock. If it contains "prod", the console doesn't
   * explain why an event didn't reach Firebase.
   */
  envName: string;
  isMobileApp: boolean;
  isKiosk: boolean;
  /** Shows the site footer below the app on desktop web. */
  showGlobalFooter: boolean;
  /** Shows the site footer at the end of the pages that have one. */
  showComponentFooter: boolean;
  /** Opens external links in the in-app browser on phones. */
  supportsInAppBrowser: boolean;
  requireOnBoarding: boolean;
  useCustomKioskKeyboard: boolean;
  /** Levels that are logged to the console; "all" for every level. Default: errors only. */
  loggerLevels?: string | string[];
  /** Requires an update if the phone app is older than the version at `firebaseUpdateKey`. */
  requireForcedUpdate: boolean;
  firebaseUpdateKey: string;
  /** Prints receipts through the kiosk's hardware hub. */
  supportsHIM: boolean;
  /** If "hybrid-app", the app always starts as it does on phones. */
  cuvelEnv: string;
}

interface PlatformServer {
  /**
   * Uses version 5 of the platform API, with other paths, other profiles and a bearer token.
   * Without it, only users of the ordering platform ("OLO") can sign in, because requests to other
   * providers don't include a user.
   */
  supportsAPIv5: boolean;
  /** Omits the user from the paths of saved products. Not the same as `supportsAPIv5`. */
  supportsApiV5?: boolean;
  /** Sends requests through the native HTTP plugin on phones. */
  enableNativeHTTP: boolean;
  /** Sends credentials with requests to the page's own host on the web. */
  sendXhrWithCredentials: boolean;
  enableApiCdn?: boolean;
  /** With `enableApiCdn`, sends API requests to the page's own origin on the web. */
  switchApiHostToHostDomainForWeb: boolean;
  /** Prefix for the content types of CMS pages and cards. */
  cuvelCMSClient: string | null;
  /** The restaurant whose menu is loaded at startup as the global menu. */
  globalMenuId: number | null;
  /** External references of restaurants that are never shown. */
  hiddenLocationExtRefs: string[];
  /** Number of days after today for which to load a restaurant's hours. */
  maxCalendarDayRequest: number;
  /** Removes menu categories whose metadata `display` has this value. */
  filterCategory: string | null;
  /** Profile fields that are sent even if empty. */
  apiV5NullableProfileFields?: string[];
  /** More paths that are requested without a bearer token. */
  idpInterceptorIgnoredRoutes?: string[];
  include86ItemsInMenuRequestOlo?: boolean;
  include86ModifiersInModifiersRequestOlo?: boolean;
  requestSubcategorizedMenu?: boolean;
  precheckValidateBasketValidity?: boolean;
  /** Reports responses with status 500 to the server's log. */
  supportsApiLogger?: boolean;
  /** Base URL for restaurant pictures that have no URL. */
  s3LocationImages: string;
}

interface Identity {
  ssoProvider: AuthProviderType;
  loyaltyProvider: LoyaltyProviderType;
  /** The provider's name in social sign-in requests. */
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
  /** Syncs SessionM users without an external id to the CRM. */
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
  /** Adds a CRM profile with the email and SMS opt-ins to profiles. */
  salesForceProfile: boolean;
  /** Disables signing in and the account pages. */
  guestOnly: boolean;
  requireCompleteProfile: boolean;
  supportsEditAccountInfo: boolean;
  autoDeleteDuplicateAddresses: boolean;
  /** Offers two-factor sign-in on the settings page. */
  supportsCuvelMFA?: boolean;
  /** Lists the missing requirements in password errors. */
  showMissingPasswordRequirement: boolean;
  /** After signing in on the finder, opens the dashboard if the user hasn't seen it. */
  loginRedirectToDashboard: boolean;
}

interface Ordering {
  /** The maximum number of items in a basket, counting quantities. */
  basketLimit: number;
  /** Clears a basket this long after its last change. */
  basketResetTimeoutHours: number;
  /** The maximum number of products that the bag shows per cross-sell group. */
  crossSellMaxProducts: number;
  redirectToCartAfterAddItem: boolean;
  redirectToFirstCategory?: boolean;
  /** The slug of the utensils category, which is hidden. */
  utensilCategorySlug: string | null;
  validateMinimumDelivery: boolean;
  displayMinimumOrderConfirmation: boolean;
  displayDeliveryUnavailableModal: boolean;
  canCombineCouponsWithRewards?: boolean;
  /** Skips validating the basket after rewards change. */
  disableValidationOnDiscounts?: boolean;
  /** Limits a guest to one favorite restaurant. */
  singleFavoriteOnly: boolean;
  /** Hides orders that are older than this. Default: 90. */
  recentOrdersDays?: number;
  /** Lets the URL of the menu page set the handoff mode. */
  canCheckForHandoffParam?: boolean;
  /** Adds structured data for search engines to menus. `type` is "Restaurant", for example. */
  menuSchema?: { type?: string; priceRange?: string; servesCuisine?: string };
  /** Allows several rewards at once. Otherwise, a new reward replaces the old one. */
  canStackRewards?: boolean;
  /** Shows promo code errors in a modal instead of below the field. */
  alertCouponError: boolean;
  /** Shows additional sides in a modal. */
  displayAdditionalSidesModal: boolean;
  /** Updates a product's calories when its options change. */
  dynamicCalories: boolean;
  submitSpecialInstructionsViaButton: boolean;
  /** Maps values in a product's metadata to the label shown. */
  nutritionalIconMapping: Record<string, string>;
  /** Takes the icons of menu categories from their metadata. */
  supportsDynamicIcons: boolean;
  /** Checks whether a displayed order is one of the favorites. */
  searchForAssociatedFavorite: boolean;
  /** Opens order details in a modal instead of expanding them in the list. */
  showOrderDetailsInModal: boolean;
  /** Always asks before modifying an order, even if no bag would be replaced. */
  alwaysNotifyOnModifyOrder?: boolean;
  /** The order mode page offers to start an order instead of signing up. */
  disableDelivery: boolean;
}

interface HandoffAndTime {
  /** Makes pickup and curbside take at least `orderTimeOffsetMinutes`. */
  offsetOrderTime: boolean;
  orderTimeOffsetMinutes: number;
  /** The last order time is this many minutes before closing. */
  dosNotSupportOrders2CloseOffset: number;
  /** Order times start this many minutes after the full hour in which the restaurant opens. */
  dosNotSupportOrdersAtOpeningOffset: number;
  /** If false, scheduled orders are only possible on the next open day. */
  canSelectFutureDay: boolean;
  /** Allows delivery by the restaurant's own drivers from tomorrow on, not today. */
  deliveryMustBeAdvance: boolean;
  /**
   * Moves the time selection to checkout, so starting an order asks at most for the handoff mode.
   */
  timeSelectionAtCheckout: boolean;
  /** With `timeSelectionAtCheckout`, doesn't ask for the handoff mode either. */
  bypassHandoffModeSelection: boolean;
  /** Always asks for the order time when an order starts. Orders from the finder always do. */
  alwaysRequireTimeSelection: boolean;
  /** Shows ready times as a range: the estimate plus `orderWindow`. */
  showTimeReadyRange: boolean;
  orderWindow: { lower: number; upper: number };
  /** Replaces `orderWindow` if the bag is empty. */
  emptyBasketLeadTime: { lower: number; upper: number };
  /** With `showTimeReadyRange`, shows a countdown for placed orders. */
  countDownReadyTime: boolean;
  /** Arrival instructions for restaurants without their own. */
  defaultPickupMessage: string;
  defaultCurbsideMessage: string;
  defaultDispatchMessage: string;
}

interface PlacesAndMaps {
  geocodeProvider: 'radar' | 'mapbox' | 'google';
  geocodeFallback: 'radar' | 'mapbox' | 'google' | null;
  /** Radar layers for searching a town or postal code. */
  radarLimitRegionOnly: string;
  radarLimitToCountries: string;
  radarMapStyle: string;
  radarMapZoomMobile: string;
  radarMapZoomDesktop: string;
  /** In miles, as the string that is sent. */
  locationSearchRadius: string;
  /** The maximum number of results for a search nearby. Default: 6. */
  locationSearchLimit?: number;
  /** How long to wait after typing before searching, in milliseconds. */
  locationSearchDebounce: number;
  /** The maximum number of restaurants to try for a delivery. */
  limitDispatchAttemptStores: number;
  /** The map pin of a restaurant. */
  mapDropletImageMobile: string;
  mapDropletImageDesktop: string;
  /** Loads the finder's map only when the guest opens it. */
  canDisableMap: boolean;
  /** Makes "Use my location" move the map, too. */
  enhancedMapFeatures?: boolean;
}

interface Payment {
  /** Uses the input fields of `activePciCheckoutProduct` for card numbers. */
  requirePCI: boolean;
  activePciCheckoutProduct: PciCheckoutProduct;
  fallbackPciCheckoutProduct: PciCheckoutProduct;
  olopay: boolean;
  olopayEnv: string;
  /** Submits cards to the ordering endpoints instead of `/pci/submit`. */
  disablePciProxyEndpoints: boolean;
  googlePayEnv?: 'PRODUCTION' | 'TEST';
  /** Payment methods of these types are gift cards. */
  giftCardTypes: string[];
  excludeBillingSchemesById: number[];
  excludeBillingSchemesByName: string[];
  tipAmountDollars: number[];
  tipAmountPercents: number[];
  /** Offers tips in dollars below `tipThreshold` and percentages from there on. */
  tipThresholdEnabled: boolean;
  tipThreshold: number;
  tipIndexDefault: number;
  tipResetOnThresholdChange: boolean;
  resetTipAfterCheckout?: boolean;
  supportsDynamicCMSTips?: boolean;
  /** Recalculates the tip when the bag changes. */
  tipAuto: boolean;
  /** Reads typed amounts as cents: "300" is $3.00. */
  autoFormatCurrencyInput: boolean;
  /** Doesn't preselect a saved card unless it's the default card. */
  addCreditCardViaButton: boolean;
  /** Requires a captcha to add gift cards. Needs `recaptchaKey`. */
  enableGiftCardRecaptcha: boolean;
  /** URL of the iframe that collects device data for fraud checks. The session id is appended. */
  kountDeviceIdUrl: string | null;
  /** A prepaid payment method for ASAP orders. */
  prepaidProvider?: { scripts: string[] };
}

type PciCheckoutProduct = 'OLO_CHECKOUT_JS' | 'PCI_PROXY';

/** Menu records have one picture per image group. These are the groups to show. */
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
  /** Replaces the server's availability messages (keys) with our texts. */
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
   * This and `enableFirebaseAnalytics` add to the brand's own reports. Those reach Google through
   * Firebase in the phone app and through Tag Manager in browsers.
   */
  enableGTMTracking: boolean;
  /** The event format: "4v2", "4" or "3". */
  gaEventBuilder: string;
  /** Overrides `gaEventBuilder` for Tag Manager. */
  gtmGAVersion?: string;
  enableFirebaseAnalytics: boolean;
  /** Clears `ecommerce` in the data layer before each event that sets it. */
  supportsNullificationOfAnalyticsEcom: boolean;
  canTrackRWGToken?: boolean;
}

interface BotProtection {
  pxEnabled: boolean;
  notifyCloudflareOnRouteChange: boolean;
  enableCloudflareManagedChallengeInterceptor: boolean;
  enableCloudflareTurnstile: boolean;
}
