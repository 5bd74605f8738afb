import { TestBed } from '@angular/core/testing';
import { BasketProduct } from '../../core/basket/basket-product';
import { TimeWanted } from '../../core/basket/time-wanted';
import { Environment } from '../../core/config/environment.type';
import { LoyaltyReward } from '../../core/loyalty/loyalty-reward';
import { DeliveryAddress } from '../../core/order/delivery-address';
import { FavoriteOrder } from '../../core/order/favorite-order';
import { Order } from '../../core/order/order';
import { PaymentData } from '../../core/payment/payment-data';
import { Restaurant } from '../../core/restaurant/restaurant';
import { aBasket, aLine } from '../../core/testing/records';
import { clock } from '../../core/time/clock';
import { User } from '../../core/user/user';
import { setUpFakeApi } from '../testing/set-up-api';
import { FakeServer, SentRequest } from '../testing/fake-server';
import { OloOrderingService } from './olo-ordering.service';

interface Expected extends Partial<Omit<SentRequest, 'call' | 'headers'>> {
  ask: (client: OloOrderingService) => Promise<unknown>;
  call: string;
  settings?: Partial<Environment>;
  /** A basket by default. */
  answer?: unknown;
}

const basket = aBasket({ id: 'bk-1' });
const user = new User({ userId: 'us-1', authtoken: 'at/1' });
const order = new Order({ id: 'or-1', deliverymode: 'curbside' });
const favorite = new FavoriteOrder({ id: 31 });
const wallet = new PaymentData({ billingmethod: 'digitalwallet' });
const address = new DeliveryAddress({ streetaddress: '12 Tailor St' });
const reward = (reference: string) =>
  new LoyaltyReward({ rewardid: 8, membershipid: 5, reference });

/** A response that is complete as a basket and as a menu. */
const aWholeOne = {
  id: 'bk-1',
  vendorid: 7001,
  deliverymode: 'pickup',
  subtotal: 0,
  total: 0,
  categories: [],
};

const keptBasket = {
  'ui-cache-ttl': '600',
  'ui-transformer': 'basket',
  'ui-cache-key': 'basket',
};
const newBasket = { ...keptBasket, 'ui-update-cache': '1' };
const newLines = { ...newBasket, 'ui-response-transformer': 'addToBasket' };
const orderChange = {
  'ui-cache-clear': 'order-or-1,recent,or-1-deliverystatus',
  'ui-transformer': 'order',
};
const held = {
  call: 'POST /olo/orders/byid/or-1/manualfire',
  caching: { ...orderChange, 'ui-response-transformer': 'manualFire' },
  answer: { success: true, order: { id: 'or-1' } },
};
const window = {
  cuvel: 'calendars',
  cuvel_calendars_from: '20260309',
  cuvel_calendars_to: '20260317',
};

const restaurants: Expected[] = [
  {
    ask: (client) => client.menu(7001),
    call: 'GET /olo/restaurants/7001/menu',
    query: { cuvel: 'add-restaurant-to-menu' },
    caching: { 'ui-cache-ttl': '300', 'ui-transformer': 'menu', 'ui-cache-key': '7001_menu' },
  },
  {
    ask: (client) => client.menu(basket.restaurant!),
    settings: { requestSubcategorizedMenu: true, include86ItemsInMenuRequestOlo: true },
    call: 'GET /olo/restaurants/7001/menu',
    query: { cuvel: 'add-restaurant-to-menu,nested-menu', includedisabled: 'true' },
    caching: { 'ui-cache-ttl': '300', 'ui-transformer': 'menu', 'ui-cache-key': '7001_menu' },
  },
  {
    ask: (client) => client.modifier(7001, 70011202, true),
    call: 'GET /olo/products/70011202/modifiers',
    query: { restaurant_id: '7001', includedisabled: 'true' },
    caching: { 'ui-cache-ttl': '300', 'ui-cache-key': '7001_menu' },
    answer: { optiongroups: [] },
  },
  {
    ask: (client) => client.disclaimers(7001),
    call: 'GET /olo/restaurants/7001/disclaimers',
    caching: { 'ui-cache-ttl': '600' },
  },
  {
    ask: (client) => client.schedule(7001),
    call: 'GET /olo/restaurants/7001/calendars',
    query: { from: '20260309', to: '20260320' },
    caching: { 'ui-cache-ttl': '600' },
    answer: { calendar: [] },
  },
];

