import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { setUpFakeApi } from '../api/testing/set-up-api';
import type { FakeServer } from '../api/testing/fake-server';
import { setLocation } from '../core/state/app-state/app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { aRestaurant } from '../core/testing/records';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { FakeOverlays, setUpOverlays } from '../shared/testing/fake-overlays';
import { SelectedWaitlist } from './selected-waitlist';

const party = '/olo-engage/guest/waitlist/pa-1';

describe('a guest on a waitlist who chooses another restaurant', () => {
  let server: FakeServer;
  let confirm: FakeOverlays['confirm'];
  const marketStreet = aRestaurant();
  const foundryRow = aRestaurant({ id: 7002, name: 'Foundry Row' });

  beforeEach(() => {
    ({ confirm } = setUpOverlays());
    server = setUpFakeApi();
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
    TestBed.inject(StoreHandle).dispatch(setLocation(foundryRow));
    const waiting = { id: 'pa-1', status: 'WAITING' as const, party_size: 4 };
    server.answer(`GET ${party}`, { party: waiting });
    server.answer(`DELETE ${party}`, { party: waiting });
    const held = { ...waiting, firstName: 'Ann', location: marketStreet };
    TestBed.inject(LocalAppStateActions).setWaitlistDetails(held);
  });

  const held = () => TestBed.inject(StoreHandle).getValue().localAppState.waitlistDetails;
  const choose = (restaurant = foundryRow) => TestBed.inject(SelectedWaitlist).choose(restaurant);

  it('can stay on the current waitlist', async () => {
    confirm.mockResolvedValueOnce(false);
    expect(await choose()).toBe(false);
    expect(confirm.mock.lastCall?.[0].description).toContain('in line at Market Street');
    expect(held()).toMatchObject({ id: 'pa-1', location: { id: 7001 } });
    expect(server.count(`DELETE ${party}`)).toBe(0);
  });

  it('can leave it for the other restaurant', async () => {
    expect(await choose()).toBe(true);
    expect(server.count(`DELETE ${party}`)).toBe(1);
    expect(held()).toMatchObject({ firstName: 'Ann', party_size: 4, location: { id: 7002 } });
    expect(held()?.id).toBeUndefined();
  });

  it.each([
    { what: 'the same restaurant', status: 'WAITING', restaurant: marketStreet, isListed: true },
    {
      what: 'another one after being seated',
      status: 'SEATED',
      restaurant: foundryRow,
      isListed: false,
    },
  ])('is not asked when choosing $what', async ({ status, restaurant, isListed }) => {
    server.answer(`GET ${party}`, { party: { id: 'pa-1', status, party_size: 4 } });
    expect(await choose(restaurant)).toBe(true);
    expect(confirm).not.toHaveBeenCalled();
    expect(!!held()?.id).toBe(isListed);
  });
});
