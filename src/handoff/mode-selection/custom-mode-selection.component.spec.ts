/*
 * Drives the modal the way a guest does, by pressing buttons and choosing from lists, while the
 * real store actions talk to a local platform. Most tests create a basket, open the modal,
 * continue, and then compare the saved basket with what the modal reported through close. The
 * platform's clock, refusals and delays are set before the step they should affect. A nested group
 * covers products that are not served at the chosen time, where a second modal asks the guest
 * first.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { BasketActions } from '../../api/store-actions/basket-actions';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { BasketProduct } from '../../core/basket/basket-product';
import { ENVIRONMENT } from '../../core/config/environment';
import {
  authenticate,
  setBasketHandoffMode,
  setOrderVolumeErrorMoment,
} from '../../core/state/app-state/app-state.actions';
import {
  setCmsGroupOrder,
  setGroupOrder,
} from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aGroupOrder } from '../../core/testing/records';
import { dayjs } from '../../core/time/dayjs';
import { refreshTimeSignals } from '../../core/time/present';
import { User } from '../../core/user/user';
import { openScreen } from '../../shared/testing/open-screen';
import { ModeSelectionSettings, SharedComponentService } from '../shared-component.service';
import { bacon, fillBag, frenchToast } from '../testing/fill-bag';
import { FakeGuest } from '../testing/fake-guest';
import { CustomModeSelectionComponent } from './custom-mode-selection.component';

const hour = 3_600_000;

describe('the modal for handoff mode and order time', () => {
  const flows = setUpLocalPlatform();
  let guest: FakeGuest;

  // A new guest for each test, so that answers and recorded modals do not carry over.
  beforeEach(() => (guest = new FakeGuest()));

  const bag = () => flows.state.basket?.products.map(({ name }) => name);
  const chosenTime = () =>
    TestBed.inject(StoreHandle).getValue().localAppState.selectedOrderTime?.valueOf();

  /** Opens the modal for a guest who uses it. */
  async function open(settings: ModeSelectionSettings = {}) {
    // The spy comes after the settings in the inputs, and is also attached to the returned modal
    // so that tests can check how it was closed.
    const close = vi.fn<(saved?: boolean) => void>();
    const modal = await openScreen(CustomModeSelectionComponent, { ...settings, close });
    return Object.assign(modal, { close });
  }

  it('offers the first available time with one tap', async () => {
    await flows.actions.createBasket(7001);
    const modal = await open();

    await modal.press('9:30 AM');
    await modal.press('Continue');

    await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.timewanted?.format('HH:mm')).toBe('09:30');
    // The time is kept twice, in the basket and in the local state, and both have to agree after
    // saving.
    expect(chosenTime()).toBe(flows.state.basket?.timewanted?.valueOf());
  });

  it.each([
    { where: 'in the bag', url: '/order/my-bag', thenCheckout: false, offered: true },
    { where: 'on the way to checkout', url: '/order/my-bag', thenCheckout: true, offered: false },
    { where: 'at checkout', url: '/order/checkout', thenCheckout: false, offered: false },
  ])('$where, offers a group order: $offered', async (row) => {
    // The address is no signal, so it has to be set before the modal opens and computes its first
    // values.
    Object.assign(TestBed.inject(Router), { url: row.url });
    TestBed.inject(StoreHandle).dispatch(setCmsGroupOrder(true));
    await flows.actions.createBasket(7001);
    const modal = await open({ thenCheckout: row.thenCheckout });

    expect(modal.text().includes('Make it a Group Order!')).toBe(row.offered);
  });

  it('closes if the bag expires', async () => {
    await flows.actions.createBasket(7001);
    const modal = await open();
    // Nobody presses anything here: the component notices by itself that the basket is gone, and
    // reports false because nothing was saved.
    TestBed.inject(BasketActions).clearExpiredBasket();
    await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(false));
  });

  it('preselects the next opening time if the restaurant is closed', async () => {
    flows.setTime(breakfast + 9 * hour);
    await flows.actions.createBasket(7001);
    const modal = await open();

    expect(modal.text()).toContain('Online ordering starts at 7:15 AM tomorrow');
    await modal.press('Continue');

    await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(true));
    // The format includes the day of the month, so the right time on the wrong day would fail.
    expect(flows.state.basket?.timewanted?.format('DD HH:mm')).toBe('11 07:15');
  });

  it('offers ASAP once the restaurant opens, but does not select it', async () => {
    // The two moments lie on either side of opening time: 2.5 hours before breakfast the
    // restaurant is still closed, 1.9 hours before it is open.
    flows.setTime(breakfast - 2.5 * hour);
    await flows.actions.createBasket(7001);
    const modal = await open();

    flows.setTime(breakfast - 1.9 * hour);
    // Moving the clock alone does not update what is on screen. The time signals have to be
    // refreshed, and the fixture has to settle before the modal is read.
    refreshTimeSignals();
    await modal.fixture.whenStable();
    // The opening time preselected earlier has passed. The modal must not replace it with ASAP on
    // its own, so the guest cannot continue until they choose.
    expect(modal.find('Continue')?.disabled).toBe(true);
    await modal.press('ASAP');
    await modal.press('Continue');

    await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.inASAPMode()).toBe(true);
  });

  it.each(['ASAP', '1:30 PM'])(
    'selects no other time when %s is no longer available',
    async (time) => {
      flows.setTime(breakfast + 4 * hour);
      await flows.actions.createBasket(7001);
      const modal = await open();
      expect(modal.text()).toContain('1:30 PM');
      await modal.press(time);

      // Two hours later the restaurant has closed for the day, so neither ASAP nor 1:30 PM can be
      // had any more.
      flows.setTime(breakfast + 6 * hour);
      refreshTimeSignals();
      await modal.fixture.whenStable();
      expect(modal.text()).toContain('Online ordering starts at 7:15 AM tomorrow');
      // A time for tomorrow must not be saved unnoticed in place of the one the guest pressed. It
      // is selected only once they open "Schedule Ahead" and can see the day.
      expect(modal.find('Continue')?.disabled).toBe(true);
      await modal.press('Schedule Ahead');
      expect(modal.text()).toContain('Tomorrow, March 11th');
      await modal.press('Continue');

      await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(true));
      expect(flows.state.basket?.timewanted?.format('DD HH:mm')).toBe('11 07:15');
    },
  );

  it('offers only the next open day if the build allows no other', async () => {
    TestBed.inject(ENVIRONMENT).canSelectFutureDay = false;
    flows.setTime(breakfast + 9 * hour);
    await flows.actions.createBasket(7001);
    const modal = await open();

    expect(modal.text()).toContain('Tomorrow, March 11th');
    // The setting limits the days, not the times: the guest can still move from the opening time
    // to noon on that one day.
    expect(modal.text()).not.toContain('March 12th');
    await modal.select('Time', '12:00 PM');
    await modal.press('Continue');

    await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.timewanted?.format('DD HH:mm')).toBe('11 12:00');
  });

  // A time the guest chose is kept if the new day has it too, as with 12:00 PM and 7:00 PM. Sunday
  // does not offer 11:00 PM at the second restaurant, so the first time of that day, 08:15, takes
  // its place.
  it.each([
    { at: 7001, day: 'Friday, March 13th', time: '12:00 PM', saved: '15 12:00' },
    // It's the first time of the day, so it may only have been preselected.
    { at: 7001, day: 'Today, March 10th', time: '9:30 AM', saved: '15 07:15' },
    { at: 7006, day: 'Friday, March 13th', time: '7:00 PM', saved: '15 19:00' },
    { at: 7006, day: 'Friday, March 13th', time: '11:00 PM', saved: '15 08:15' },
  ])('if only the day changes, $time becomes $saved', async ({ at, day, time, saved }) => {
    await flows.actions.createBasket(at);
    const modal = await open();
    await modal.press('Schedule Ahead');
    await modal.select('Date', day);
    await modal.select('Time', time);

    // Only the date changes now. The time that is saved is whatever the modal made of the earlier
    // choice.
    await modal.select('Date', 'Sunday, March 15th');
    await modal.press('Continue');

    await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.timewanted?.format('DD HH:mm')).toBe(saved);
  });

  it('stays open and saves no time if ASAP is rejected', async () => {
    await flows.actions.createBasket(7001);
    // ASAP is saved by deleting the wanted time from the basket, so refusing this request rejects
    // ASAP. Saving 9:30 AM later uses another request and goes through.
    flows.refuse('DELETE /olo/baskets/*/timewanted', 400, { message: 'The kitchen is full.' });
    const modal = await open();

    await modal.press('Continue');
    await vi.waitFor(() => expect(modal.text()).toContain('The kitchen is full.'));

    expect(modal.close).not.toHaveBeenCalled();
    // A rejected time must not reach the local state either, or it would differ from the basket.
    expect(chosenTime()).toBeUndefined();
    expect(modal.text()).toContain('We are not currently accepting ASAP orders.');
    // The guest has to choose a later time.
    expect(modal.find('Continue')?.disabled).toBe(true);
    await modal.press('9:30 AM');
    await modal.press('Continue');
    await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.timewanted?.format('HH:mm')).toBe('09:30');
  });

  it('offers ASAP for fewer products than the restaurant was too busy for', async () => {
    await fillBag(bacon);
    const [line] = flows.state.basket!.products;
    // Copies the line and changes only its quantity, so the same product is updated rather than a
    // second one added.
    const setQuantity = (quantity: number) =>
      flows.actions.updateInBasket([new BasketProduct({ ...line!, quantity })]);
    // The bag holds nine when the error is recorded, so the error counts for that amount. The
    // order of these two steps matters.
    await setQuantity(9);
    const busyUntil = dayjs(breakfast).add(15, 'minute');
    TestBed.inject(StoreHandle).dispatch(setOrderVolumeErrorMoment(busyUntil));
    const modal = await open();
    expect(modal.text()).toContain('We are not currently accepting ASAP orders.');

    // The clock does not move between the two checks, so only the smaller quantity can make the
    // message go away.
    await setQuantity(1);
    await modal.fixture.whenStable();

    expect(modal.text()).not.toContain('We are not currently accepting ASAP orders.');
  });

  it('still offers ASAP after a server error', async () => {
    await flows.actions.createBasket(7001);
    const message = 'Out of memory.';
    // The first press has to use up both refusals and the failed reload, so that the second press
    // succeeds. Unlike the rejection with status 400, a server error says nothing about the
    // kitchen, so ASAP stays selected and can be tried again.
    for (const _ of [1, 2]) flows.refuse('DELETE /olo/baskets/*/timewanted', 500, { message });
    flows.refuse('GET /olo/baskets/*', 500);
    const modal = await open();

    await modal.press('Continue');
    await vi.waitFor(() => expect(modal.text()).toContain('Out of memory.'));
    await modal.press('Continue');

    await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.inASAPMode()).toBe(true);
  });

  it('shows the busy screen while saving', async () => {
    await flows.actions.createBasket(7001);
    // Keeps the request open long enough to see the busy screen before the modal closes.
    flows.delay('DELETE /olo/baskets/*/timewanted', 300);
    const modal = await open();
    const isCovered = TestBed.inject(StoreHandle).localAppState.loading;

    // Not awaited, because the test has to look at the screen while the saving is still going on.
    void modal.press('Continue');

    await vi.waitFor(() => expect(isCovered()).toBe(true));
    expect(modal.close).not.toHaveBeenCalled();
    await vi.waitFor(() => expect(modal.close).toHaveBeenCalledExactlyOnceWith(true));
    expect(isCovered()).toBe(false);
  });

  describe('at a time when a product is not served', () => {
    /** Chooses 12 PM for a bag with French toast, which is only served until 11 AM. */
    async function chooseNoon(
      answer: boolean,
      add: (lines: BasketProduct[]) => Promise<unknown> = flows.actions.addToBasket,
    ) {
      // Bacon comes first and is served at noon, so the bag is not empty without the toast, and
      // the toast is the second product.
      await fillBag(bacon);
      const note = { specialinstructions: 'No nuts, allergy' };
      const line = new BasketProduct({ productid: frenchToast, quantity: 1, ...note });
      await add([line]);
      // The answer has to be ready before the modal is used, because the question appears while
      // the time is being saved.
      guest.answers = [answer];
      const modal = await open();
      await modal.press('Schedule Ahead');
      await modal.select('Time', '12:00 PM');
      await modal.press('Continue');
      const question = 'Unavailable Items: French Toast (No nuts, allergy)';
      // Returns as soon as the question has been shown. Saving may still be going on, so the tests
      // wait for the outcome themselves.
      await vi.waitFor(() => expect(guest.modals[0]).toBe(question));
      return modal;
    }

    // If the answer to the time request is lost, the guest must still end up with the same bag and
    // time as if it had arrived.
    it.each([
      { response: 'arrives', prepare: () => undefined },
      { response: 'is lost', prepare: () => flows.loseAnswer('PUT /timewanted') },
    ])('goes on without it if the guest agrees, and the response $response', async (row) => {
      row.prepare();
      const modal = await chooseNoon(true);

      await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(true));
      expect(bag()).toEqual(['Bacon']);
      expect(flows.state.basket?.timewanted?.format('HH:mm')).toBe('12:00');
    });

    it('otherwise keeps it, with its note, and the old time', async () => {
      const modal = await chooseNoon(false);

      // After the refusal the modal is still open and back at the old time, so continuing now
      // saves ASAP and leaves the toast in the bag.
      await modal.press('Continue');
      await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(true));
      expect(flows.state.basket?.inASAPMode()).toBe(true);
      expect(flows.state.basket?.products).toMatchObject([
        { name: 'Bacon' },
        { name: 'French Toast', specialinstructions: 'No nuts, allergy' },
      ]);
    });

    it('asks the host of a group order even if a friend has just added it', async () => {
      const store = TestBed.inject(StoreHandle);
      const email = 'dana@example.com';
      const modal = await chooseNoon(true, async (lines) => {
        const basket = flows.state.basket!;
        // Adds the toast through the ordering service and not through the store actions, so the
        // basket in the state does not contain it yet. The question can only appear if the modal's
        // check looks beyond that state.
        await TestBed.inject(OloOrderingService).addToBasket(basket, lines);
        // The user and the first participant share an email address, which makes the guest the
        // host.
        store.dispatch(authenticate(new User({ email })));
        const participants = [{ id: 'host', email }];
        store.dispatch(setGroupOrder(aGroupOrder({ participants, basket })));
      });

      await vi.waitFor(() => expect(modal.close).toHaveBeenCalledWith(true));
      expect(bag()).toEqual(['Bacon']);
    });

    it('puts it back if the time is rejected', async () => {
      const message = 'The kitchen is full.';
      flows.refuse('PUT /olo/baskets/*/timewanted', 400, { message });
      const modal = await chooseNoon(true);

      // The question about the toast is the first modal, so the alert is the second. By then the
      // toast had been taken out for the new time, and it has to return with its note.
      await vi.waitFor(() => expect(guest.modals[1]).toBe(`Alert: ${message}`));
      expect(modal.close).not.toHaveBeenCalled();
      expect(flows.state.basket?.inASAPMode()).toBe(true);
      expect(flows.state.basket?.products[1]?.specialinstructions).toBe('No nuts, allergy');
    });

    it('does not fill a new bag if this one was ordered in another tab', async () => {
      const ended = { message: 'Your bag has expired.', num: 209 };
      // The bag turns out to have ended while the toast is being removed. Putting the toast back
      // would need a bag, and the last check makes sure that none is created for it.
      flows.refuse('DELETE /olo/baskets/*', 400, ended);
      await chooseNoon(true);

      await vi.waitFor(() => expect(guest.modals[1]).toBe(`Alert: ${ended.message}`));
      expect(flows.state.basket).toBeUndefined();
    });
  });

  it('opens the finder if the guest chooses delivery', async () => {
    await flows.actions.createBasket(7001);
    const modal = await open({ currentMode: 'handoff' });

    await modal.press('Delivery');
    await modal.press('Continue');

    // Reports false although the guest made a choice, because nothing is saved: the basket stays
    // at pickup until the finder has an address.
    expect(modal.close).toHaveBeenCalledExactlyOnceWith(false);
    expect(guest.address).toBe('/order/actions/delivery');
    expect(flows.state.redirect).toBe('/order/actions/delivery');
    expect(flows.state.basket?.deliverymode).toBe('pickup');
  });

  it('does not ask for the time in builds that do so at checkout', async () => {
    TestBed.inject(ENVIRONMENT).timeSelectionAtCheckout = true;
    await flows.actions.createBasket(7001);
    const modal = await open({ currentMode: 'handoff' });

    await modal.press('Continue');

    // The basket already has the selected mode, so there is nothing to save and the modal closes
    // without showing the time step.
    expect(modal.close).toHaveBeenCalledExactlyOnceWith(true);
  });

  it('keeps the chosen order type if the bag is refreshed before saving', async () => {
    await flows.actions.createBasket(7001);
    // Makes the basket differ from the later choice; otherwise pickup would be the result even if
    // the choice got lost.
    await flows.actions.makeCurbside();
    const modal = await open({ currentMode: 'handoff' });
    await modal.press('Pickup');
    // Puts a new basket, still set to curbside, into the state between the choice and the saving.
    await flows.actions.getBasket(true);
    await modal.fixture.whenStable();
    await modal.press('Continue');

    await vi.waitFor(() => expect(flows.state.basket?.deliverymode).toBe('pickup'));
  });

  it.each([
    { order: 'curbside', then: 'pickup' },
    { order: 'dispatch', then: 'dispatch' },
  ] as const)('if a dish is not available for $order, continues with $then', async (row) => {
    await flows.actions.createBasket(7001);
    TestBed.inject(StoreHandle).dispatch(setBasketHandoffMode(row.order));
    // The fake only records how the modal would be opened. Its second argument holds the settings,
    // and the test opens the real modal with them.
    guest.overlays.show.mockResolvedValueOnce(true);
    const modals = TestBed.runInInjectionContext(() => new SharedComponentService());
    await modals.resolveUnavailability({ because: 'handoff', note: '' });
    const modal = await open(guest.overlays.show.mock.lastCall?.[1]);

    await modal.press('Continue');

    // ASAP belongs to the time step, so seeing it means that the handoff mode has been accepted.
    await vi.waitFor(() => expect(modal.text()).toContain('ASAP'));
    expect(flows.state.basket?.deliverymode).toBe(row.then);
  });

  it('continues from handoff mode to order time, and back', async () => {
    await flows.actions.createBasket(7001);
    await flows.actions.makeCurbside();
    const modal = await open({ currentMode: 'handoff' });

    await modal.press('Continue');
    // The summary in the time step names the mode and the restaurant, so it shows which mode was
    // taken over.
    expect(modal.text()).toMatch(/Curbside\s*Market Street/);
    expect(flows.state.basket?.deliverymode).toBe('curbside');

    // Curbside is already saved at this point. Going back must still allow another choice, which
    // then replaces it.
    await modal.press('Back');
    await modal.press('Pickup');
    await modal.press('Continue');
    await vi.waitFor(() => expect(modal.text()).toMatch(/Pickup\s*Market Street/));
  });
});