const baskets: Expected[] = [
  {
    ask: (client) => client.createBasket(7001),
    call: 'POST /olo/baskets/create',
    caching: newBasket,
    body: { vendorid: 7001, authtoken: null },
  },
  {
    ask: (client) => client.createBasketFromOrder(order, null, true),
    call: 'POST /olo/baskets/createfromorder',
    caching: newBasket,
    body: { id: 'or-1', ignoreunavailableproducts: true },
  },
  {
    ask: (client) => client.createBasketFromOrder(favorite, user, false, true),
    settings: { supportsAPIv5: false },
    call: 'POST /baskets/createfromfave',
    query: { authtoken: 'at/1' },
    body: { faveid: 31, ignoreunavailableproducts: false },
  },
  {
    ask: (client) => client.getBasket(basket),
    call: 'GET /olo/baskets/bk-1',
    caching: keptBasket,
  },
  {
    ask: (client) => client.getBasket(basket, true),
    call: 'GET /olo/baskets/bk-1',
    caching: newBasket,
  },
  {
    ask: (client) => client.addToBasket(basket, [{ productid: 70011202, quantity: 1 }]),
    call: 'POST /olo/baskets/bk-1/products/batch',
    caching: newLines,
    body: { products: [{ productid: 70011202, quantity: 1 }] },
    answer: { basket: aWholeOne },
  },
  {
    ask: (client) => client.updateInBasket(basket, [new BasketProduct({ id: 4 })]),
    call: 'PUT /olo/baskets/bk-1/products/batch',
    caching: newLines,
    body: { products: [new BasketProduct({ id: 4 })] },
    answer: { basket: aWholeOne },
  },
  {
    ask: (client) => client.deleteFromBasket(basket, aLine({ id: 4 })),
    call: 'DELETE /olo/baskets/bk-1/products/4',
    caching: newBasket,
  },
  {
    ask: (client) => client.timeWanted(basket, new TimeWanted({ hour: 9, minute: 45 })),
    call: 'PUT /olo/baskets/bk-1/timewanted',
    caching: newBasket,
    body: new TimeWanted({ hour: 9, minute: 45 }),
  },
  {
    ask: (client) => client.timeWanted(basket, new TimeWanted({ hour: 9, ismanualfire: true })),
    call: 'PUT /olo/baskets/bk-1/timewanted',
    caching: newBasket,
    body: { ismanualfire: true },
  },
  {
    ask: (client) => client.asap(basket),
    call: 'DELETE /olo/baskets/bk-1/timewanted',
    caching: newBasket,
  },
  {
    ask: (client) => client.deliveryAddress(basket, address),
    call: 'PUT /olo/baskets/bk-1/deliveryaddress',
    caching: newBasket,
    body: address,
  },
  {
    ask: (client) => client.dispatchAddress(basket, address),
    call: 'PUT /olo/baskets/bk-1/dispatchaddress',
    caching: newBasket,
    body: address,
  },
  {
    ask: (client) => client.deliveryMode(basket, 'curbside'),
    call: 'PUT /olo/baskets/bk-1/deliverymode',
    caching: newBasket,
    body: { deliverymode: 'curbside' },
  },
  {
    ask: (client) => client.validate(basket),
    call: 'POST /olo/baskets/bk-1/validate',
    caching: newBasket,
    body: {},
  },
  {
    ask: (client) => client.validate(basket),
    settings: { precheckValidateBasketValidity: true },
    call: 'POST /olo/baskets/bk-1/validate',
    query: { cuvel: 'timemode-support', cuvel_timemode: 'asap', cuvel_deliverymode: 'pickup' },
    caching: newBasket,
    body: {},
  },
  {
    ask: (client) => client.updateCustomField({ id: 1, value: 'Kestrel' }, 'bk-1'),
    call: 'PUT /olo/baskets/bk-1/customfields',
    caching: newBasket,
    body: { id: 1, value: 'Kestrel' },
  },
  {
    ask: (client) => client.deleteCustomField({ id: 1 }, 'bk-1'),
    call: 'DELETE /olo/baskets/bk-1/customfields/1',
    caching: newBasket,
  },
  {
    ask: (client) => client.applyTip(basket, 2.93),
    call: 'PUT /olo/baskets/bk-1/tip',
    caching: newBasket,
    body: { amount: 2.93 },
  },
  {
    ask: (client) => client.applyCoupon(basket, 'BRUNCH5'),
    call: 'PUT /olo/baskets/bk-1/coupon',
    caching: newBasket,
    body: { couponcode: 'BRUNCH5' },
  },
  {
    ask: (client) => client.removeCoupon(basket, 3),
    call: 'DELETE /olo/baskets/bk-1/coupon',
    caching: newBasket,
    body: { id: 3 },
  },
  {
    ask: (client) => client.transfer(basket, 7002),
    call: 'POST /olo/baskets/bk-1/transfer',
    caching: { ...newBasket, 'ui-response-transformer': 'transferBasket' },
    body: { vendorid: 7002 },
    answer: { basket: aWholeOne, itemsnottransferred: [] },
  },
  {
    ask: (client) => client.submitBasketReferralCode(basket, 'abc'),
    call: 'PUT /olo/baskets/bk-1/referrals',
    caching: { 'ui-cache-ttl': '600' },
    body: { referrals: [{ source: 'rwg_token', token: 'abc' }] },
  },
];

