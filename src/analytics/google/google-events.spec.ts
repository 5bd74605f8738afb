/*
 * Checks the Google event builders by converting single events and comparing the resulting names,
 * parameters and items. A shared menu supplies the products, `aState()` the state, and `write()`
 * runs one event through a builder, by default the custom GA4 one. One test goes through the
 * provider with a transport that records names, because events are split there and not in the
 * builders.
 */
import type { AnalyticsEvent, AnalyticsEvents } from '../../core/analytics/analytics-event';
import { BasketProduct } from '../../core/basket/basket-product';
import type { CategoryProduct } from '../../core/menu/category-product';
import { Order } from '../../core/order/order';
import { SignalsService } from '../../core/signals/signals.service';
import type { RootState } from '../../core/state/root-state';
import { aBasket, aLine, aMenu } from '../../core/testing/records';
import { build, EventBuilder } from '../event-builder';
import { customGA4v2EventBuilder } from './custom-ga4v2-event-builder';
import { ga3EventBuilder } from './ga3-event-builder';
import { ga4EventBuilder } from './ga4-event-builder';
import { GoogleAnalyticsProvider } from './google-analytics.provider';
import type { GoogleEvent } from './google-event';

/**
 * Has a plain category, a hidden one whose product has no price, and two with the parent category
 * beverages. The drinks get ids 30 and 40 but chain ids 300 and 400, so a test can tell the two
 * kinds of id apart.
 */
const menu = aMenu({
  categories: [
    { id: 1, name: 'Eggs', products: [{ id: 11, chainproductid: 101, name: 'Omelet', cost: 3.5 }] },
    {
      id: 2,
      name: 'Extras',
      metadata: [{ key: 'display', value: 'hidden' }],
      products: [{ id: 21 }],
    },
    ...[3, 4].map((id) => ({
      id,
      name: `Drinks ${id}`,
      metadata: [{ key: 'parent_category', value: 'beverages' }],
      products: [{ id: id * 10, chainproductid: id * 100, name: `Drink ${id}`, cost: 2 }],
    })),
  ],
});
const omelet = menu.getProductById(11)!;
const fork = menu.getProductById(21)!;

/**
 * Without a menu product the line gets product id 5. `cost` is per piece, while the line holds the
 * total: 2 pieces at 1.1 give a `totalcost` of 2.2.
 */
function bought(categoryProduct: CategoryProduct | undefined, quantity: number, cost: number) {
  const line = { productId: categoryProduct?.id ?? 5, quantity, totalcost: cost * quantity };
  return { categoryProduct, basketProduct: aLine(line) } as never;
}

function aState(data: {
  basket?: Partial<RootState['appState']['basket']>;
  email?: string;
  groupOrder?: object;
}): RootState {
  const { basket = aBasket(), email, groupOrder } = data;
  return {
    appState: { basket, authentication: { userguid: 'guid', email } },
    localAppState: { groupOrder },
  } as never;
}

/**
 * The defaults are created anew for each call, so signals don't carry over between calls unless a
 * test passes its own builder. Passing `undefined` as the state also selects the default.
 */
function write<Name extends keyof AnalyticsEvents>(
  name: Name,
  details: Partial<AnalyticsEvents[Name]>,
  state = aState({}),
  builder: EventBuilder<GoogleEvent> = customGA4v2EventBuilder(new SignalsService()),
) {
  return build(builder, { name, details, state } as AnalyticsEvent);
}

