import type { Basket } from '../../basket/basket';
import type { AlertContent } from '../../content/alert-content';
import type { CmsContent } from '../../content/cms-content';
import type { CognitoUser } from '../../loyalty/cognito-user';
import type { LoyaltyChallenge } from '../../loyalty/loyalty-challenge';
import type { LoyaltyReward, LoyaltyScheme } from '../../loyalty/loyalty-reward';
import type { PunchhUser } from '../../loyalty/punchh-user';
import type { PurchasableRewardView } from '../../loyalty/purchasable-reward-view';
import type { RewardView } from '../../loyalty/reward-view';
import type { SessionmUser } from '../../loyalty/sessionm-user';
import type { Menu } from '../../menu/menu';
import type { CategoryRedirect, ProductRedirect } from '../../menu/menu-redirects';
import type { OptionGroup } from '../../menu/option-group';
import type { UserDeliveryAddress } from '../../order/delivery-address';
import type { FavoriteOrder } from '../../order/favorite-order';
import type { LastSessionOrder } from '../../order/last-session-order';
import type { Order } from '../../order/order';
import type { SavedProduct } from '../../order/saved-product';
import type { BillingAccount } from '../../payment/billing-account';
import type { TipPreset } from '../../payment/tip-preset';
import type { Restaurant } from '../../restaurant/restaurant';
import type { Dayjs } from '../../time/dayjs';
import type { ContactDetails, UserContactDetails } from '../../user/contact-details';
import type { ContactOptions } from '../../user/contact-options';
import type { MobileAppSettings } from '../../user/mobile-app-settings';
import type { OAuthToken } from '../../user/oauth-token';
import type { PushTokens } from '../../user/push-tokens';
import type { User } from '../../user/user';

/** Who has paid for which basket: a user, or a guest with this e-mail and phone number. */
export interface UnansweredPayment {
  basketId: string;
  userId?: string;
  contact?: string[];
  /** Its user has logged out before anybody knew whether there is an order. */
  hasLoggedOut?: boolean;
}

/** What is a user's. It goes when they sign out. */
export interface AccountState {
  authentication?: User;
  authenticationOauth?: OAuthToken;
  authenticationOauthLoyalty?: OAuthToken;
  pendingAccountConfirmation?: unknown;
  sessionmUser?: SessionmUser;
  punchhUser?: PunchhUser;
  cognitoUser?: CognitoUser;
  contactOptions?: ContactOptions;
  contactDetails?: UserContactDetails | ContactDetails;
  addresses?: UserDeliveryAddress[];
  billingAccounts?: BillingAccount[];
  favoriteLocations?: Restaurant[];
  favoriteOrders?: FavoriteOrder[];
  savedProducts?: SavedProduct[];
  recent?: Order[];
  rewards?: LoyaltyReward[];
  loyaltyScheme?: LoyaltyScheme;
  loyaltyPoints?: { currentPoints: number };
  walletRewards?: RewardView[];
  purchasableRewards?: PurchasableRewardView[];
  /** Purchase ids of the rewards that the user has seen. */
  viewedRewards?: string[];
  loyaltyChallenges?: LoyaltyChallenge[];
  inboxMessages?: unknown[];
}

/** What the app has learned from the server and from the guest; a part of it survives a restart. */
export interface AppState extends AccountState {
  searchLocations?: Restaurant[];
  /** The restaurant chosen for ordering. */
  selectedLocation?: Restaurant;
  activeDrawerLocation?: Restaurant;
  /** Whether the location drawer is open. */
  isOpen?: boolean;
  googleMap?: unknown;
  /** The menu of the selected restaurant. */
  selectedMenu?: Menu;
  globalMenu?: Menu;
  /** The options of the product being viewed. */
  selectedProductModifiers?: OptionGroup[];
  categoryRedirect?: CategoryRedirect;
  productRedirect?: ProductRedirect;

  basket?: Basket;
  /** What the restaurant that a basket was moved to does not have. */
  itemsnottransferred?: string[];
  /** Whether the stored basket and its restaurant have been read again. */
  refreshed?: boolean;
  /** Whether it could be ordered as it is, for the total that the guest has seen. */
  basketWasValidated?: boolean;
  /** The last failure that the store actions recorded. */
  errors?: unknown;

  /** What guests have entered, newest first. */
  addressesGuest?: UserDeliveryAddress[];

  homepageBanner?: CmsContent;

  /** Whether the app-wide alert is asked for. */
  openAlert?: boolean;
  alertContent?: AlertContent;
  confirmAlert?: boolean;
  /** Names of alerts that are not shown again. */
  shownModals?: string[];
  favoriteName?: string;
  /** Where to return to after signing in or up. */
  redirect?: string;
  current?: unknown;
  logout?: boolean;

  /** A payment of which nobody knows yet whether it has made an order. */
  unansweredPayment?: UnansweredPayment;
  /** Money that no order has come of yet. */
  /** The ids of orders that were to be taken back into the bag, without an answer. */
  unansweredChanges?: string[];
  lastSessionOrder?: LastSessionOrder;
  confirmationPageViewed?: boolean;
  /** What the tip is, as chosen from the presets; nothing for another amount. */
  tipPreset?: TipPreset;
  defaultTip?: boolean;
  userTip?: boolean;
  defaultTipAppliedTo?: unknown;

  mobileAppSettings?: MobileAppSettings;
  declinedToOpenApp?: boolean;
  viewedChallengeTab?: boolean;
  kountSessionId?: string;
  curbsideArrivalOrders?: Pick<Order, 'oloid'>[];
  /** The remembered e-mail of a sign-in, encrypted. */
  riddleInTheDark?: string;
  /** When the server refused a time because of too many orders. */
  orderVolumeErrorMoment?: Dayjs;
  pushTokens?: PushTokens;
}

export const initialAppState: AppState = {
  basketWasValidated: false,
  loyaltyChallenges: [],
  confirmAlert: false,
  favoriteName: '',
  declinedToOpenApp: false,
  viewedChallengeTab: false,
  curbsideArrivalOrders: [],
};

/** What a user who has signed out leaves here. */
export const noAccount: Record<keyof AccountState, undefined> = {
  authentication: undefined,
  authenticationOauth: undefined,
  authenticationOauthLoyalty: undefined,
  pendingAccountConfirmation: undefined,
  sessionmUser: undefined,
  punchhUser: undefined,
  cognitoUser: undefined,
  contactOptions: undefined,
  contactDetails: undefined,
  addresses: undefined,
  billingAccounts: undefined,
  favoriteLocations: undefined,
  favoriteOrders: undefined,
  savedProducts: undefined,
  recent: undefined,
  rewards: undefined,
  loyaltyScheme: undefined,
  loyaltyPoints: undefined,
  walletRewards: undefined,
  purchasableRewards: undefined,
  viewedRewards: undefined,
  loyaltyChallenges: undefined,
  inboxMessages: undefined,
};