const payment: Expected[] = [
  {
    ask: (client) => client.getBillingSchemes(basket, true),
    call: 'GET /olo/baskets/bk-1/billingschemes',
    caching: {
      'ui-cache-ttl': '300',
      'ui-cache-key': 'billing-schemes-bk-1',
      'ui-update-cache': '1',
    },
    answer: { billingschemes: [] },
  },
  {
    ask: (client) => client.giftCardBalance(basket, '6006', '123', 12, user, 'challenge'),
    settings: { supportsAPIv5: false },
    call: 'POST /baskets/bk-1/billingschemes/12/retrievebalance',
    query: { authtoken: 'at/1', challenge_response: 'challenge' },
    body: { cardnumber: '6006', pin: '123' },
    answer: { success: true, balance: 25 },
  },
  {
    ask: (client) => client.giftCardBalance(basket, '6006', '123', { id: 12 }, 'at/1'),
    settings: { supportsAPIv5: false },
    call: 'POST /baskets/bk-1/billingschemes/12/retrievebalance',
    body: { cardnumber: '6006', pin: '123' },
    answer: { success: false },
  },
  {
    ask: (client) => client.binValidation('6006', 12),
    call: 'POST /olo/billingschemes/12/binvalidation',
    body: { cardnumber: '6006' },
  },
  {
    ask: (client) => client.getOloCheckoutPaymentToken(basket),
    call: 'POST /olo/baskets/bk-1/checkout',
    body: { authtoken: null },
  },
  {
    ask: (client) => client.getTokenizedTransaction('t-1'),
    call: 'GET /pci/tokens/t-1',
    answer: [],
  },
  ...[
    { settings: {}, call: 'POST /pci/submit/bk-1' },
    { settings: { olopay: true }, call: 'POST /olo/baskets/bk-1/submit' },
    { settings: { supportsAPIv5: false }, call: 'POST /baskets/bk-1/submit' },
    // Without the card proxy, the request layer sends the payment to the ordering API.
    { settings: { disablePciProxyEndpoints: true }, call: 'POST /olo/baskets/bk-1/submit' },
  ].map(({ settings, call }) => ({
    ask: (client: OloOrderingService) => client.submitBasket(basket, wallet),
    settings: { disablePciProxyEndpoints: false, ...settings },
    call,
    caching: { 'ui-cache-clear': '1' },
    body: wallet,
  })),
  {
    ask: (client) => client.makeBasketPayment(basket, wallet),
    call: 'POST /olo/baskets/bk-1/submit',
    caching: { 'ui-cache-clear': '1' },
    body: wallet,
  },
  {
    ask: (client) => client.multiplePayments(basket, wallet),
    call: 'POST /olo/baskets/bk-1/submit/multiplepayments',
    caching: { 'ui-cache-clear': '1' },
    body: wallet,
  },
  {
    ask: (client) => client.multiplePayments(basket, wallet),
    settings: { disablePciProxyEndpoints: false },
    call: 'POST /pci/submit/bk-1',
    caching: { 'ui-cache-clear': '1' },
    body: wallet,
  },
  {
    ask: (client) => client.getApplePaySession({ validationUrl: 'https://pay.test/start' }),
    call: 'POST /olo/apple-pay/create-session',
    query: { clientid: 'mornvale' },
    body: { validationUrl: 'https://pay.test/start' },
  },
];

