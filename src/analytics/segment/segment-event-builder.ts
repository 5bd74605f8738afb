/*
 * Maps the app's events to the names and properties used in Segment. Each entry receives the
 * details of an event, and some also the state, and returns a list of calls, so one event can give
 * several calls or none. Product and line records are built by shared helpers, which accept
 * missing products and lines. Values that are missing stay undefined, and the client's
 * `JSON.stringify()` leaves them out.
 */
import type { Basket } from '../../core/basket/basket';
import type { BasketChoice, BasketProduct } from '../../core/basket/basket-product';
import type { CategoryProduct } from '../../core/menu/category-product';
import type { SignalsService } from '../../core/signals/signals.service';
import type { ProductPair } from '../../core/state/event-state/event-payloads';
import type { EventBuilder } from '../event-builder';
import type { SegmentCall } from './segment-client';

/** Converts events to Segment calls. Some also update the traits of the user. */
export function segmentEventBuilder(signals: SignalsService): EventBuilder<SegmentCall[]> {
  // Without an applied offer both fields are undefined.
  const campaignOf = (basket: Basket | null | undefined) => {
    const offer = signals.appliedOffer(basket);
    return { campaign_xid: offer?.campaign_xid, campaign_name: offer?.offer_campaign_name };
  };
  return {
    productViewed: ({ categoryProduct }) => [track('View Item', productRecord(categoryProduct))],

    cartViewed: ({ products }) => [track('View Cart', { products: products.map(lineRecord) })],

    // Gives one call per line, so an empty list gives no calls. `modifiers` has to come after the
    // spread, because it replaces the list from `lineRecord()`, which uses `chainchoiceid`.
    addedToBasket: (lines) =>
      lines.map((line) =>
        track('Add to Cart', {
          ...lineRecord(line),
          modifiers: modifiersOf(line.basketProduct, 'choiceid'),
        }),
      ),

    // The amounts come from the basket in the state, since there is no order yet. The `||` makes a
    // discount of 0 fall through to the coupon discount, which `??` would not do.
    checkoutClicked: ({ products }, { appState: { basket } }) => [
      track('Begin Checkout', {
        total: basket?.total,
        revenue: basket?.subtotal,
        tax: basket?.salestax,
        discount: basket?.discount || basket?.coupondiscount,
        products: products.map(lineRecord),
      }),
    ],

    // Amounts come from the placed order, but the campaign comes from the basket saved with it,
    // not from the one in the state. Without a saved order the call is still made, with the
    // amounts undefined.
    checkout({ lastSessionOrder, products = [] }) {
      const order = lastSessionOrder?.orderResponse;
      return [
        track('Checkout Complete', {
          total: order?.total,
          revenue: order?.subtotal,
          tax: order?.salestax,
          discount: order?.discount,
          products: products.map(lineRecord),
          ...campaignOf(lastSessionOrder?.basket),
        }),
      ];
    },

    // For events other than `offer_applied` the spread value is `false`, which adds no properties.
    discountAdded: ({ discount_event, discount_amount }, { appState: { basket } }) => [
      track('Discount Added', {
        discount: discount_amount,
        ...(discount_event === 'offer_applied' && campaignOf(basket)),
      }),
    ],

    storeViewed: ({ location: { id, city, state, zip } }) => [
      track('Location Viewed', {
        store_id: id,
        store_city: city,
        store_state: state,
        store_zip: zip,
      }),
    ],

    // The details go out unchanged here and in the next entries, so a field added to these events
    // also reaches Segment.
    GROUP_ORDER_CREATE: (details) => [track('Group Order Created', details)],
    APPLY_MENU_FILTER: (details) => [track('Menu Filter Applied', details)],
    REORDER: (details) => [track('Reorder Clicked', details)],
    FAVORITED_LOCATION: (details) => [track('Favorited Location', details)],
    APPLICATION_OPEN: (details) => [track('Application Foregrounded', details)],

    // Picks the fields by name, so other details of the check-in are not sent.
    WAITLIST_CHECKED_IN: ({ phone, email, store_id, engage_merchant_id }) => [
      track('Auto Checkin Complete', { phone, email, store_id, engage_merchant_id }),
    ],
    WAITLIST_CHECKIN_ENABLED: ({ phone, email, store_id, engage_merchant_id }) => [
      track('Auto Checkin Enabled', { phone, email, store_id, engage_merchant_id }),
    ],

    // The `track` call describes the sign-in, and the `identify` call updates the traits of the
    // user. Personal fields go into the traits only, under Segment-style names such as
    // `first_name` for `firstname`.
    LOGGED_IN: ({ method, source, authData }) => [
      track('Log In', { method, source }),
      identify({
        first_name: authData.firstname,
        last_name: authData.lastname,
        email: authData.emailaddress,
        phone: authData.phone,
        favorite_restaurant: authData.favouriteLocationExtrefs,
        birthday: authData.birthday,
      }),
    ],
    ACCOUNT_SETTINGS_UPDATE: (details) => [
      track('Account Settings Updated', details),
      identify(details),
    ],
    // Both calls get the same two fields, with the favorite location renamed as in the traits of a
    // sign-in.
    PROFILE_COMPLETE({ birthday, favouriteLocationExtrefs }) {
      const profile = { birthday, favorite_restaurant: favouriteLocationExtrefs };
      return [track('Profile Complete', profile), identify(profile)];
    },
  };
}

function track(event: string, properties: object): SegmentCall {
  return { type: 'track', event, properties };
}

function identify(traits: object): SegmentCall {
  return { type: 'identify', traits };
}

function productRecord(product: CategoryProduct | null | undefined) {
  return {
    olo_item_id: product?.chainproductid,
    item_name: product?.name,
    category: product?.category?.name,
    price: product?.cost,
  };
}

/**
 * The price is that of the menu product, not of the line, so the cost of modifiers isn't in it.
 */
function lineRecord({ categoryProduct, basketProduct: line }: ProductPair) {
  return {
    ...productRecord(categoryProduct),
    quantity: line?.quantity,
    modifiers: modifiersOf(line, 'chainchoiceid'),
  };
}

/**
 * The type of `id` admits only keys of a choice that end in "choiceid". Without a line the result
 * is undefined, while a line without choices gives an empty list.
 */
function modifiersOf(
  line: BasketProduct | undefined,
  id: keyof BasketChoice & `${string}choiceid`,
) {
  return line?.choices.map((choice) => ({ variant_id: choice[id], variant_name: choice.name }));
}