describe('Google Analytics events', () => {
  it('adding lines reports the added quantity at the price of the menu or the line', () => {
    // The line went from 2 to 3 pieces, so 1 counts as added. Its own price would be 12 / 3 = 4,
    // but the menu price of 3.5 is expected.
    const raised = new BasketProduct({
      ...aLine({ quantity: 3, totalcost: 12 }),
      original_quantity: 2,
    });
    const lines = [
      { categoryProduct: omelet, basketProduct: raised, addMethod: 'cart' },
      bought(undefined, 2, 1.1),
      bought(fork, 1, 0),
    ] as never;
    // The value is 1 × 3.5 + 2 × 1.1 = 5.7. The fork from the hidden category adds no item.
    const { params, ecommerce } = write('addedToBasket', lines)!;
    expect(params).toMatchObject({ add_method: 'cart', order_mode: 'pickup', store_id: '7001' });
    expect(ecommerce).toMatchObject({
      value: 5.7,
      items: [
        { item_id: '101', item_category: 'Eggs', quantity: 1, price: 3.5, item_variant: 'Base' },
        { item_id: '5', quantity: 2, price: 1.1 },
      ],
    });
    expect(ecommerce?.items).toHaveLength(2);
    // With no item left to report, there is no event at all, rather than one with an empty list.
    expect(write('addedToBasket', [bought(fork, 1, 0)])).toBeNull();
  });

  it('a product added from the recommendations names that list once', () => {
    // Both calls below must share this service, because the first one uses up the product id that
    // is set on it.
    const signals = new SignalsService();
    const builder = customGA4v2EventBuilder(signals);
    signals.setProductIdAddedFromCart(omelet.id);
    const lists = [1, 2].map(() => {
      const event = write('addedToBasket', [bought(omelet, 1, 3.5)], undefined, builder);
      return event?.ecommerce?.items?.[0]?.['item_list_name'];
    });
    expect(lists).toEqual(['Cart Recommended Additions', undefined]);
  });

  // 3.5 / 35 is exactly 10%, while 4 / 35 is about 11.4% and counts as "Other".
  it.each([
    { tip: 3.5, option: '10%' },
    { tip: 4, option: 'Other' },
    { tip: 0, option: 'None' },
  ])('a tip of $tip on 35 dollars is reported as "$option"', ({ tip, option }) => {
    const state = aState({ basket: aBasket({ subtotal: 35, tip }) });
    expect(write('checkout', {}, state)?.params['tip_option']).toBe(option);
  });

  it.each([
    { who: 'without a group', expected: { basket_type: 'standard', user_role: 'standard' } },
    { who: 'host', email: 'a@b.c', expected: { basket_type: 'group order', user_role: 'host' } },
    { who: 'participant', email: 'd@e.f', expected: { user_role: 'participant' } },
  ])('events include the role in the group order: $who', ({ email, expected }) => {
    // The list of participants has just the host, so the first email belongs to the host and the
    // second to nobody on the list.
    const groupOrder = email
      ? { id: 'g', participants: [{ id: 'host', email: 'a@b.c' }] }
      : undefined;
    const event = write(
      'productViewed',
      { categoryProduct: omelet },
      aState({ email, groupOrder }),
    );
    expect(event?.params).toMatchObject(expected);
  });

  it('product lists get a prefix, and the beverages page reports all drinks', () => {
    const click = write('productClicked', { categoryProduct: omelet, list: 'Eggs', position: 0 });
    expect(click).toMatchObject({
      params: { item_list_name: 'Product List - Eggs' },
      ecommerce: { items: [{ item_list_name: 'Product List - Eggs', index: 1 }] },
    });
    const ownName = write('productClicked', { list: 'Menu Category Page' });
    expect(ownName?.params['item_list_name']).toBe('Menu Category Page');
    // An empty list must not fail, although it has no product to take a list name from.
    const empty = write('productImpressions', [] as never);
    expect(empty?.params['item_list_name']).toBeUndefined();

    // One impression of a drink from category 3 is enough to report the drinks of both categories,
    // numbered across them.
    const drink = { categoryProduct: menu.getProductById(30), list: 'Beverages', position: 0 };
    const shown = write('productImpressions', [drink] as never);
    expect(shown?.ecommerce?.items).toMatchObject([
      { item_id: '300', index: 1 },
      { item_id: '400', index: 2 },
    ]);
  });

  it('a failed sign-in is not reported', () => {
    expect(write('accountLogin', { type: 'phone', success: false })).toBeNull();
    expect(write('accountLogin', { type: 'phone', success: true })).toEqual({
      name: 'login',
      params: { method: 'phone', user_id: 'guid' },
    });
  });

  it('each opt-in and the products of a reorder get events of their own', async () => {
    const names: unknown[] = [];
    const transport = {
      initProvider: async () => true,
      logEvent: ({ name }: GoogleEvent) => names.push(name),
    };
    const provider = new GoogleAnalyticsProvider(transport, () =>
      customGA4v2EventBuilder(new SignalsService()),
    );
    // The provider has an empty builder until this finishes, so it comes before the reports.
    await provider.initProvider();
    const state = aState({});
    const profile = { loyaltyId: '1', emailOptIn: true, pushOptIn: true } as never;
    const details = { type: 'email', success: true, profile };
    provider.report({ name: 'accountCreated', state, details });
    provider.report({
      name: 'startOrder',
      state,
      details: { order: aBasket(), origin: 'reorder' } as never,
    });
    // The same order with another origin gets no `add_to_cart`, which shows that the one above
    // comes from the reorder.
    provider.report({
      name: 'startOrder',
      state,
      details: { order: aBasket(), origin: 'new' } as never,
    });
    expect(names).toEqual([
      'optin_loyalty',
      'optin_email',
      'optin_push',
      'sign_up',
      'order_start',
      'add_to_cart',
      'order_start',
    ]);
  });

  it('the older builders use their own formats', () => {
    const orderResponse = new Order({ oloid: '9', total: 20, discount: 0 });
    const purchase = {
      lastSessionOrder: { orderResponse },
      products: [bought(omelet, 2, 3.5)],
    } as never;
    // The value is the sum of the lines, 2 × 3.5 = 7, not the order total of 20. A discount of 0
    // becomes the text "no discount", and the missing tax becomes 0.
    expect(write('checkout', purchase, undefined, ga4EventBuilder)).toMatchObject({
      name: 'purchase',
      params: {
        discount_name: 'no discount',
        discount_amount: 'no discount',
        payment_type: 'Unspecified',
        value: 7,
        tax: 0,
      },
    });

    // In this format the revenue is the order total, and the product id is the number 101 where
    // the custom builder gives a text.
    const universal = ga3EventBuilder({ name: 'web app' });
    expect(write('checkout', purchase, undefined, universal)).toMatchObject({
      name: 'purchase',
      params: { platform: 'web app' },
      ecommerce: {
        purchase: {
          actionField: { id: '9', revenue: 20, tip: 0 },
          products: [{ id: 101, price: 3.5 }],
        },
      },
    });
    // The custom builder returns null for a failed sign-in, but this one reports it with a label.
    const failed = write('accountLogin', { type: 'email', success: false }, undefined, universal);
    expect(failed?.params['label']).toBe('fail');
  });
});
