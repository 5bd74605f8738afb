import { TestBed } from '@angular/core/testing';
import { CuvelLocationService } from '../api/locations/cuvel-location.service';
import { BasketRebuildActions } from '../api/store-actions/basket-rebuild-actions';
import { LocationActions } from '../api/store-actions/location-actions';
import { breakfast, setUpLocalPlatform } from '../api/store-actions/testing/set-up-local-platform';
import type { GroupOrder } from '../core/group-order/group-order';
import { setGroupOrder } from '../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { dayjs } from '../core/time/dayjs';
import { AvailabilityService } from './availability.service';
import {
  bacon,
  buttermilkStack,
  fillBag,
  frenchToast,
  smokedTroutBenedict,
  syrup,
  utensils,
} from './testing/fill-bag';
import { FakeGuest } from './testing/fake-guest';

const hour = 3_600_000;

describe('a product in the bag', () => {
  const flows = setUpLocalPlatform();
  let guest: FakeGuest;

  beforeEach(() => (guest = new FakeGuest()));
  afterEach(() => vi.useRealTimers());

  const bag = () => flows.state.basket?.products.map(({ name }) => name);
  /** Starts the service with a fake timer that the test controls. */
  const watchBag = () => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    return TestBed.inject(AvailabilityService);
  };

  it('is removed when it is no longer served, whichever menu is open', async () => {
    await fillBag(frenchToast, bacon, smokedTroutBenedict);
    await flows.actions.setLocation(7002);
    watchBag();
    vi.advanceTimersByTime(3000);
    flows.setTime(breakfast + 3 * hour);

    await vi.waitFor(() => expect(guest.modals).toHaveLength(1));

    expect(guest.modals[0]).toMatch(/have been removed from your bag French Toast$/);
    expect(bag()).toEqual(['Bacon', 'Smoked Trout Benedict']);
  });

  it.each([
    { order: 'for now', later: 0, left: ['French Toast'] },
    { order: 'for later', later: 1, left: ['French Toast', 'Bacon'] },
  ])('that is sold out leaves $left in an order $order', async ({ later, left }) => {
    await fillBag(frenchToast, bacon);
    if (later) await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(1, 'hour'));
    flows.sellOut(1701);
    await TestBed.inject(LocationActions).refreshMenu(7001);
    await flows.actions.getBasket(true);

    const isNamed = await watchBag().removeUnavailable();

    expect(bag()).toEqual(left);
    expect([isNamed, guest.modals.length]).toEqual(later ? [false, 0] : [true, 1]);
  });

  it('stays if the guest is just changing the order time to one when it is served', async () => {
    await fillBag(frenchToast);
    flows.setTime(breakfast + 3 * hour);
    flows.delay('PUT /olo/baskets/*/timewanted', 300);

    const change = flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(1, 'day'));
    const isNamed = await watchBag().removeUnavailable();
    await change;

    expect([isNamed, bag()]).toEqual([false, ['French Toast']]);
  });

  it('stays if the bag is being restored after a move to a restaurant without it', async () => {
    await fillBag(bacon, smokedTroutBenedict);
    const old = flows.state.basket!;
    const foundryRow = await TestBed.inject(CuvelLocationService).location(7002);
    await flows.actions.transferBasket(foundryRow!);

    const restored = TestBed.inject(BasketRebuildActions).restore(old);
    const isRemoved = await watchBag().removeUnavailable();
    await restored;

    expect([isRemoved, bag()]).toEqual([false, ['Bacon', 'Smoked Trout Benedict']]);
  });

  it('is removed together with products that the platform added to it', async () => {
    await fillBag(buttermilkStack, syrup, utensils);
    flows.sellOut(1101);
    await TestBed.inject(LocationActions).refreshMenu(7001);
    await flows.actions.getBasket(true);

    await watchBag().removeUnavailable();

    expect(bag()).toEqual(['Utensils & Napkins']);
  });

  it('stays in a group order if it belongs to another guest', async () => {
    await fillBag(frenchToast, bacon);
    const groupOrder = { basket: flows.state.basket } as unknown as GroupOrder;
    TestBed.inject(StoreHandle).dispatch(setGroupOrder(groupOrder));
    flows.setTime(breakfast + 3 * hour);

    await watchBag().removeUnavailable();

    expect(bag()).toEqual(['French Toast', 'Bacon']);
    expect(guest.modals).toEqual([]);
  });

  it('is only reported as removed if that worked', async () => {
    await fillBag(frenchToast, bacon);
    flows.refuse('DELETE /olo/baskets/*/products/*', 500);

    expect(await watchBag().removeItems(flows.state.basket!.products)).toHaveLength(1);
    expect(bag()).toHaveLength(1);
  });

  it('is not checked while the restaurant is closed', async () => {
    await fillBag(frenchToast);
    const check = vi.spyOn(watchBag(), 'checkForUnavailableProducts');

    flows.setTime(breakfast + 14 * hour);
    await vi.advanceTimersByTimeAsync(3000);
    expect(check).not.toHaveBeenCalled();

    flows.setTime(breakfast + 3 * hour);
    await vi.advanceTimersByTimeAsync(3000);
    expect(check).toHaveBeenCalledOnce();
  });

  it('is not checked once the order time has passed, until there is a new bag', async () => {
    await fillBag(frenchToast, bacon);
    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(1, 'hour'));
    const availability = watchBag();
    const check = vi.spyOn(availability, 'checkForUnavailableProducts');
    flows.setTime(breakfast + 2 * hour);
    vi.advanceTimersByTime(9000);
    expect(check).not.toHaveBeenCalled();

    await fillBag(bacon);
    vi.advanceTimersByTime(3000);
    expect(check).toHaveBeenCalledOnce();
  });
});
