import type { Basket } from '../../basket/basket';
import type { CategoryProduct } from '../../menu/category-product';
import type { User } from '../../user/user';

/** The details of each tracking event. */
export interface TrackingDetails {
  LOGGED_IN: {
    /** "phone", or the provider of a single sign-on. */
    method: string;
    /** The page where the guest started to sign in: "checkout". */
    source?: string | null;
    /** The user without their tokens, because analytics providers receive this. */
    authData: Partial<User>;
  };
  JOIN_WAITLIST: TrackedParty & LocationMode;
  WAITLIST_CHECKED_IN: TrackedParty & LocationMode & { checkin_mode: string };
  WAITLIST_CHECKIN_ENABLED: TrackedParty;
  REMOVED_FROM_WAITLIST: TrackedParty & LocationMode;
  /** `store_location` is the restaurant's street address. */
  EDIT_WAITLIST: TrackedParty & { store_location?: string };
  REORDER: { products: TrackedLine[] };
  GROUP_ORDER_CREATE: { store_id: number };
  GROUP_ORDER_JOINED: { group_order_id: string };
  GROUP_ORDER_LEFT: { group_order_id: string };
  GROUP_ORDER_INVITE: { invite_action: 'share invites' | 'close sheet' };
  OPEN_MENU_FILTER_MODAL: { location: FilterPlace };
  SELECT_MENU_FILTER: { filter_type: string | null };
  APPLY_MENU_FILTER: { filter_type: string | null };
  CLEAR_MENU_FILTER: { filter_type?: string | null; location: FilterPlace };
  FAVORITED_LOCATION: { store_id: number };
  APPLICATION_OPEN: { from_background: boolean };
  /** Only the changed fields. */
  ACCOUNT_SETTINGS_UPDATE: {
    first_name?: string;
    last_name?: string;
    birthday?: string;
    favorite_restaurant?: number;
  };
  /** The birthday as "2000-07-04". The year is a placeholder, because we don't ask for it. */
  PROFILE_COMPLETE: { birthday?: string; favouriteLocationExtrefs?: string };
  SELECT_PROMOTION: {
    promotion_name?: string;
    creative_name?: string;
    creative_slot: 'Homepage Carousel' | 'Menu Carousel';
    /** The name of the category. */
    location_id?: string;
    activeProduct?: CategoryProduct;
  };
  REMOVE_DISCOUNT: {
    discount_event: 'promo_removed' | 'offer_removed';
    discount_name?: string;
    discount_amount?: number;
    discount_code?: string;
    discount_id?: string;
  };
  DISCOUNT_ERROR: {
    error_message: string;
    discount_code: string;
    discount_name: string;
    /** Only offers have an id. */
    discount_id?: string;
  };
  ORDER_UPDATE: { basket?: Basket };
  ADD_PAYMENT_INFO: { basket?: Basket; payment_type?: string };
}

interface TrackedParty {
  phone: string;
  email?: string | null;
  store_name?: string;
  /** The restaurant's number outside the ordering platform. */
  store_id?: string;
  party_size: number;
  party_id: string;
  special_requests?: string | null;
  engage_merchant_id?: string | null;
  user_type: 'loggedIn' | 'guest';
}

interface LocationMode {
  location_mode: 'Location enabled' | 'manual';
}

interface TrackedLine {
  olo_item_id?: number;
  item_name: string;
  category?: string;
  price: number | null;
  quantity: number;
  modifiers: { variant_id?: number; variant_name: string }[];
}

type FilterPlace = 'menu page' | 'category page';
