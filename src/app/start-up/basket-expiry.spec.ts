import { TestBed } from '@angular/core/testing';
import { setUpApi } from '../../api/testing/set-up-api';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { setBasket } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aBasket } from '../../core/testing/records';
import { clock } from '../../core/time/clock';
import { BasketExpiry } from './basket-expiry';

describe('a bag that has not changed for a day', () => {
  let watching: { unsubscribe(): void };

  beforeEach(() => {
    setUpApi({});
    watching = TestBed.inject(BasketExpiry).watch.subscribe();
    TestBed.inject(StoreHandle).dispatch(setBasket(aBasket()));
  });
  afterEach(() => {
    watching.unsubscribe();
    clock.reset();
  });

  const state = () => TestBed.inject(StoreHandle).getValue().appState;
  const bag = () => state().basket;

  async function wakeUpAfter(hours: number): Promise<void> {
    clock.set(clock.now() + hours * 60 * 60 * 1000);
    document.dispatchEvent(new Event('visibilitychange'));
    await waitForRequests();
  }

  it('is deleted when the phone wakes up', async () => {
    await wakeUpAfter(23);
    expect(bag()).toBeDefined();
    await wakeUpAfter(1);
    await vi.waitFor(() =>
      expect(state().alertContent?.description).toEqual(['Your bag has expired.']),
    );
    expect(bag()).toBeUndefined();
  });

  it.each([
    {
      reason: 'another tab has changed it since',
      hours: 25,
      event: { key: 'reduxStore', oldValue: '{}', newValue: '{"basket":"newer"}' },
    },
    { reason: 'the clock was wrong', hours: -60 * 24, event: {} },
  ])('stays if $reason', async ({ hours, event }) => {
    dispatchEvent(new StorageEvent('storage', event));
    await wakeUpAfter(hours);
    expect(bag()).toBeDefined();
  });
});
