import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { dayAndTimeLabel } from '../../core/order/ready-time';
import { setAuthenticationPhone } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { readRestaurantTime } from '../../core/time/restaurant-time';
import { TimeRefresh } from './time-refresh';

describe('an app that stays open while daylight saving time starts', () => {
  const flows = setUpLocalPlatform();
  let watching: { unsubscribe(): void };

  beforeEach(() => {
    flows.setTime(Date.parse('2026-03-08T01:00:00Z'));
    watching = TestBed.inject(TimeRefresh).watch.subscribe();
  });
  afterEach(() => watching.unsubscribe());

  /** It's 7:15 AM at the restaurant. */
  function comeBackInTheMorning(): void {
    flows.setTime(Date.parse('2026-03-08T12:15:00Z'));
    document.dispatchEvent(new Event('visibilitychange'));
  }

  it('discards an unfinished sign-in', () => {
    TestBed.inject(StoreHandle).dispatch(setAuthenticationPhone('2175550143'));
    comeBackInTheMorning();
    expect(TestBed.inject(StoreHandle).getValue().localAppState.authPhone).toBeUndefined();
  });

  const label = () =>
    computed(() => dayAndTimeLabel(TestBed.inject(StoreHandle).appState.basket()!));

  it('offers ASAP once the restaurant is open', async () => {
    await flows.actions.createBasket(7001);
    const time = label();
    expect(time()).toBe('Opens tomorrow at 7:00 AM');

    comeBackInTheMorning();
    await vi.waitFor(() => expect(time()).toContain('ASAP'));
    expect(flows.state.selectedLocation?.isOpenForBusiness()).toBe(true);
  });

  it('keeps the chosen time of an order and updates its day', async () => {
    await flows.actions.createBasket(7001);
    await flows.actions.setTimeWanted(readRestaurantTime('20260308 09:00', -6));
    const time = label();
    expect(time()).toBe('Tomorrow at 9:00 AM');

    comeBackInTheMorning();
    expect(time()).toBe('Today at 9:00 AM');
    await vi.waitFor(() => expect(flows.state.basket?.timewanted?.utcOffset()).toBe(-300));
    expect(time()).toBe('Today at 9:00 AM');
  });
});
