import { TestBed } from '@angular/core/testing';
import { BasketActions } from '../../api/store-actions/basket-actions';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { ENVIRONMENT } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';
import { refreshTimeSignals } from '../../core/time/present';
import { openScreen } from '../../shared/testing/open-screen';
import type { ModeSelectionSettings } from '../shared-component.service';
import { bacon, fillBag, frenchToast } from '../testing/fill-bag';
import { FakeGuest } from '../testing/fake-guest';
import { CustomModeSelectionComponent } from './custom-mode-selection.component';

const hour = 3_600_000;
const toast = 70011401;

describe('the window for handoff mode and order time', () => {
  const flows = setUpLocalPlatform();
  let guest: FakeGuest;

  beforeEach(() => (guest = new FakeGuest()));

  const bag = () => flows.state.basket?.products.map(({ name }) => name);
  const chosenTime = () =>
    TestBed.inject(StoreHandle).getValue().localAppState.selectedOrderTime?.valueOf();

  /** The window as a guest sees and uses it. */
  async function open(settings: ModeSelectionSettings = {}) {
    const close = vi.fn<(saved?: boolean) => void>();
    const window = await openScreen(CustomModeSelectionComponent, { ...settings, close });
    return Object.assign(window, { close });
  }

  it('has the first free time one tap away', async () => {
    await flows.actions.createBasket(7001);
    const window = await open();

    await window.press('9:30 AM');
    await window.press('Continue');

    await vi.waitFor(() => expect(window.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.timewanted?.format('HH:mm')).toBe('09:30');
    expect(chosenTime()).toBe(flows.state.basket?.timewanted?.valueOf());
  });

  it('goes with a bag that has ended while the guest was away', async () => {
    await flows.actions.createBasket(7001);
    const window = await open();
    TestBed.inject(BasketActions).expire();
    await vi.waitFor(() => expect(window.close).toHaveBeenCalledWith(false));
  });

  it('says when a closed restaurant takes orders again, and has that time ready', async () => {
    flows.setTime(breakfast + 9 * hour);
    await flows.actions.createBasket(7001);
    const window = await open();

    expect(window.text()).toContain('Online ordering starts at 7:15 AM tomorrow');
    await window.press('Continue');

    await vi.waitFor(() => expect(window.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.timewanted?.format('DD HH:mm')).toBe('11 07:15');
  });

  it('offers "as soon as possible" once the restaurant opens, and leaves it to the guest', async () => {
    flows.setTime(breakfast - 2.5 * hour);
    await flows.actions.createBasket(7001);
    const window = await open();

    flows.setTime(breakfast - 1.9 * hour);
    refreshTimeSignals();
    await window.fixture.whenStable();
    expect(window.find('Continue')?.disabled).toBe(true);
    await window.press('ASAP');
    await window.press('Continue');

    await vi.waitFor(() => expect(window.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.inASAPMode()).toBe(true);
  });

  it.each(['ASAP', '1:30 PM'])(
    'leaves it to the guest what comes after %s is over',
    async (time) => {
      flows.setTime(breakfast + 4 * hour);
      await flows.actions.createBasket(7001);
      const window = await open();
      expect(window.text()).toContain('1:30 PM');
      await window.press(time);

      flows.setTime(breakfast + 6 * hour);
      refreshTimeSignals();
      await window.fixture.whenStable();
      expect(window.text()).toContain('Online ordering starts at 7:15 AM tomorrow');
      expect(window.find('Continue')?.disabled).toBe(true);
      await window.press('Schedule Ahead');
      expect(window.text()).toContain('Tomorrow, March 11th');
      await window.press('Continue');

      await vi.waitFor(() => expect(window.close).toHaveBeenCalledWith(true));
      expect(flows.state.basket?.timewanted?.format('DD HH:mm')).toBe('11 07:15');
    },
  );

  it('has all times of the next open day where no other can be chosen', async () => {
    TestBed.inject(ENVIRONMENT).canSelectFutureDay = false;
    flows.setTime(breakfast + 9 * hour);
    await flows.actions.createBasket(7001);
    const window = await open();

    expect(window.text()).toContain('Tomorrow, March 11th');
    expect(window.text()).not.toContain('March 12th');
    await window.select('Time', '12:00 PM');
    await window.press('Continue');

    await vi.waitFor(() => expect(window.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.timewanted?.format('DD HH:mm')).toBe('11 12:00');
  });

  it('stays open and remembers nothing when "as soon as possible" is refused', async () => {
    await flows.actions.createBasket(7001);
    flows.refuse('DELETE /olo/baskets/*/timewanted', 400, { message: 'The kitchen is full.' });
    const window = await open();

    await window.press('Continue');
    await vi.waitFor(() => expect(window.text()).toContain('The kitchen is full.'));

    expect(window.close).not.toHaveBeenCalled();
    expect(chosenTime()).toBeUndefined();
    expect(window.text()).toContain('We are not currently accepting ASAP orders.');
    // A later time is for the guest to choose.
    expect(window.find('Continue')?.disabled).toBe(true);
    await window.press('9:30 AM');
    await window.press('Continue');
    await vi.waitFor(() => expect(window.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.timewanted?.format('HH:mm')).toBe('09:30');
  });

  it('still has "as soon as possible" when the server was in trouble', async () => {
    await flows.actions.createBasket(7001);
    const message = 'Out of memory.';
    for (const _ of [1, 2]) flows.refuse('DELETE /olo/baskets/*/timewanted', 500, { message });
    flows.refuse('GET /olo/baskets/*', 500);
    const window = await open();

    await window.press('Continue');
    await vi.waitFor(() => expect(window.text()).toContain('Out of memory.'));
    await window.press('Continue');

    await vi.waitFor(() => expect(window.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.inASAPMode()).toBe(true);
  });

  it('shows that it saves until the answer is there', async () => {
    await flows.actions.createBasket(7001);
    flows.delay('DELETE /olo/baskets/*/timewanted', 300);
    const window = await open();
    const isCovered = TestBed.inject(StoreHandle).localAppState.loading;

    void window.press('Continue');

    await vi.waitFor(() => expect(isCovered()).toBe(true));
    expect(window.close).not.toHaveBeenCalled();
    await vi.waitFor(() => expect(window.close).toHaveBeenCalledExactlyOnceWith(true));
    expect(isCovered()).toBe(false);
  });

  it('takes out only the items that a refused time names', async () => {
    await fillBag(frenchToast, toast, bacon);
    const window = await open();

    await window.press('Schedule Ahead');
    await window.select('Time', '12:00 PM');
    await window.press('Continue');
    await vi.waitFor(() => expect(bag()).toEqual(['Toast', 'Bacon']));

    expect(guest.windows).toEqual(['Alert: French Toast is not available at this time.']);
    expect(window.close).not.toHaveBeenCalled();
    await window.press('Continue');
    await vi.waitFor(() => expect(window.close).toHaveBeenCalledWith(true));
    expect(flows.state.basket?.timewanted?.format('HH:mm')).toBe('12:00');
  });

  it('leaves for the finder when the food is to be brought', async () => {
    await flows.actions.createBasket(7001);
    const window = await open({ currentMode: 'handoff' });

    await window.press('Delivery');
    await window.press('Continue');

    expect(window.close).toHaveBeenCalledExactlyOnceWith(false);
    expect(guest.address).toBe('/order/actions/delivery');
    expect(flows.state.redirect).toBe('/order/actions/delivery');
    expect(flows.state.basket?.deliverymode).toBe('pickup');
  });

  it('leaves the time for later in builds that ask for it at checkout', async () => {
    TestBed.inject(ENVIRONMENT).timeSelectionAtCheckout = true;
    await flows.actions.createBasket(7001);
    const window = await open({ currentMode: 'handoff' });

    await window.press('Continue');

    expect(window.close).toHaveBeenCalledExactlyOnceWith(true);
  });

  it('keeps the chosen order type when the bag is refreshed before it is saved', async () => {
    await flows.actions.createBasket(7001);
    await flows.actions.makeCurbside();
    const window = await open({ currentMode: 'handoff' });
    await window.press('Pickup');
    await flows.actions.getBasket(true);
    await window.fixture.whenStable();
    await window.press('Continue');

    await vi.waitFor(() => expect(flows.state.basket?.deliverymode).toBe('pickup'));
  });

  it('goes from how to when, and back', async () => {
    await flows.actions.createBasket(7001);
    await flows.actions.makeCurbside();
    const window = await open({ currentMode: 'handoff' });

    await window.press('Continue');
    expect(window.text()).toMatch(/Curbside\s*Market Street/);
    expect(flows.state.basket?.deliverymode).toBe('curbside');

    await window.press('Back');
    await window.press('Pickup');
    await window.press('Continue');
    await vi.waitFor(() => expect(window.text()).toMatch(/Pickup\s*Market Street/));
  });
});
