/*
 * Checks the waitlist form on a rendered screen, from what the guest types to the requests sent
 * and the state saved. A fake server answers by call, and a later answer to the same call replaces
 * the earlier one, which is how tests change the restaurant or make a request fail. Waitlist
 * details without an id are a draft for joining, and those with an id are a party already in line,
 * so setting them decides whether the form joins or edits. The clock is fixed, because the
 * restaurant's hours decide whether guests can join.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { PendingPayment } from '../../api/store-actions/pending-payment';
import { OrderRecovery } from '../../api/store-actions/order-recovery';
import { setUpFakeApi, signInAs } from '../../api/testing/set-up-api';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import type { FakeServer } from '../../api/testing/fake-server';
import {
  setBasket,
  setLocation,
  setReopenedOrder,
} from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aBasket, aGroupOrder, aLine, aRestaurant, openOn } from '../../core/testing/records';
import { clock } from '../../core/time/clock';
import { User } from '../../core/user/user';
import type { ListedParty } from '../../core/waitlist/waitlist-party';
import { AccountService } from '../../shared/account/account.service';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen, Screen } from '../../shared/testing/open-screen';
import { mergePartyUpdate } from '../news/party-news';
import { SelectedWaitlist } from '../selected-waitlist';
import { WaitlistFormComponent } from './waitlist-form.component';

const parties = '/olo-engage/guest/waitlist';
const restaurantCall = 'GET /stores/by-id-ref-or-slug/7001';

/**
 * Covers parties of three. The form starts with two guests by default, so tests press "Increase
 * Quantity" once before they expect this wait time.
 */
const waitsUpTo = (maxWait: number) => [{ partySize: 3, minWait: 10, maxWait }];
/**
 * Day 10 matches the fixed clock, which is 09:00 at this restaurant: 14:00 UTC less five hours. It
 * is thus open by default, from 07:00 to 14:30, but not yet when `opens` is 11:00.
 */
const currentRestaurant = (opens = '07:00') => ({
  ...{ id: 7001, name: 'Market Street', utcoffset: -5 },
  cuvel: { oloEngageMerchantId: 'm-1', waitTimes: waitsUpTo(20) },
  calendars: [{ type: 'business', ranges: [openOn(10, opens, '14:30')] }],
});

