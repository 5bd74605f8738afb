/** Keys of the record that this app does not read; the record keeps them for its other readers. */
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
  googleOauthClientId: null,
  siwaWebClientId: null,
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

  orderWindow: { lower: 0, upper: 5 },
  emptyBasketLeadTime: { lower: 10, upper: 15 },
  showTimeReadyRange: false,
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

  geocodeThreshold: 0.9,
  locationSearchMinimumCharacters: 3,
  locationSearchPlaceholder: 'Enter Your Location',
  locationSearchPlaceholderRegion: 'Enter City, State or Zip',
  locationSearchPlaceholderDelivery: 'Enter Your Address',

  kount: false,
  kountDeviceIdUrl: null,
  enableGiftCardRecaptcha: false,
  addCreditCardViaButton: false,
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

  addFavoriteDescription: 'Choose a name for your favorite order',
  addFavoriteTitle: 'Favorite order for easy reordering',
  alertCouponError: false,
  alwaysRequireTimeSelection: true,
  autoFormatCurrencyInput: true,
  canDisableMap: true,
  continueAdding: 'Name Favorite',
  continueDelete: 'Remove Favorite',
  countDownReadyTime: false,
  cuvelEnv: 'WEB',
  defaultCurbsideMessage:
    'We’ve got a parking spot just for you. Find the “Curbside” sign, and we’ll bring your food out.',
  defaultDispatchMessage: 'Delicious food is heading your way.',
  defaultPickupMessage: 'Upon arrival, visit the to-go counter to pick up your order.',
  deleteFavoriteDescription:
    'Deleting this item will permanently remove it from your Favorites list. ',
  deleteFavoriteTitle: 'Are you sure?',
  disableAnalyticsAutoInit: true,
  disableDelivery: false,
  discardAdding: 'Cancel',
  discardDelete: 'Nevermind',
  displayAdditionalSidesModal: true,
  dynamicCalories: true,
  hideHandoffWhenItemNotSupported: true,
  loginRedirectToDashboard: false,
  mapDropletImageDesktop: '/assets/images/pin.png',
  mapDropletImageMobile: '/assets/images/pin.png',
  mapProvider: 'radar',
  nutritionalIconMapping: { vegan: 'V', vegetarian: 'VEG', 'gluten-free': 'GF' },
  recaptchaKey: null,
  s3LocationImages: '',
  searchForAssociatedFavorite: true,
  showMissingPasswordRequirement: false,
  showOrderDetailsInModal: false,
  siwaRedirectURI: null,
  stronglySuggestCurbside: false,
  submitSpecialInstructionsViaButton: false,
  supportsDynamicIcons: true,
  tipAuto: false,

  gaID: '',
  gaSendID: '',
};

/** More of them, which no build sets. */
interface UnsetSettings {
  alwaysNotifyOnModifyOrder?: boolean;
  canStackRewards?: boolean;
  enhancedMapFeatures?: boolean;
  logToApiEnabled?: boolean;
  modalMobileBreakpoint?: number;
  prepaidProvider?: { scripts: string[] };
  supportsCuvelMFA?: boolean;
}

export type UnusedSettings = typeof unusedSettings & UnsetSettings;