const orders: Expected[] = [
  {
    ask: (client) => client.order('or-1', user),
    call: 'GET /olo/orders/or-1',
    caching: { 'ui-cache-ttl': '300', 'ui-transformer': 'order', 'ui-cache-key': 'order-or-1' },
  },
  {
    ask: (client) => client.order(order, 'at/1'),
    settings: { supportsAPIv5: false },
    call: 'GET /orders/or-1',
    query: { authToken: 'at/1' },
    caching: { 'ui-cache-ttl': '300', 'ui-transformer': 'order', 'ui-cache-key': 'order-or-1' },
  },
  {
    ask: (client) => client.deliveryStatus(order),
    call: 'GET /olo/orders/or-1/deliverystatus',
    caching: { 'ui-cache-ttl': '60', 'ui-cache-key': 'or-1-deliverystatus' },
    answer: { deliveries: [] },
  },
  {
    ask: (client) => client.modifyOrder(order),
    call: 'POST /olo/orders/or-1/edit',
    caching: { ...keptBasket, 'ui-cache-clear': '1' },
  },
  {
    ask: (client) => client.cancelOrder(order),
    call: 'POST /olo/orders/or-1/cancel',
    caching: { 'ui-cache-clear': '1' },
    body: {},
  },
  {
    ask: (client) => client.submitUserArrived(order),
    call: 'POST /olo/orders/or-1/arrival',
    caching: orderChange,
    body: { arrival: 'arrived' },
  },
  {
    ask: (client) => client.submitManulFire('or-1', 'pickup', [{ id: 1, value: 'Kestrel' }]),
    ...held,
    body: {},
  },
  {
    ask: (client) => client.submitManulFire(order),
    ...held,
    body: {},
  },
  {
    ask: (client) => client.submitManulFire(order, null, [{ id: 1, value: 'Kestrel' }]),
    ...held,
    body: { handoffmode: 'curbside', customfieldvalues: [{ id: 1, value: 'Kestrel' }] },
  },
  {
    ask: (client) => {
      const restaurant = new Restaurant({ allowhandoffchoiceatmanualfire: true });
      return client.submitManulFire(new Order({ id: 'or-1', restaurant }), 'pickup');
    },
    ...held,
    body: { handoffmode: 'pickup', customfieldvalues: [] },
  },
  {
    ask: (client) => client.createUserFromOrder(order, 'secret'),
    call: 'POST /olo/orders/or-1/createuser',
    body: { password: 'secret', optin: false },
  },
];