describe('the waitlist form', () => {
  let server: FakeServer;
  let overlays: FakeOverlays;

  beforeEach(() => {
    overlays = setUpOverlays();
    server = setUpFakeApi();
    // The catch-all route lets the form navigate to `/waitlist` or `/waitlist/change` without
    // loading those pages.
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        { provide: OrderRecovery, useValue: { find: async () => true } },
      ],
    });
    clock.set(Date.parse('2026-03-10T14:00:00Z'));
    // The saved wait times are days old.
    const known = { oloEngageMerchantId: 'm-1', waitTimes: waitsUpTo(90) };
    // The saved maximum of 90 minutes differs from the server's 20, so the text shows which of the
    // two the form used.
    TestBed.inject(StoreHandle).dispatch(setLocation(aRestaurant({ cuvel: known })));
    server.answer(restaurantCall, currentRestaurant());
    server.answer('GET /olo/restaurants/7001/menu', { id: 7001, categories: [] });
    server.answer('GET /olo-engage/host/waitlist/sections/m-1', {
      sections: [{ section_name: 'High Chair' }, { section_name: 'Booth' }],
    });
    server.answer(`POST ${parties}`, {
      party: { id: 'pa-1', status: 'WAITING', party_size: 3 },
      position: { waitlist_position: 4 },
    });
  });

  afterEach(() => clock.reset());

  const state = () => TestBed.inject(StoreHandle).getValue();
  const sent = (method: string) =>
    server.requests.filter(({ call }) => call.startsWith(method)).map(({ body }) => body);

  it('joining asks before emptying the bag, then adds the party', async () => {
    TestBed.inject(StoreHandle).dispatch(setBasket(aBasket()));
    const form = await openScreen(WaitlistFormComponent);
    await form.press('Increase Quantity');
    await vi.waitFor(() => expect(form.text()).toContain('10 - 20 min'));
    await form.press('High Chair');
    await form.press('Get In Line');
    expect(form.text()).toContain('Please enter a First Name');
    await form.fill('First Name', ' Mary-Kate');
    await form.fill('Last Name', "O'Neil ");
    await form.fill('Email', 'mk@example.com');
    await form.fill('Phone', '1 217 555 0143');

    // Declines the question once. Nothing may be sent and the bag must survive, and the next press
    // then gets the default answer, which confirms.
    overlays.confirm.mockResolvedValueOnce(false);
    await form.press('Get In Line');
    expect(sent('POST')).toEqual([]);
    expect(state().appState.basket).toBeDefined();

    await form.press('Get In Line');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/waitlist'));
    // Compared with `toEqual`, so an unexpected extra value would fail too. The chosen section
    // appears twice, as the `highChair` flag and as "Highchair" in the custom fields. The names
    // have lost their outer spaces, and the phone number is in international format.
    expect(sent('POST')).toEqual([
      {
        firstName: 'Mary-Kate',
        lastName: "O'Neil",
        name: "Mary-Kate O'Neil",
        phone: '+12175550143',
        email: 'mk@example.com',
        party_size: 3,
        specialRequests: { wheelchairAccessible: false, highChair: true, patioSeating: false },
        custom_fields: { special_request: ['Highchair'] },
        merchant_id: 'm-1',
      },
    ]);
    // Combines three sources: the party in the answer, its separate `position`, and what the form
    // already knew, such as the restaurant and the last name.
    expect(state().localAppState.waitlistDetails).toMatchObject({
      id: 'pa-1',
      lastName: "O'Neil",
      waitlist_position: 4,
      location: { name: 'Market Street' },
    });
    expect(state().appState.basket).toBeUndefined();
  });

  // At 09:00 local time, hours from 11:00 mean closed. A 404 sends the guest to choose another
  // restaurant, but a 500 proves nothing about the restaurant, so the button stays usable.
  it.each([
    {
      what: 'is now closed',
      answer: currentRestaurant('11:00'),
      text: 'Location closed for joining',
    },
    { what: 'no longer exists', answer: {}, status: 404, page: '/waitlist/change' },
    { what: 'fails to load', answer: {}, status: 500, button: 'Get In Line' },
  ])(
    'the form ignores the saved wait time when the restaurant $what',
    async ({ answer, status, text = '', page = '/', button }) => {
      server.answer(restaurantCall, answer, status);
      const form = await openScreen(WaitlistFormComponent);
      await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(page));
      await vi.waitFor(() => expect(form.text()).toContain(text));
      expect(form.text()).not.toContain('90 min');
      if (button) expect(form.find(button)?.disabled).toBe(false);
    },
  );

  it.each([{ role: 'joining' }, { role: 'editing', id: 'pa-1' }])(
    'returning to the app while $role shows the current wait time and keeps the input',
    async ({ id }) => {
      TestBed.inject(LocalAppStateActions).setWaitlistDetails({ id, party_size: 2 });
      const form = await openScreen(WaitlistFormComponent);
      await form.press('Increase Quantity');
      await form.press('High Chair');
      await vi.waitFor(() => expect(form.text()).toContain('10 - 20 min'));
      const returnToApp = () => document.dispatchEvent(new Event('visibilitychange'));

      const cuvel = { oloEngageMerchantId: 'm-1', waitTimes: waitsUpTo(75) };
      server.answer(restaurantCall, { ...currentRestaurant(), cuvel });
      returnToApp();
      await vi.waitFor(() => expect(form.text()).toContain('10 - 75 min'));

      // While the form opens, a 404 leads to another page, but here the guest is already filling
      // it in. The form must stay, with the last known wait time and the input.
      server.answer(restaurantCall, {}, 404);
      returnToApp();
      // Waiting for the follow-up call and its end gives an unwanted redirect time to happen.
      // Without that, the checks below could pass too early.
      await vi.waitFor(() => expect(server.requests.at(-1)?.call).toContain('byslug'));
      await waitForRequests();
      expect(TestBed.inject(Router).url).toBe('/');
      expect(form.text()).toContain('10 - 75 min');
      expect(sizeIn(form)).toBe(3);
      expect(form.find('High Chair')?.ariaPressed).toBe('true');
    },
  );

  it("opening another menu keeps the party's restaurant", async () => {
    signInAs(new User({ firstName: 'José', email: 'jose@example.com', phone: '2175550143' }));
    const location = aRestaurant({
      ...{ id: 7002, name: 'Foundry Row', cuvel: { oloEngageMerchantId: 'm-2' } },
    });
    const actions = TestBed.inject(LocalAppStateActions);
    actions.setWaitlistDetails({ party_size: 4, location: { ...location } });
    // The restaurant chosen in the store is still 7001, while the party belongs to 7002. Loading
    // 7002 fails, so the name and `m-2` must come from the location saved with the party.
    server.answer('GET /stores/by-id-ref-or-slug/7002', {}, 500);
    const form = await openScreen(WaitlistFormComponent);
    expect(form.text()).toContain('Foundry Row');

    await form.press('Get In Line');
    await vi.waitFor(() => expect(sent('POST')).toMatchObject([{ merchant_id: 'm-2' }]));
  });

  // A saved request is dropped once the form knows that the same restaurant has no such section.
  // It is kept while the sections are unknown, as after a 500, or when the party moves to another
  // restaurant.
  it.each([
    { outcome: 'is sent', what: "can't load its sections", status: 500 },
    { outcome: 'is sent', what: 'replaces one without that section', moves: true },
    { outcome: 'is left out', what: 'lacks that section' },
  ])(
    "an earlier party's request $outcome if the restaurant $what",
    async ({ outcome, status = 200, moves = false }) => {
      // Taken from the title, so the expectation and the name of the test can't drift apart.
      const isSent = outcome === 'is sent';
      const sections = [{ section_name: 'High Chair' }];
      server.answer('GET /olo-engage/host/waitlist/sections/m-1', { sections }, status);
      signInAs(new User({ firstName: 'José', email: 'jose@example.com', phone: '2175550143' }));
      const custom_fields = { special_request: ['Wheelchair Accessible'] };
      TestBed.inject(LocalAppStateActions).setWaitlistDetails({ party_size: 2, custom_fields });
      const form = await openScreen(WaitlistFormComponent);
      expect(form.text().includes('High Chair')).toBe(status === 200);
      if (moves) {
        const cuvel = { oloEngageMerchantId: 'm-2' };
        // The sections were loaded for `m-1` and say nothing about `m-2`, so the request must not
        // be dropped on their account.
        await TestBed.inject(SelectedWaitlist).choose(aRestaurant({ id: 7002, cuvel }));
      }
      await form.press('Get In Line');

      await vi.waitFor(() => expect(sent('POST')).toHaveLength(1));
      expect(sent('POST')).toMatchObject([{ specialRequests: { wheelchairAccessible: isSent } }]);
      // Checks for the key itself, because a left-out request sends no `custom_fields` at all.
      // `Object` gives `in` an object to search, whatever the type of the body.
      expect('custom_fields' in Object(sent('POST')[0])).toBe(isSent);
    },
  );

  it('joining with a bag that has become an order opens that order', async () => {
    signInAs(new User({ firstName: 'José', email: 'jose@example.com', phone: '2175550143' }));
    TestBed.inject(StoreHandle).dispatch(setBasket(aBasket()));
    // The saved payment and the refused basket together tell the app that the bag has become an
    // order, which it must show instead of joining.
    TestBed.inject(PendingPayment).save();
    server.answer('GET /olo/baskets/bk-1', { num: 209, message: 'It has ended.' }, 400);
    const form = await openScreen(WaitlistFormComponent);
    await form.press('Get In Line');

    await vi.waitFor(() => expect(overlays.alertFailure).toHaveBeenCalledOnce());
    expect(overlays.alertFailure.mock.lastCall).toMatchObject([
      { message: expect.stringContaining("Here's your order") },
    ]);
    expect(sent('POST')).toEqual([]);
  });

  it('joining with a modified order in the bag warns that it stays canceled', async () => {
    signInAs(new User({ firstName: 'José', email: 'jose@example.com', phone: '2175550143' }));
    const store = TestBed.inject(StoreHandle);
    store.dispatch(setBasket(aBasket({ products: [aLine()] })));
    // Marks the bag as a reopened order, which adds the sentence about the canceled order to the
    // question about emptying the bag.
    store.dispatch(setReopenedOrder(true));
    const form = await openScreen(WaitlistFormComponent);
    await form.press('Get In Line');

    await vi.waitFor(() =>
      expect(overlays.questions).toMatchObject([
        {
          description: expect.stringMatching(/your bag will be emptied\. The order .* canceled\./),
        },
      ]),
    );
  });

  it("joining removes a participant's items from the group order", async () => {
    signInAs(new User({ firstName: 'José', email: 'jose@example.com', phone: '2175550143' }));
    const products = [8, 9].map((id) => aLine({ id, recipient: 'José' }));
    const basket = aBasket({ products });
    TestBed.inject(StoreHandle).dispatch(setBasket(basket));
    const actions = TestBed.inject(LocalAppStateActions);
    actions.setGroupOrder(aGroupOrder({ basket }));
    actions.setOwnLines(basket.products.slice(0, 1));
    const form = await openScreen(WaitlistFormComponent);
    await form.press('Get In Line');

    await vi.waitFor(() => expect(state().localAppState.waitlistDetails?.id).toBe('pa-1'));
    await vi.waitFor(() => expect(server.count('DELETE /olo/baskets/bk-1/products/8')).toBe(1));
    expect(sent('DELETE')).toHaveLength(1);
  });

  it('a phone number that the platform rejects shows the field to signed-in guests', async () => {
    signInAs(new User({ firstName: 'José', email: 'jose@example.com', phone: '2175550100' }));
    const form = await openScreen(WaitlistFormComponent);
    // The account supplies the number, so the form hides the field until the platform rejects it.
    expect(form.find('Phone')).toBeUndefined();
    server.answer(`POST ${parties}`, { validation_errors: { phone: ['is invalid'] } }, 422);
    await form.press('Get In Line');
    await vi.waitFor(() => expect(form.text()).toContain('Please enter a valid Phone Number'));
    expect(overlays.alertFailure).not.toHaveBeenCalled();

    server.answer(`POST ${parties}`, { party: { id: 'pa-1', status: 'WAITING', party_size: 2 } });
    await form.fill('Phone', '2175550143');
    await form.press('Get In Line');
    await vi.waitFor(() => expect(state().localAppState.waitlistDetails?.id).toBe('pa-1'));
  });

  it('a new name in the account replaces the old one, but not the typed phone number', async () => {
    const dana = { userId: 'us-1', firstName: 'Dana', lastName: 'Reyes', email: 'd@example.com' };
    signInAs(new User(dana));
    const form = await openScreen(WaitlistFormComponent);
    // Typed because the account has no phone number, so the refreshed account below must not erase
    // it.
    await form.fill('Phone', '2175550143');
    signInAs(new User({ ...dana, firstName: 'Daniela' }));
    await form.fixture.whenStable();
    expect(form.text()).toContain('Daniela Reyes');

    await form.press('Get In Line');
    await vi.waitFor(() =>
      expect(sent('POST')).toMatchObject([{ firstName: 'Daniela', phone: '+12175550143' }]),
    );
  });

  it('a lost response warns the guest before they join twice', async () => {
    signInAs(new User({ firstName: 'José', email: 'jose@example.com', phone: '2175550143' }));
    const form = await openScreen(WaitlistFormComponent);
    // A 504 leaves open whether the platform added the party, so the guest must be warned before a
    // second request.
    server.answer(`POST ${parties}`, {}, 504);
    let close!: (confirmed: boolean) => void;
    // Keeps the dialog open until `close` is called, so the state can be checked while the guest
    // is still reading. The promise runs its callback at once, so `close` is set before the press.
    overlays.confirm.mockReturnValueOnce(new Promise((resolve) => (close = resolve)));
    await form.press('Get In Line');

    const description = 'Waitlist.maybe_in_line';
    await vi.waitFor(() =>
      expect(overlays.confirm).toHaveBeenCalledWith(expect.objectContaining({ description })),
    );
    expect(sent('POST')).toHaveLength(1);
    expect(overlays.alertFailure).not.toHaveBeenCalled();

    // After a reload, the app warns again until the guest has read it.
    const warnsAfterReload = () => state().localAppState.isJoiningWaitlist;
    expect(warnsAfterReload()).toBe(true);
    close(true);
    await vi.waitFor(() => expect(warnsAfterReload()).toBeUndefined());
  });

  it('signing out clears the contact details', async () => {
    const dana = new User({
      userId: 'us-1',
      userguid: 'us-1',
      firstName: 'Dana',
      phone: '2175550143',
    });
    signInAs(dana);
    const actions = TestBed.inject(LocalAppStateActions);
    actions.setWaitlistDetails({ firstName: 'Dana', phone: '+12175550143', party_size: 2 });
    signInAs();
    const form = await openScreen(WaitlistFormComponent);
    expect(form.find<HTMLLabelElement>('Phone')?.control).toMatchObject({ value: '' });

    // The details of the next guest are kept for their next visit.
    actions.setWaitlistDetails({ id: 'pa-2', firstName: 'Kim', party_size: 2 });
    await form.fixture.whenStable();
    // The id is gone, as after leaving the list, but these details stay, since they don't belong
    // to the user who signed out.
    actions.setWaitlistDetails({ firstName: 'Kim', party_size: 2 });
    await form.fixture.whenStable();
    expect(form.find<HTMLLabelElement>('First Name')?.control).toMatchObject({ value: 'Kim' });
  });

  it("signing out keeps the party, but hides the user's contact details", async () => {
    const dana = new User({ userId: 'us-1', firstName: 'Dana', phone: '2175550143' });
    signInAs(dana);
    const known = { firstName: 'Dana', phone: '+12175550143', email: 'dana@example.com' };
    const party = { id: 'pa-1', status: 'WAITING' as const, party_size: 4, ...known };
    TestBed.inject(LocalAppStateActions).setWaitlistDetails(party);
    const form = await openScreen(WaitlistFormComponent);
    expect(form.text()).toContain('Dana');

    await TestBed.inject(AccountService).signOut();
    await form.fixture.whenStable();
    expect(form.text()).not.toMatch(/dana|5550143|555-0143/i);
    expect(sizeIn(form)).toBe(4);

    // The platform still returns them.
    const { waitlistDetails } = state().localAppState;
    // Spreads the original party, so the answer includes the contact details again. The merge must
    // take over the news without restoring them.
    const response = { ...party, status: 'CHECKED_IN' as const, waitlist_position: 1 };
    const updated = mergePartyUpdate(waitlistDetails as ListedParty, response);
    expect(JSON.stringify(updated)).not.toMatch(/dana|5550143/i);

    signInAs(dana);
    await form.fixture.whenStable();
    expect(form.text()).toContain('Dana');
  });

  // Used by earlier tests too, which works because test bodies run after the whole `describe`
  // callback. `parseInt` reads the leading number and ignores the text after it.
  const sizeIn = ({ element }: Screen) =>
    parseInt(element.querySelector('app-waitlist-party')!.textContent);
  const firstNameIn = (form: Screen) =>
    (form.find<HTMLLabelElement>('First Name')?.control as HTMLInputElement).value;

  it('choosing another restaurant keeps what the guest entered, until they have joined', async () => {
    const form = await openScreen(WaitlistFormComponent);
    await form.press('Increase Quantity');
    await form.fill('First Name', 'Kim');
    // Leaves the screen as navigation would, so the input has to outlive the component.
    form.fixture.destroy();
    await TestBed.inject(SelectedWaitlist).choose(aRestaurant({ id: 7002, name: 'Foundry Row' }));

    const next = await openScreen(WaitlistFormComponent);
    expect(next.text()).toContain('Foundry Row');
    expect(sizeIn(next)).toBe(3);
    expect(firstNameIn(next)).toBe('Kim');

    const actions = TestBed.inject(LocalAppStateActions);
    // An id means that the guest has joined, which ends the kept input. The later form must
    // therefore start from the saved 4 and Lee, not from 3 and Kim.
    actions.setWaitlistDetails({ id: 'pa-1', party_size: 4 });
    await next.fixture.whenStable();
    next.fixture.destroy();
    actions.setWaitlistDetails({ firstName: 'Lee', party_size: 4 });
    const later = await openScreen(WaitlistFormComponent);
    expect(sizeIn(later)).toBe(4);
    expect(firstNameIn(later)).toBe('Lee');
  });

  it('signing in or an expired session keeps what was entered, signing out clears it', async () => {
    const dana = new User({
      ...{ userId: 'us-1', userguid: 'us-1', phone: '2175550143' },
      firstName: 'Dana',
    });
    const form = await openScreen(WaitlistFormComponent);
    signInAs(dana);
    await form.fixture.whenStable();
    await form.press('Increase Quantity');
    expect(sizeIn(form)).toBe(3);
    // Acts as an expired session: the user is gone without `AccountService.signOut`. The input
    // stays, including the name that came from the account.
    signInAs();
    await form.fixture.whenStable();
    expect(sizeIn(form)).toBe(3);
    expect(firstNameIn(form)).toBe('Dana');

    signInAs(dana);
    await form.fixture.whenStable();
    await TestBed.inject(AccountService).signOut();
    await form.fixture.whenStable();
    // Back to the default party size of two, since signing out on purpose discards the input.
    expect(sizeIn(form)).toBe(2);
    expect(firstNameIn(form)).toBe('');
  });

  it('a new place on the waitlist keeps the changes in the form', async () => {
    const party = { id: 'pa-1', status: 'WAITING' as const, party_size: 2, waitlist_position: 4 };
    const actions = TestBed.inject(LocalAppStateActions);
    actions.setWaitlistDetails(party);
    const form = await openScreen(WaitlistFormComponent);
    expect(form.find('Update')?.disabled).toBe(true);
    await form.press('Increase Quantity');
    // A status update arrives while the larger party size is still unsaved.
    actions.setWaitlistDetails({ ...party, waitlist_position: 3 });
    // The answer copies place 4 from `party`, so place 3 in the store shows that the newer value
    // wasn't overwritten.
    server.answer(`PATCH ${parties}/pa-1`, { party: { ...party, party_size: 3 } });
    await form.press('Update');

    await vi.waitFor(() =>
      expect(state().localAppState.waitlistDetails).toMatchObject({
        party_size: 3,
        waitlist_position: 3,
      }),
    );
    // Sends the changed size, and null to express that no special request is chosen.
    expect(sent('PATCH')).toEqual([{ party_size: 3, custom_fields: { special_request: null } }]);
  });
});
