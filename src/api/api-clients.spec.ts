/*
 * Runs the API clients against a local platform that keeps state between calls, so whole flows can
 * be tested: a guest's order, the account of a signed-in user, and hours, places and content. The
 * platform starts once and is reset before each test. Many checks ask for instances of the model
 * classes, since callers rely on their methods and plain response data would lack them. Within a
 * flow, each step works with the result of the one before.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { CmsImage } from '../core/content/cms-image';
import { SeasonalMenu } from '../core/content/seasonal-menu';
import { GeocodeResponse } from '../core/geocode/geocode-response';
import { LoyaltyReward } from '../core/loyalty/loyalty-reward';
import { OptionGroup } from '../core/menu/option-group';
import { UserDeliveryAddress } from '../core/order/delivery-address';
import { FavoriteOrder } from '../core/order/favorite-order';
import { DeliveryStatus, Order } from '../core/order/order';
import { BillingAccount } from '../core/payment/billing-account';
import { BillingScheme } from '../core/payment/billing-scheme';
import { PaymentData } from '../core/payment/payment-data';
import { Restaurant } from '../core/restaurant/restaurant';
import { StoreHandle } from '../core/state/root-state';
import { clock } from '../core/time/clock';
import { User } from '../core/user/user';
import { CmsService } from './content/cms.service';
import { CuvelLocationService } from './locations/cuvel-location.service';
import { OloOrderingService } from './ordering/olo-ordering.service';
import { LocalPlatform, signInDana, startLocalPlatform } from './testing/local-platform';
import { setUpApi } from './testing/set-up-api';

/**
 * This is 09:00 at the offset -05:00, which the test of the opening hours expects for the
 * restaurant.
 */
const breakfast = Date.parse('2026-03-10T14:00:00Z');

