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

/** A payment without a response: its basket, and the user or the guest's email and phone. */
export interface UnansweredPayment {
  basketId: string;
  userId?: string;
  contact?: string[];
  /** The user logged out before the outcome was known. */
  hasLoggedOut?: boolean;
}

/** Data of the signed-in user, cleared when they sign out. */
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

/** Data from the server and the guest's choices. `savedSlices` lists what survives a restart. */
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
  /**
   * The id of a basket that still belongs to a user who logged out, because the platform refused some
   * dishes of its copy. Another user can't pay for it.
   */
  foreignBasketId?: string;
  /** Items that were dropped because the basket's new restaurant doesn't have them. */
  itemsnottransferred?: string[];
  /** Whether the stored basket and its restaurant were reloaded from the server. */
  refreshed?: boolean;
  /** Whether the platform accepted the basket, at the total that the guest saw. */
  basketWasValidated?: boolean;
  /** The last error in a store action. */
  errors?: unknown;

  /** Addresses entered while signed out, newest first. */
  addressesGuest?: UserDeliveryAddress[];

  homepageBanner?: CmsContent;

  /** Whether the app-wide alert should be open. */
  openAlert?: boolean;
  alertContent?: AlertContent;
  confirmAlert?: boolean;
  /** Names of alerts that were shown and shouldn't appear again. */
  shownModals?: string[];
  favoriteName?: string;
  /** The URL to return to after signing in or up. */
  redirect?: string;
  current?: unknown;
  logout?: boolean;

  /** A payment that may or may not have created an order. */
  unansweredPayment?: UnansweredPayment;
  /** Ids of orders that the guest reopened for changes, but the response never arrived. */
  unansweredChanges?: string[];
  /**
   * The bag is for an order that the guest reopened for changes. It's canceled until they pay, even
   * if they replace all of its food.
   */
  hasReopenedOrder?: boolean;
  lastSessionOrder?: LastSessionOrder;
  confirmationPageViewed?: boolean;
  /** The selected tip preset; undefined for a custom amount. */
  tipPreset?: TipPreset;
  defaultTip?: boolean;
  userTip?: boolean;
  defaultTipAppliedTo?: unknown;

  mobileAppSettings?: MobileAppSettings;
  declinedToOpenApp?: boolean;
  viewedChallengeTab?: boolean;
  kountSessionId?: string;
  curbsideArrivalOrders?: Pick<Order, 'oloid'>[];
  /** The encrypted email of "remember me". */
  riddleInTheDark?: string;
  /** Until when guests can't choose ASAP for `rejectedOrderVolume`. */
  orderVolumeErrorMoment?: Dayjs;
  /**
   * The restaurant and quantities of an order that was too large for a busy kitchen. With others,
   * the guest can try ASAP again.
   */
  rejectedOrderVolume?: string;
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

/** Clears every field of `AccountState`. */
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
