import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { Basket } from '../../core/basket/basket';
import { FavoriteOrder } from '../../core/order/favorite-order';
import { Order } from '../../core/order/order';
import { Restaurant } from '../../core/restaurant/restaurant';
import { setLocation } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';
import { ApiHelper } from '../api-helper';
import { CuvelLocationService } from '../locations/cuvel-location.service';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { LocalPlatform, signInDana, startLocalPlatform } from '../testing/local-platform';
import { setUpApi } from '../testing/set-up-api';
import { CacheHeaders, TransformerName } from './cache-headers';

const breakfast = Date.parse('2026-03-10T14:00:00Z');

describe('the records of the local platform', () => {
  let platform: LocalPlatform;

  beforeAll(async () => (platform = await startLocalPlatform()));
  afterAll(() => platform.close());

  beforeEach(() => {
    platform.reset(breakfast);
    clock.set(breakfast);
    setUpApi({ apiBaseUrl: platform.apiBaseUrl });
  });
  afterEach(() => clock.reset());

  function ask<Result>(
    transformer: TransformerName,
    call: string,
    { headers, body }: { headers?: CacheHeaders; body?: object } = {},
  ): Promise<Result> {
    const [method = '', path = ''] = call.split(' ');
    return firstValueFrom(
      TestBed.inject(ApiHelper).cuvelRequest<Result>({
        method: method.toLowerCase() as 'get',
        url: platform.apiBaseUrl + path,
        headers: { ...headers, 'ui-transformer': transformer },
        observe: 'response',
        body,
      }),
    );
  }

  const count = (path: string) =>
    platform.journal.requests.filter(({ url }) => url.startsWith(`/api${path}`)).length;

  it('a restaurant has its menu, which is built only once', async () => {
    const locations = TestBed.inject(CuvelLocationService);
    const [first, second] = await Promise.all([locations.location(7001), locations.location(7001)]);

    expect(first).toBeInstanceOf(Restaurant);
    expect(second).toBe(first);
    expect(await TestBed.inject(OloOrderingService).menu(7001)).toBe(first?.menu);
    expect([count('/stores/'), count('/olo/restaurants/7001/menu')]).toEqual([1, 1]);
  });

  it.each([
    { call: 'GET /stores/byref/101', found: 7001 },
    { call: 'GET /stores/byref/nowhere', found: undefined },
  ])('$call returns $found', async ({ call, found }) => {
    const restaurant = await ask<Restaurant | undefined>('restaurantByRef', call);
    expect(restaurant?.id).toBe(found);
  });

  describe('a basket', () => {
    const omelette = {
      productid: 70011201,
      quantity: 1,
      choices: [{ choiceid: 700150011 }, { choiceid: 700150101 }],
    };
    const add = ({ id }: Basket) =>
      ask<Basket>('basket', `POST /olo/baskets/${id}/products/batch`, {
        body: { products: [omelette] },
        headers: { 'ui-response-transformer': 'addToBasket' },
      });
    const create = () =>
      ask<Basket>('basket', 'POST /olo/baskets/create', { body: { vendorid: 7001 } });

    it('has its restaurant, the menu products of its lines, and suggestions', async () => {
      const { restaurant, products, crosssell } = await add(await create());

      expect(restaurant?.id).toBe(7001);
      expect([count('/stores/'), count('/olo/restaurants/7001/menu')]).toEqual([1, 1]);
      expect(products.map((line) => line.categoryProduct)).toEqual([
        restaurant?.menu?.getProductById(omelette.productid),
      ]);
      expect(crosssell.length).toBeGreaterThan(0);
      expect(crosssell.every((product) => product.category)).toBe(true);
    });

    const silence = { path: '/api/stores/*', status: 200, body: {}, times: 4 };

    it.each([
      { answer: 'fails', fault: { path: '/api/stores/*', status: 503 } },
      { answer: 'returns nothing', fault: silence },
    ])(
      'keeps its restaurant after a change if reloading the restaurant $answer',
      async ({ fault }) => {
        const basket = await create();
        TestBed.inject(StoreHandle).dispatch(setLocation(basket.restaurant));
        clock.set(breakfast + 10 * 60_000);
        platform.faults.add(fault);

        const changed = await add(basket);
        expect(changed.products).toHaveLength(1);
        expect(changed.restaurant).toBe(basket.restaurant);
      },
    );

    it("can't be created when its restaurant is unknown", async () => {
      platform.faults.add(silence);

      await expect(create()).rejects.toThrow('The response is empty or incomplete.');
    });
  });

  it.each<{ transformer: TransformerName; call: string; body: object }>([
    { transformer: 'basket', call: 'POST /olo/baskets/create', body: {} },
    {
      transformer: 'basket',
      call: 'POST /olo/baskets/create',
      body: { id: null, vendorid: 7001, deliverymode: 'pickup', subtotal: 9, total: 10 },
    },
    {
      transformer: 'basket',
      call: 'POST /olo/baskets/create',
      body: { id: 'bk-1', deliverymode: 'pickup', subtotal: 9, total: 10 },
    },
    { transformer: 'restaurants', call: 'GET /stores/near', body: {} },
    { transformer: 'menu', call: 'GET /olo/restaurants/7001/menu', body: { id: 7001 } },
    { transformer: 'order', call: 'POST /olo/orders/or-1/cancel', body: { success: true } },
    { transformer: 'recent', call: 'GET /olo/users/recentorders', body: {} },
    { transformer: 'favorite', call: 'GET /olo/users/faves', body: {} },
  ])(
    'an incomplete response for "$transformer" is an error',
    async ({ transformer, call, body }) => {
      platform.faults.add({ path: `/api${call.split(' ')[1]}`, status: 200, body });

      await expect(ask(transformer, call)).rejects.toThrow('The response is empty or incomplete.');
    },
  );

  it('a restaurant without online orders has an empty menu', async () => {
    expect((await TestBed.inject(OloOrderingService).menu(7005)).categories).toEqual([]);
  });

  it.each([[], { restaurants: null }, { favelocations: null }])(
    'an empty list of restaurants is valid: %j',
    async (body) => {
      platform.faults.add({ path: '/api/stores/near', status: 200, body });
      expect(await ask('restaurants', 'GET /stores/near')).toEqual([]);
    },
  );

  it('orders and favorites have their restaurants', async () => {
    await signInDana();
    const orders = await ask<Order[]>('recent', 'GET /olo/users/recentorders');
    const favorites = await ask<FavoriteOrder[]>('favorite', 'GET /olo/users/faves');

    expect([orders.length, favorites.length]).not.toContain(0);
    for (const record of [...orders, ...favorites]) {
      expect(record.restaurant?.id).toBe(record.vendorid);
      expect(record.vendorname).toBe(record.restaurant?.name);
      const served = record.products.filter(({ disabled }) => !disabled);
      expect(served.every(({ images }) => images?.length)).toBe(true);
    }
  });

  it('orders and favorites load even if no restaurant can be loaded', async () => {
    await signInDana();
    platform.faults.add({ path: '/api/olo/restaurants/*/menu', status: 503, times: Infinity });
    const orders = await ask<Order[]>('recent', 'GET /olo/users/recentorders');
    const favorites = await ask<FavoriteOrder[]>('favorite', 'GET /olo/users/faves');

    expect(orders.find(({ vendorid }) => vendorid === 7002)).toMatchObject({
      vendorname: 'Foundry Row',
      restaurant: undefined,
    });
    expect(favorites.map(({ name }) => name)).toContain('Sunday usual');
  });

  it('when a restaurant no longer exists, only its active orders stay', async () => {
    await signInDana();
    platform.faults.add({ path: '/api/stores/*', status: 200, body: {}, times: Infinity });
    const orders = await ask<Order[]>('recent', 'GET /olo/users/recentorders');
    expect(orders.map(({ status }) => status)).toEqual(['In Progress', 'Scheduled']);
  });
});