describe('through the API clients', () => {
  let platform: LocalPlatform;
  let orderingService: OloOrderingService;
  let locationService: CuvelLocationService;

  beforeAll(async () => (platform = await startLocalPlatform()));
  afterAll(() => platform.close());

  beforeEach(() => {
    // The platform and the app's clock get the same time, so both sides agree on what is past,
    // open or expired.
    platform.reset(breakfast);
    clock.set(breakfast);
    const { origin } = new URL(platform.apiBaseUrl);
    // Has to come before the services are injected, because ApiClient reads apiBaseUrl while it is
    // constructed. Only the origin is reused for the geocoder, so its address doesn't lie below
    // the API path.
    setUpApi({ apiBaseUrl: platform.apiBaseUrl, radarBaseUrl: `${origin}/outside/radar` });
    orderingService = TestBed.inject(OloOrderingService);
    locationService = TestBed.inject(CuvelLocationService);
  });
  afterEach(() => clock.reset());

  it('a guest can order from a restaurant nearby', async () => {
    // A null result becomes an empty list, so the test fails at the expectation below and not
    // while destructuring.
    const [nearest] = (await locationService.addressSearch('12 Tailor St')) ?? [];
    expect(nearest).toBeInstanceOf(Restaurant);
    // The search result only supplies the slug here; the menu is taken from the restaurant that is
    // loaded with it.
    const restaurant = (await locationService.location(nearest!.slug))!;
    const twoEggs = restaurant.menu!.getProductById(70011201)!;

    const groups = await orderingService.modifier(restaurant, twoEggs);
    expect(groups[0]).toBeInstanceOf(OptionGroup);
    // Picks the first option of each mandatory group, the least that a valid order of this dish
    // needs. Optional groups are left out.
    const choices = groups
      .filter(({ mandatory }) => mandatory)
      .map(({ options }) => ({ choiceid: options[0]!.id, quantity: 1 }));

    // Each basket call returns the basket to use from then on, so every step below takes the
    // result of the previous one.
    const empty = await orderingService.createBasket(restaurant);
    const line = { productid: twoEggs.id, quantity: 2, choices };
    // The second line names a product that can't be added. The valid line must still get into the
    // basket, and the other must show up as one error instead of failing the call.
    const filled = await orderingService.addToBasket(empty, [line, { productid: 1, quantity: 1 }]);
    expect(filled.products[0]).toMatchObject({ quantity: 2, categoryProduct: twoEggs });
    expect(filled.errors).toHaveLength(1);

    const tipped = await orderingService.applyTip(filled, 3);
    const basket = await orderingService.validate(tipped);
    const schemes = await orderingService.getBillingSchemes(basket);
    expect(schemes[0]).toBeInstanceOf(BillingScheme);

    // The amount is the total of the validated basket, and tipportion repeats the tip of 3 that
    // was applied above.
    const order = await orderingService.multiplePayments(
      basket,
      new PaymentData({
        firstname: 'Eva',
        lastname: 'Lee',
        emailaddress: 'eva@example.com',
        contactnumber: '(217) 555-0166',
        billingaccounts: [{ billingmethod: 'cash', amount: basket.total, tipportion: 3 }],
      }),
    );
    expect(order).toBeInstanceOf(Order);
    // Reads the order back from the platform, to check that it was stored with the same id, total
    // and restaurant.
    await expect(orderingService.order(order)).resolves.toMatchObject({
      id: order.id,
      total: basket.total,
      restaurant: { id: restaurant.id },
    });
  });

  describe('Dana', () => {
    let user: User;

    beforeEach(async () => {
      await signInDana();
      user = TestBed.inject(StoreHandle).getValue().appState.authentication!;
    });

    // The table is built before any beforeEach has run, when the user and the services are still
    // undefined. The reads are therefore functions that look them up only when a test calls them.
    it.each([
      { what: 'orders', type: Order, read: () => orderingService.recent(user) },
      { what: 'cards', type: BillingAccount, read: () => orderingService.billingAccounts(user) },
      {
        what: 'addresses',
        type: UserDeliveryAddress,
        read: () => orderingService.deliveryAddresses(user),
      },
      {
        what: 'restaurants',
        type: Restaurant,
        read: () => orderingService.favoriteLocations(user),
      },
      { what: 'favorites', type: FavoriteOrder, read: () => orderingService.favoriteOrders(user) },
      {
        what: 'rewards',
        type: LoyaltyReward,
        read: () => orderingService.qualifyingRewards(user, 7001),
      },
    ])('has $what, also from the cache', async ({ type, read }) => {
      // The second read must return model instances too, so a cache that hands out plain data
      // fails here.
      for (const records of [await read(), await read()]) {
        expect(records[0]).toBeInstanceOf(type);
      }
    });

    it('sees each change at once', async () => {
      const [address] = await orderingService.deliveryAddresses(user);
      await orderingService.deleteDeliveryAddress(user, address!);
      // The list was already read above, so a cached copy that survives the deletion would still
      // contain the address.
      expect(await orderingService.deliveryAddresses(user)).not.toContainEqual(address);

      await orderingService.addFavoriteLocation(user, 7003);
      const restaurants = await orderingService.favoriteLocations(user);
      // Only the id was passed in, yet the list has to contain the whole restaurant.
      expect(restaurants.map(({ id }) => id)).toContain(7003);
    });

    it('can track a delivery and reorder it', async () => {
      const orders = await orderingService.recent(user);
      const delivered = orders.find((order) => order.isDelivery())!;
      const deliveries = await orderingService.deliveryStatus(delivered);
      expect(deliveries[0]).toBeInstanceOf(DeliveryStatus);

      const again = await orderingService.createBasketFromOrder(delivered, user, true);
      // Compares just the number of products, which shows that no line of the old order got lost.
      expect(again.products).toHaveLength(delivered.products.length);
      const [reward] = await orderingService.basketQualifyingRewards(user, again);
      const cheaper = await orderingService.applyReward(again, reward!);
      expect(cheaper.total).toBeLessThan(again.total);
    });
  });

  it('hours, places and content are records, too', async () => {
    const restaurant = await locationService.locationByRef('101');
    const [calendar] = await orderingService.schedule(restaurant!);
    // The format prints the offset as well, so a time converted to UTC, 12:00 +00:00, would fail
    // although it is the same moment.
    expect(calendar?.ranges[0]?.start.format('HH:mm Z')).toBe('07:00 -05:00');

    // This search returns an observable, unlike the promises of the other calls.
    const [place] = await firstValueFrom(locationService.geocodeSearch('12 Tailor St'));
    expect(place).toBeInstanceOf(GeocodeResponse);
    expect(place?.parsedAddress?.isComplete()).toBe(true);

    const cmsService = TestBed.inject(CmsService);
    expect((await cmsService.getCMSImages())[0]).toBeInstanceOf(CmsImage);
    expect((await cmsService.getCMSSeasonalMenus())[0]).toBeInstanceOf(SeasonalMenu);
    const screens = await cmsService.getCMSOnboardingScreens();
    // Checks the order of the list, not just its content: the screens must arrive sorted by
    // position.
    expect(screens.slice(0, 3).map(({ position }) => position)).toEqual([1, 2, 3]);
  });
});