const savedThings: Expected[] = [
  {
    ask: (client) => client.recent(user, true),
    call: 'GET /olo/users/at%2F1/recentorders',
    caching: {
      'ui-cache-ttl': '300',
      'ui-transformer': 'recent',
      'ui-cache-key': 'recent',
      'ui-update-cache': '1',
    },
    answer: { orders: [] },
  },
  {
    ask: (client) => client.recent('at/1'),
    settings: { supportsAPIv5: false },
    call: 'GET /users/at%2F1/recentorders',
    query: { authToken: 'at/1' },
    caching: { 'ui-cache-ttl': '300', 'ui-transformer': 'recent', 'ui-cache-key': 'recent' },
    answer: { orders: [] },
  },
  {
    ask: (client) => client.billingAccounts(user),
    call: 'GET /olo/users/at%2F1/billingaccounts',
    caching: { 'ui-cache-ttl': '300', 'ui-cache-key': 'billing-accounts' },
    answer: { billingaccounts: [] },
  },
  {
    ask: (client) => client.deleteBillingAccount(user, 'acc-1'),
    call: 'DELETE /olo/users/at%2F1/billingaccounts/acc-1',
    caching: {
      'ui-cache-ttl': '300',
      'ui-cache-key': 'billing-accounts',
      'ui-update-cache': '1',
    },
  },
  {
    ask: (client) => client.deliveryAddresses(user),
    call: 'GET /olo/users/at%2F1/userdeliveryaddresses',
    caching: { 'ui-cache-ttl': '300', 'ui-cache-key': 'saved-delivery-addresses' },
    answer: { deliveryaddresses: [] },
  },
  {
    ask: (client) => client.deleteDeliveryAddress(user, { id: 3 }),
    call: 'DELETE /olo/users/at%2F1/userdeliveryaddresses/3',
    caching: {
      'ui-cache-ttl': '300',
      'ui-cache-key': 'saved-delivery-addresses',
      'ui-update-cache': '1',
    },
  },
  {
    ask: (client) => client.favoriteLocations(user),
    call: 'GET /olo/users/at%2F1/favelocations',
    query: window,
    caching: { 'ui-cache-ttl': '600', 'ui-transformer': 'restaurants', 'ui-cache-key': 'fav-locs' },
    answer: { favelocations: [] },
  },
  {
    ask: (client) => client.addFavoriteLocation(user, 7001),
    call: 'POST /olo/users/at%2F1/favelocations/7001',
    caching: { 'ui-cache-ttl': '600', 'ui-cache-key': 'fav-locs', 'ui-update-cache': '1' },
  },
  {
    ask: (client) => client.deleteFavoriteLocation(user, { id: 7001 }),
    call: 'DELETE /olo/users/at%2F1/favelocations/7001',
    caching: { 'ui-cache-ttl': '600', 'ui-cache-key': 'fav-locs', 'ui-update-cache': '1' },
  },
  {
    ask: (client) => client.favoriteOrders(user),
    call: 'GET /olo/users/at%2F1/faves',
    caching: { 'ui-cache-ttl': '600', 'ui-transformer': 'favorite', 'ui-cache-key': 'favorite' },
    answer: { faves: [] },
  },
  {
    ask: (client) => client.addFavoriteOrder(user, 'bk-1', 'Sunday usual'),
    call: 'POST /olo/users/at%2F1/faves',
    caching: { 'ui-cache-ttl': '600', 'ui-cache-key': 'favorite', 'ui-update-cache': '1' },
    body: { basketid: 'bk-1', description: 'Sunday usual' },
    answer: { faves: [] },
  },
  {
    ask: (client) => client.deleteFavoriteOrder(user, favorite),
    call: 'DELETE /olo/users/at%2F1/faves/31',
    caching: { 'ui-cache-ttl': '600', 'ui-cache-key': 'favorite', 'ui-update-cache': '1' },
  },
  {
    ask: (client) => client.getSavedProducts(user),
    call: 'GET /olo/users/at%2F1/savedproducts',
    caching: { 'ui-cache-ttl': '600', 'ui-cache-key': 'savedproducts' },
    answer: { savedproducts: [] },
  },
  {
    ask: (client) => client.addSavedProduct(user, { name: 'My oats' }),
    call: 'POST /olo/users/at%2F1/savedproducts',
    caching: { 'ui-cache-clear': 'savedproducts' },
    body: { name: 'My oats' },
  },
  {
    ask: (client) => client.deleteSavedProduct(user, { id: 5 }),
    settings: { supportsApiV5: true },
    call: 'DELETE /olo/users/savedproducts/5',
    caching: { 'ui-cache-clear': 'savedproducts' },
  },
];

const loyalty: Expected[] = [
  {
    ask: (client) => client.qualifyingRewards(user, 7001),
    call: 'GET /olo/users/at%2F1/qualifyingrewards',
    query: { vendorid: '7001' },
    caching: { 'ui-cache-ttl': '600', 'ui-cache-key': 'qualifyingrewards' },
    answer: { rewards: [] },
  },
  {
    ask: (client) => client.basketQualifyingRewards(user, basket),
    settings: { supportsAPIv5: false },
    call: 'GET /baskets/bk-1/loyaltyrewards/qualifying',
    query: { membershipid: 'us-1', authtoken: 'at/1' },
    caching: { 'ui-cache-ttl': '600' },
    answer: { rewards: [] },
  },
  {
    ask: (client) => client.loyaltySchemes(user, basket),
    call: 'GET /olo/baskets/bk-1/loyaltyschemes',
    caching: { 'ui-cache-ttl': '600' },
    answer: { schemes: [] },
  },
  {
    ask: (client) => client.addUserMembershipToLoyaltyScheme(user, basket, { id: 1 }),
    call: 'POST /olo/baskets/bk-1/loyaltyschemes',
    body: { schemeid: 1, membershipnumber: 'us-1', checkbalance: true, checkrewards: true },
  },
  {
    ask: (client) =>
      client.applyRewards(basket, [
        { reward: reward('A'), quantity: 2 },
        { reward: reward('B'), quantity: 1 },
      ]),
    call: 'PUT /olo/baskets/bk-1/loyaltyrewards/byref',
    caching: newBasket,
    body: { membershipid: 5, references: ['A', 'A', 'B'] },
  },
  {
    ask: (client) => client.removeReward(basket, reward('A')),
    call: 'DELETE /olo/baskets/bk-1/loyaltyrewards/8',
    caching: newBasket,
  },
];

