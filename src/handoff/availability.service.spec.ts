import { TestBed } from '@angular/core/testing';
import { CuvelLocationService } from '../api/locations/cuvel-location.service';
import { BasketRebuildActions } from '../api/store-actions/basket-rebuild-actions';
import { LocationActions } from '../api/store-actions/location-actions';
import { breakfast, setUpLocalPlatform } from '../api/store-actions/testing/set-up-local-platform';
import { setGroupOrder } from '../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { aGroupOrder } from '../core/testing/records';
import { dayjs } from '../core/time/dayjs';
import { CustomItemAvailabilityConfirmationComponent } from '../shared/order/custom-item-availability-confirmation.component';
import { openScreen } from '../shared/testing/open-screen';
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

  const sellOut = async (chainProductId: number) => {
    flows.sellOut(chainProductId);
    await TestBed.inject(LocationActions).refreshMenu(7001);
    await flows.actions.getBasket(true);
  };

  it.each([
    { answer: true, left: ['Bacon', 'Smoked Trout Benedict'], next: [] },
    {
      answer: false,
      left: ['French Toast', 'Bacon', 'Smoked Trout Benedict'],
      next: ['Change time'],
    },
  ])('that is no longer served is only removed if the guest agrees: $answer', async (row) => {
    await fillBag(frenchToast, bacon, smokedTroutBenedict);
    await flows.actions.setLocation(7002);
    guest.answers = [row.answer];
    watchBag();
    await vi.advanceTimersByTimeAsync(3000);
    expect(guest.modals).toEqual([]);
    flows.setTime(breakfast + 3 * hour);

    await vi.advanceTimersByTimeAsync(3000);
    await vi.waitFor(() => expect(bag()).toEqual(row.left));
    // The guest isn't asked again and again.
    await vi.advanceTimersByTimeAsync(6000);

    expect(guest.modals).toEqual(['Unavailable Items: French Toast', ...row.next]);
  });

  it('that is sold out cannot be had at another time', async () => {
    await fillBag(frenchToast, bacon);
    await sellOut(1701);
    guest.answers = [false];

    expect(await watchBag().askAboutUnavailable()).toBe(true);

    expect(guest.modals).toEqual(['Unavailable Items: Bacon']);
    expect(bag()).toEqual(['French Toast', 'Bacon']);
  });

  it('stays if the guest is just changing the order time to one when it is served', async () => {
    await fillBag(frenchToast);
    flows.setTime(breakfast + 3 * hour);
    flows.delay('PUT /olo/baskets/*/timewanted', 300);

    const change = flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(1, 'day'));
    const isFound = await watchBag().askAboutUnavailable();
    await change;

    expect([isFound, guest.modals]).toEqual([false, []]);
  });

  it('stays if the bag is being restored after a move to a restaurant without it', async () => {
    await fillBag(bacon, smokedTroutBenedict);
    const old = flows.state.basket!;
    const foundryRow = await TestBed.inject(CuvelLocationService).location(7002);
    await flows.actions.transferBasket(foundryRow!);

    const restored = TestBed.inject(BasketRebuildActions).restore(old);
    const isFound = await watchBag().askAboutUnavailable();
    await restored;

    expect([isFound, bag()]).toEqual([false, ['Bacon', 'Smoked Trout Benedict']]);
  });

  it.each([
    { soldOut: [], reason: "aren't served at the time you selected" },
    { soldOut: [1701], reason: 'are unavailable at this location' },
  ])('says why a new order time would remove it: $reason', async (row) => {
    await fillBag(frenchToast, bacon);
    for (const id of row.soldOut) await sellOut(id);
    guest.answers = [false];
    const timewanted = dayjs(breakfast).utcOffset(-5).hour(11).minute(30);

    await TestBed.inject(AvailabilityService).changeOrder({ timewanted }, async () => undefined);

    const question = guest.overlays.show.mock.lastCall?.[1];
    const modal = await openScreen(CustomItemAvailabilityConfirmationComponent, question);
    expect(modal.text()).toContain(row.reason);
  });

  it('is removed together with products that the platform added to it', async () => {
    await fillBag(buttermilkStack, syrup, utensils);
    await sellOut(1101);

    await watchBag().askAboutUnavailable();

    expect(bag()).toEqual(['Utensils & Napkins']);
  });

  it('stays in a group order if it belongs to another guest', async () => {
    await fillBag(frenchToast, bacon);
    const groupOrder = aGroupOrder({ basket: flows.state.basket });
    TestBed.inject(StoreHandle).dispatch(setGroupOrder(groupOrder));
    flows.setTime(breakfast + 3 * hour);

    await watchBag().askAboutUnavailable();

    expect(bag()).toEqual(['French Toast', 'Bacon']);
    expect(guest.modals).toEqual([]);
  });

  it('is not checked while the restaurant is closed', async () => {
    await fillBag(frenchToast);
    const availability = watchBag();

    flows.setTime(breakfast + 14 * hour);
    expect(await availability.askAboutUnavailable()).toBe(false);

    flows.setTime(breakfast + 3 * hour);
    expect(await availability.askAboutUnavailable()).toBe(true);
  });

  it('is not checked once the order time has passed', async () => {
    await fillBag(frenchToast);
    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(1, 'hour'));
    await sellOut(1103);
    guest.answers = [false];
    const availability = watchBag();
    expect(await availability.askAboutUnavailable()).toBe(true);

    flows.setTime(breakfast + 2 * hour);
    expect(await availability.askAboutUnavailable()).toBe(false);
  });
});
