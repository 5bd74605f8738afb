/*
 * Runs search, menu, restaurant, product option and error actions against a local platform, and
 * checks what they send and what they leave in the store. `flows` holds the actions, the state and
 * the controls that refuse or delay responses. Several tests let an earlier call finish after a
 * later one; the state must then still belong to the later call. They start the slow call without
 * awaiting it, await the fast one, and then await the slow one before they look.
 */
import { TestBed } from '@angular/core/testing';
import { CategoryProduct } from '../../core/menu/category-product';
import { Restaurant } from '../../core/restaurant/restaurant';
import { LocalSignOut } from '../identity/local-sign-out';
import { setUpLocalPlatform } from './testing/set-up-local-platform';

describe('finding a restaurant', () => {
  const flows = setUpLocalPlatform();
  const centre = { latitude: 40.4, longitude: -87.6 };
  const harrowby = { latitude: 40.3, longitude: -87.75 };
  const found = () => flows.state.searchLocations?.[0]?.slug;

  it('sends one request for the same address', async () => {
    await flows.actions.setSearchLocation(centre);
    // Not awaited, because `requestsOf()` takes the pending call and returns the requests made for
    // it.
    const again = flows.actions.setSearchLocation(centre);
    expect(await flows.requestsOf(again)).toEqual([]);
    expect(found()).toBe('market-street');
  });

  it('searches again after an error, and after the list was cleared', async () => {
    // A failed search must not count as done: the same coordinates have to reach the server again.
    // The second call succeeds without further set-up, so the refusal covers a single request.
    flows.refuse('GET /stores/near', 503);
    await expect(flows.actions.setSearchLocation(centre)).rejects.toBeDefined();
    await flows.actions.setSearchLocation(centre);
    expect(found()).toBe('market-street');

    flows.actions.clearLocations();
    expect(found()).toBeUndefined();
    await flows.actions.setSearchLocation(centre);
    expect(found()).toBe('market-street');
  });

  it('shows the results of the last search, even if an earlier response comes later', async () => {
    flows.delay('GET /stores/near', 50);
    const slow = flows.actions.setSearchLocation(centre);
    await flows.actions.setSearchLocation(harrowby);
    await slow;
    expect(found()).toBe('old-mill');

    flows.delay('GET /stores/near', 50);
    // The second round starts with results in the store, unlike the first, and passes the
    // coordinates as a new object with equal values.
    const overtaken = flows.actions.setSearchLocation({ ...centre });
    await flows.actions.setSearchLocation(harrowby);
    await overtaken;
    expect(found()).toBe('old-mill');
  });
});

describe('the menu', () => {
  const flows = setUpLocalPlatform();

  it('belongs to the restaurant chosen last, even if an earlier response comes later', async () => {
    flows.delay('GET /olo/restaurants/7001/menu', 50);
    const slow = flows.actions.getMenu(new Restaurant({ id: 7001 }));
    const { payload: restaurant } = await flows.actions.setLocation(7002);
    await slow;
    // `toBe` compares identity, so the menu in the state has to be the very object of restaurant
    // 7002, not an equal copy.
    expect(flows.state.selectedMenu).toBe(restaurant?.menu);
  });
});

describe('a restaurant', () => {
  const flows = setUpLocalPlatform();

  it('is refreshed with its menu when a guest asks for it', async () => {
    const read = (refresh?: boolean) =>
      flows.requestsOf(flows.actions.getLocation('market-street', refresh));
    const all = await read();
    expect(all).toEqual(['GET /olo/restaurants/7001/menu', 'GET /stores/byslug/market-street']);
    // A repeated read is answered without requests. With `refresh` set to true, the menu and the
    // restaurant are both requested again.
    expect(await read()).toEqual([]);
    expect(await read(true)).toEqual(all);
  });
});

describe('the options of a product', () => {
  const flows = setUpLocalPlatform();

  it('belong to the product opened last, even if an earlier response comes later', async () => {
    const restaurant = new Restaurant({ id: 7001 });
    const open = (id: number) =>
      flows.actions.getModifiers(restaurant, new CategoryProduct({ id }));
    // Selected up front, so that just the two option requests compete.
    await flows.actions.setLocation(restaurant);
    flows.delay('GET /olo/products/70011202/modifiers', 50);
    const slow = open(70011202);
    const options = await open(70011201);
    await slow;
    expect(flows.state.selectedProductModifiers).toBe(options);
  });
});

describe('the errors in the store', () => {
  const flows = setUpLocalPlatform();

  it('are one record, or a list that grows', () => {
    flows.actions.handleActionError({ error: { errors: [{ detail: 'Invalid' }] }, status: 422 });
    expect(flows.state.errors).toMatchObject({ status: 422, error: { message: 'Invalid' } });

    flows.actions.clearErrors();
    expect(flows.state.errors).toBeUndefined();

    flows.actions.appendError('No bacon.');
    flows.actions.appendError('No toast.');
    expect(flows.state.errors).toEqual(['No bacon.', 'No toast.']);
  });

  it.each([
    { failure: { num: 101 }, signsOut: true },
    { failure: { error: { num: 101 } }, signsOut: false },
  ])('sign the user out for $failure: $signsOut', ({ failure, signsOut }) => {
    const signOut = vi.fn();
    // TestBed refuses overrides once its injector exists, so this has to come before the first use
    // of the actions.
    TestBed.overrideProvider(LocalSignOut, { useValue: { signOut } });
    flows.actions.handleActionError(failure);
    // `Number(true)` is 1 and `Number(false)` is 0, so one assertion covers both rows.
    expect(signOut).toHaveBeenCalledTimes(Number(signsOut));
  });
});