const others: Expected[] = [
  {
    ask: (client) => client.migration('dana@example.com'),
    call: 'GET /olo/migration',
    query: { email: 'dana@example.com' },
  },
  {
    ask: (client) => client.sendEmail({ outcome: 'bad' }),
    call: 'POST /olo/reviews/notify',
    query: { clientid: 'mornvale' },
    body: { outcome: 'bad' },
  },
  { ask: (client) => client.getWorldpayIds(), call: 'GET /transactionId' },
];

describe('the ordering client', () => {
  beforeEach(() => clock.set(Date.parse('2026-03-10T14:00:00Z')));
  afterEach(() => clock.reset());

  function play(settings?: Partial<Environment>): {
    server: FakeServer;
    client: OloOrderingService;
  } {
    const server = setUpFakeApi(settings);
    return { server, client: TestBed.inject(OloOrderingService) };
  }

  it.each([
    ...restaurants,
    ...baskets,
    ...payment,
    ...orders,
    ...savedThings,
    ...loyalty,
    ...others,
  ])('sends $call', async ({ ask, call, settings, answer, ...sent }) => {
    const { server, client } = play(settings);
    server.answer(call, answer ?? aWholeOne);
    // The client also loads the basket's restaurant and menu.
    server.answer('GET /stores/by-id-ref-or-slug/7001', { id: 7001 });
    server.answer('GET /olo/restaurants/7001/menu', { id: 7001, categories: [] });

    await ask(client);

    const { query, caching, body } = server.requests[0]!;
    const nothing = { query: {}, caching: {}, body: null };
    expect({ call: server.requests[0]!.call, query, caching, body }).toEqual({
      ...nothing,
      call,
      ...sent,
    });
  });

  it('fails early for invalid calls, and sends nothing without a user', async () => {
    const { server, client } = play();

    const repeated = client.createBasketFromOrder(favorite, null, true);
    await expect(repeated).rejects.toThrow('Authentication is required');
    await expect(client.transfer(basket, null)).rejects.toThrow("new location isn't set");
    await expect(client.recent(null)).resolves.toEqual([]);
    expect(server.requests).toEqual([]);
  });

  it("returns the ingredients that don't depend on options", async () => {
    const { server, client } = play();
    const egg = { allergen_egg: true };
    server.answer('GET /olo/products/1/modifiers', { cuvel: { other_ingredients: [egg] } });
    server.answer('GET /olo/products/2/modifiers', { optiongroups: [] });

    await expect(client.getOtherIngredients(7001, { id: 1 })).resolves.toEqual({
      productId: '1',
      na_info: [egg],
    });
    await expect(client.getOtherIngredients(7001, { id: 2 })).rejects.toThrow();
  });

  it.each([null, {}, { success: true }, { success: true, balance: null }, { balance: 25 }])(
    'fails if the response about a gift card is %j',
    async (answer) => {
      const { server, client } = play();
      server.answer('POST /olo/baskets/bk-1/billingschemes/12/retrievebalance', answer);

      await expect(client.giftCardBalance(basket, '6006', '123', 12)).rejects.toThrow();
    },
  );

  it('returns separate records to callers that share a response', async () => {
    const { server, client } = play();
    const call = 'GET /olo/products/1/modifiers';
    server.answer(call, { optiongroups: [{ id: 5, description: 'Side: sweet: or not' }] });

    const [[first], [second]] = [await client.modifier(7001, 1), await client.modifier(7001, 1)];
    expect(server.count(call)).toBe(1);
    expect(second).toEqual(first);
    expect(second).not.toBe(first);
  });
});
