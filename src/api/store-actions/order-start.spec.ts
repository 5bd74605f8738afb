import { TestBed } from '@angular/core/testing';
import { libraryEnvironment } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';
import { LocalPlatform, startLocalPlatform } from '../testing/local-platform';
import { openApi } from '../testing/play-api';
import { AppStateActions } from './app-state-actions';

describe('starting an order', () => {
  let platform: LocalPlatform;

  beforeAll(async () => {
    platform = await startLocalPlatform();
  });
  afterAll(() => platform.close());

  beforeEach(() => {
    platform.reset();
    libraryEnvironment.apiBaseUrl = platform.apiBaseUrl;
    openApi({ apiBaseUrl: platform.apiBaseUrl });
  });

  const requests = () =>
    platform.journal.requests.map(({ method, url }) => `${method} ${url.split('?')[0]}`);

  it('asks for what it needs once, and side by side', async () => {
    const actions = TestBed.inject(AppStateActions);
    const search = await actions.getAllLocations();
    const restaurant = search.payload!.find(({ id }) => id === 7001)!;
    const before = requests().length;

    await actions.createBasket(restaurant);

    expect(requests().slice(before)).toEqual([
      'GET /api/stores/by-id-ref-or-slug/7001',
      'GET /api/olo/restaurants/7001/menu',
      'POST /api/olo/baskets/create',
    ]);
    const { basket, selectedLocation } = TestBed.inject(StoreHandle).getValue().appState;
    expect(basket?.vendorid).toBe(selectedLocation?.id);
  });
});
