/** Configuration keys that this app doesn't read, but other readers of the configuration do. */
export const unusedSettings = {
  devToolsEnabled: true,
  suggestMobileApp: false,
  hideAndroidButtons: false,
  useIonPopover: false,
  globalAlert: false,
  supportsInAppReviews: true,
  supportsBarcodeScanning: false,
  supportsContextMenu: true,
  supportsFirebase: true,
  liveUpdateAsap: false,

  supportsCuvelIDP: true,
  cuvelAdvancedSearch: null,
  validateBasket: true,

  cognitoUserPoolRegion: 'us-east-1',
  thanx: false,
  thanxResponseType: 'code',
  thanxClientId: null,
  thanxEndpoint: null,
  sessionmResponseType: null,
  sessionmScope: 'openid profile email',
  sessionmApi: null,
  sessionmStoreEligibilityKeys: ['public', 'user_affiliation'],
  sessionmOauthEndpoint: '',
  sessionmRewardStore: null,
  migrateUser: false,
  defaultEmailOptIn: true,
  rewardsInfo: '',
  flipRewardsCard: false,
  showRewardSuccessInModal: false,
  showRewardSuccessPopover: false,

  cateringThreshold: 200,
  canAutoRemoveProducts: false,
  canEditSpecialInstructions: true,
  canModifyRecentOrder: false,
  globalMenuAutoRedirect: true,
  featuredAlwaysRouteToFinder: false,
  showAvailability: false,
  showCategoryDescription: true,
  disableTipping: false,
  disableCoupons: false,
  disableGiftCards: false,
  canCancelTimeSelection: false,
  // Closing the car form always keeps curbside, because checkout asks again.
  stronglySuggestCurbside: false,
  // The bag has no button to switch to curbside.
  hideHandoffWhenItemNotSupported: true,

  geocodeThreshold: 0.9,
  locationSearchMinimumCharacters: 3,
  locationSearchPlaceholder: 'Enter Your Location',
  locationSearchPlaceholderRegion: 'Enter City, State or Zip',
  locationSearchPlaceholderDelivery: 'Enter Your Address',
  // The app always uses its own map.
  mapProvider: 'radar',

  kount: false,
  addGiftCardViaButton: true,
  autoSelectTip: true,
  displayTipOnBagComponent: true,

  emptyLTOItemImage: '/assets/images/default/blank_lto.png',
  emptyRewardImage: '/assets/images/default/blank_product.png',

  metaKeywords: 'client_name, diner, Restaurants, Restaurant',
  seoDescription: 'Order Online',
  availabilityMessage:
    'Online ordering is unavailable at this time. Please try again later or select a different location.',
  buttonLabel: 'Okay',
  cancelTitle: 'Cancel Order?',
  cancelDescription: 'Are you sure you want to cancel your order?',
  continueCancel: 'Nevermind',
  discardCancel: 'Cancel Order',
  modifyTitle: 'Modify Existing Order?',
  modifyDescription:
    'Modifying your order will clear your current basket. Are you sure you want to modify this order?',
  continueModify: 'Modify',
  discardModify: 'Nevermind, I changed my mind',
  addFavoriteSubTitle: 'Name Your Order',
  locationAvailabilityTitle: 'Error',
  locationAvailabilityDescription: 'Sorry, the menu is not available for this location now',
  locationAvailabilityButton: 'Okay',
  deliveryTimeDescription:
    ' Please choose another delivery time. Do you want continue without this product?',

  gaID: '',
  gaSendID: '',
  // The app starts the analytics listeners itself.
  disableAnalyticsAutoInit: true,
};

interface UnsetSettings {
  // The password of a client certificate, which the native HTTP plugin doesn't use.
  cfpd?: string;
  // No code logs to the API.
  logToApiEnabled?: boolean;
  // Modals have the same options on narrow screens.
  modalMobileBreakpoint?: number;
}

export type UnusedSettings = typeof unusedSettings & UnsetSettings;
