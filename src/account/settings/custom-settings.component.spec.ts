/*
 * Tests the account settings page together with its sections, using a local platform whose calls
 * can be refused, answered or recorded through `flows`. Before each test a user signs in, and
 * overlays and the device are replaced by fakes. The tests press controls by their visible labels,
 * wait for a section to show the outcome, and then compare the state or the requests. Refusals and
 * prepared answers have to be set before the action that triggers the call.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { signInAs } from '../../api/testing/set-up-api';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { ENVIRONMENT, libraryEnvironment } from '../../core/config/environment';
import { Restaurant } from '../../core/restaurant/restaurant';
import { authenticate } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { Profile } from '../../core/user/profile';
import { User } from '../../core/user/user';
import { bacon, fillBag } from '../../handoff/testing/fill-bag';
import { DeviceService } from '../../shared/device/device.service';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen, Screen } from '../../shared/testing/open-screen';
import { ToastService } from '../../shared/toasts/toast.service';
import { CustomSettingsComponent } from './custom-settings.component';

/**
 * These strings name the calls to refuse, answer or inspect. A `*` stands for the part of the path
 * that varies.
 */
const addresses = 'GET /olo/users/userdeliveryaddresses';
const cards = 'GET /olo/users/billingaccounts';
const profile = 'PUT /profiles';
const restaurant = 'GET /stores/by-id-ref-or-slug/*';

describe('the account settings', () => {
  beforeEach(() => {
    // This hook is registered ahead of `setUpLocalPlatform`, so the flags are set before any hook
    // which that helper registers.
    Object.assign(libraryEnvironment, { supportsCuvelMFA: true, salesForceProfile: true });
  });
  const flows = setUpLocalPlatform();
  let overlays: FakeOverlays;
  let opened: string[];

  beforeEach(async () => {
    opened = [];
    overlays = setUpOverlays();
    // Records the addresses instead of opening them, so that a test can count them.
    const device = { launchBrowser: (address: string) => void opened.push(address) };
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        { provide: DeviceService, useValue: device },
      ],
    });
    await signInDana();
  });

  // Opens the page and waits until addresses, cards and the favorite restaurant are there. Tests
  // that refuse one of these loads open the screen directly instead, as this wait would time out.
  async function open(): Promise<Screen> {
    const page = await openScreen(CustomSettingsComponent);
    await vi.waitFor(() => {
      expect(flows.state.addresses).toBeDefined();
      expect(flows.state.billingAccounts).toBeDefined();
      expect(section(page, 'favorite-restaurant')).toContain('40 Market St');
    });
    return page;
  }

  // Collapses whitespace, so that expected texts don't depend on line breaks in the templates. The
  // name is put into a selector, so it may go on with a combinator, as the test of the saved cards
  // does.
  const section = (page: Screen, name: string) =>
    page.element.querySelector(`app-${name}`)!.textContent.replace(/\s+/g, ' ');
  // Checks repeatedly until the text appears, because sections change after requests that the
  // tests don't await directly.
  const says = (page: Screen, name: string, text: string) =>
    vi.waitFor(() => expect(section(page, name)).toContain(text));

  it('reload everything that failed to load', async () => {
    // The restaurant fails in the section's own resource and the addresses fail in the page's
    // `load`, so this covers both ways of retrying.
    for (const call of [addresses, restaurant]) flows.refuse(call, 503);
    const page = await openScreen(CustomSettingsComponent);
    await says(page, 'favorite-restaurant', 'This could not be loaded');
    await vi.waitFor(() => expect(page.text()).toContain('Some of your account'));

    await page.press('Try again');
    await says(page, 'favorite-restaurant', '40 Market St');
    await says(page, 'saved-addresses', '8 Ferry Lane');
    // The page clears this message at the start of a reload and sets it again if one of the loads
    // is rejected.
    expect(page.text()).not.toContain('Some of your account');
  });

  it('do not say that there is no favorite restaurant while loading has failed', async () => {
    flows.refuse('GET /profiles', 503);
    flows.refuse('GET /olo/users/favelocations', 503);
    // Without a reference in the profile, the section falls back to the list of favorites. That
    // list was refused too, so it stays undefined, which means "not known yet" and not "no
    // favorite".
    const user = new User({ ...flows.state.authentication!, favouriteLocationExtrefs: null });
    TestBed.inject(StoreHandle).dispatch(authenticate(user));
    const page = await openScreen(CustomSettingsComponent);
    await vi.waitFor(() => expect(page.text()).toContain('Some of your account'));
    expect(section(page, 'favorite-restaurant')).not.toContain('Uh oh!');

    await page.press('Try again');
    await says(page, 'favorite-restaurant', '40 Market St');
  });

  it('save a new name, and fill it in again if saving failed', async () => {
    const page = await open();
    expect(section(page, 'my-info')).toContain('(217) 555-0143');
    expect(section(page, 'my-info')).toContain('02/14');
    const contact = page.element.querySelector<HTMLAnchorElement>('app-my-info a')?.href;
    expect(contact).toContain(`${libraryEnvironment.marketingSiteBaseUrl}/contact`);

    await page.press('Edit my info');
    expect(section(page, 'my-info')).toContain('Dana Reyes');

    const edited = { firstName: 'Dan', lastName: 'Lee' };
    // This answer stays in place for later presses, so the second attempt submits the same names
    // without another setup.
    overlays.show.mockResolvedValue(edited);
    flows.refuse(profile, 400, { message: 'Not today.' });
    await page.press('Edit my info');
    await says(page, 'my-info', 'Not today.');
    expect(section(page, 'my-info')).toContain('Dana Reyes');

    // Replaces the user with an equal copy, as a refresh would. The names that failed to save are
    // kept in the section and have to survive this.
    const refreshed = new User({ ...flows.state.authentication });
    TestBed.inject(StoreHandle).dispatch(authenticate(refreshed));
    await page.fixture.whenStable();
    await page.press('Edit my info');
    await says(page, 'my-info', 'Your profile has been updated');
    expect(section(page, 'my-info')).toContain('Dan Lee');
    // The form was opened with the names from the failed attempt, not with the saved "Dana Reyes".
    expect(overlays.show.mock.lastCall?.[1]).toMatchObject({ formData: edited });
    // Just the names were submitted, so the birthday has to be unchanged.
    expect(flows.state.authentication).toMatchObject({ birthday: '1990-02-14' });

    const otherTab = TestBed.inject(CuvelSSOProvider);
    // Changes the first name without going through this page, which still holds "Dan". The form
    // then returns "Dan" and "Reed", of which only "Reed" differs from what the page holds. So the
    // last name alone is sent, and the result is "Danny Reed". Sending both names would undo the
    // other tab's change.
    await otherTab.updateUser(new Profile({ firstName: 'Danny' }));
    overlays.show.mockResolvedValue({ firstName: 'Dan', lastName: 'Reed' });
    await page.press('Edit my info');
    await vi.waitFor(() => expect(section(page, 'my-info')).toContain('Danny Reed'));
  });

  it('show nothing of a user who logged out on another page', async () => {
    const page = await open();
    // Leaves both an error message and unsaved names behind, the two things that the next user
    // must not see.
    overlays.show.mockResolvedValueOnce({ firstName: 'Dan', lastName: 'Lee' });
    flows.refuse(profile, 400, { message: 'Not today.' });
    await page.press('Edit my info');
    await says(page, 'my-info', 'Not today.');

    await page.leave();
    // Both at once, because a page isn't rendered while another one is on top.
    signInAs();
    signInAs(new User({ userId: 'us-0002', firstName: 'Sam', lastName: 'Okar' }));
    await page.fixture.whenStable();

    expect(section(page, 'my-info')).toContain('Sam Okar');
    expect(section(page, 'my-info')).not.toContain('Not today.');
    await page.press('Edit my info');
    const formData = { firstName: 'Sam', lastName: 'Okar' };
    // The form has to start with the new user's names, so "Dan" and "Lee" are gone from the
    // section.
    expect(overlays.show.mock.lastCall?.[1]).toMatchObject({ formData });
  });

  it('save each preference at once, and reset the checkbox if this fails', async () => {
    const page = await open();
    // `control` is the checkbox that belongs to the label. The test needs the element itself to
    // compare its state after a failure.
    const email = page.find<HTMLLabelElement>('Yes, send me emails')!.control as HTMLInputElement;
    expect(email.checked).toBe(true);
    const sms = page.find<HTMLLabelElement>('Sign me up for SMS')!.control as HTMLInputElement;
    expect(sms.checked).toBe(false);

    flows.refuse(profile, 400, { message: 'Not today.' });
    email.click();
    await says(page, 'contact-preferences', 'Not today.');
    // The click unchecked the box, so it is checked again only because the failed save reset it.
    expect(email.checked).toBe(true);

    // Two quick clicks uncheck and check the box before either save has been answered. The
    // messages differ, so that waiting for the second one proves that both attempts are over.
    // Whatever the order of resets, the box must end at the saved value.
    flows.refuse(profile, 400, { message: 'Not now.' });
    flows.refuse(profile, 400, { message: 'Not ever.' });
    email.click();
    email.click();
    await says(page, 'contact-preferences', 'Not ever.');
    expect(email.checked).toBe(true);

    // No refusal is left, so this click is saved.
    email.click();
    await says(page, 'contact-preferences', 'Your profile has been updated');
    expect(email.checked).toBe(false);
    expect(flows.state.authentication).toMatchObject({ emailOptIn: false, marketingSms: false });
  });

  // Both opt-ins share one `SectionChange`. The success of the second save must not hide that the
  // first one failed.
  it('keep the error of a preference when the next one is saved', async () => {
    const page = await open();
    flows.refuse(profile, 400, { message: 'Not today.' });
    page.find<HTMLLabelElement>('Yes, send me emails')!.click();
    await page.press('Sign me up for SMS');

    // Waits for the second save to arrive first. Otherwise the error could still be visible simply
    // because nothing had replaced it yet.
    await vi.waitFor(() => expect(flows.state.authentication?.cuvel?.smsOptIn).toBe(true));
    await says(page, 'contact-preferences', 'Not today.');
    expect(section(page, 'contact-preferences')).not.toContain('has been updated');
  });

  it('recognize a preference as saved if only the response was lost', async () => {
    const page = await open();
    // The change reaches the platform but its answer doesn't reach the app, so the section has to
    // report success although the call seemed to fail.
    flows.loseAnswer(profile);
    await page.press('Yes, send me emails');
    await says(page, 'contact-preferences', 'Your profile has been updated');
    expect(flows.state.authentication).toMatchObject({ emailOptIn: false });
  });

  it('request the marketing opt-ins only when they are needed', async () => {
    const optIns = { emailMarketing: 'true', smsMarketing: 'true' };
    const page = await open();
    // Loading the page asks for the opt-ins, because the contact preferences show them.
    expect(flows.queryOf('GET /profiles')).toEqual(optIns);

    await page.press('Send me a code when I log in');
    await says(page, 'second-factor', 'Your profile has been updated');
    // The second factor has nothing to do with the opt-ins, so its save goes out without the
    // query.
    expect(flows.queryOf(profile)).toEqual({});

    await page.press('Yes, send me emails');
    await says(page, 'contact-preferences', 'Your profile has been updated');
    expect(flows.queryOf(profile)).toEqual(optIns);
  });

  it('save the opt-ins in the brand’s CRM', async () => {
    const page = await open();
    await page.press('Sign me up for SMS');
    await says(page, 'contact-preferences', 'Your profile has been updated');
    // `toEqual` also proves that the save left the birth date and the zip code in this record
    // alone.
    expect(flows.state.authentication?.cuvel).toEqual({
      ...{ emailOptIn: true, smsOptIn: true },
      ...{ dob: '1990-02-14', zipcode: '60991' },
    });
    // Sends the e-mail opt-in alone. The SMS opt-in saved just before must still be true
    // afterwards.
    await page.press('Yes, send me emails');
    await vi.waitFor(() =>
      expect(flows.state.authentication?.cuvel).toMatchObject({
        emailOptIn: false,
        smsOptIn: true,
      }),
    );
  });

  it('save whether and how a second factor is sent', async () => {
    const page = await open();
    await page.press('Send me a code when I log in');
    await says(page, 'second-factor', 'Your profile has been updated');
    await page.select('Send it by', 'Email');
    // Choosing the delivery method must keep the opt-in that was saved one step earlier.
    await vi.waitFor(() =>
      expect(flows.state.authentication).toMatchObject({
        ...{ mfaOptIn: true, mfaDeliveryPreference: 'EMAIL' },
      }),
    );
  });

  it('offer no second factor in builds with passwords', async () => {
    // Has to happen before the screen opens, because the page works out whether to offer the
    // second factor once, when it is created. `supportsCuvelMFA` is still true here, so the
    // provider alone makes the difference.
    Object.assign(TestBed.inject(ENVIRONMENT), { ssoProvider: 'PUNCHH' });
    const page = await openScreen(CustomSettingsComponent);
    expect(page.find('Send me a code when I log in')).toBeUndefined();
  });

  // One call comes from a section that saves the profile and one from a list, as both have to
  // handle a lost session alike.
  it.each([
    { press: 'Yes, send me emails', call: profile },
    { press: 'Remove 8 Ferry Lane', call: 'DELETE /olo/users/userdeliveryaddresses/*' },
  ])('show a toast if the platform has signed the user out at "$press"', async (row) => {
    const page = await open();
    // Refuses the call twice, so that a second attempt would get the same 401.
    for (const call of [row.call, row.call]) flows.refuse(call, 401);
    await page.press(row.press);
    const toasts = () => TestBed.inject(ToastService).toasts();
    // `toMatchObject` with an array of one also checks that there is a single toast, not one for
    // each refusal.
    await vi.waitFor(() =>
      expect(toasts()).toMatchObject([{ message: expect.stringContaining('been logged out') }]),
    );
    await vi.waitFor(() => expect(flows.state.authentication).toBeUndefined());
  });

  it('remove the old favorite only when the new one is saved', async () => {
    const page = await open();
    const foundryRow = new Restaurant({ id: 7002, extref: '102', name: 'Foundry Row' });
    overlays.show.mockResolvedValue(foundryRow);
    const favorites = () => flows.state.favoriteLocations?.map(({ id }) => id);

    // The new restaurant is added to the list before the profile is saved. When the profile is
    // refused, the section must stop before it deletes the old favorite, so 7001 stays in the
    // list.
    flows.refuse(profile, 400, { message: 'Not today.' });
    await page.press('Edit my Mornvale');
    await says(page, 'favorite-restaurant', 'Not today.');
    expect(section(page, 'favorite-restaurant')).toContain('40 Market St');
    expect(favorites()).toContain(7001);

    await page.press('Edit my Mornvale');
    await says(page, 'favorite-restaurant', 'Your profile has been updated');
    expect(section(page, 'favorite-restaurant')).toContain('Foundry Row');
    expect(favorites()).toContain(7002);
    expect(favorites()).not.toContain(7001);
  });

  it('delete only addresses that are exact duplicates', async () => {
    // The first two addresses differ in nothing but their id, so the second is a duplicate. The
    // third has the same street and building in another city and must be kept.
    const home = { id: 1, streetaddress: '1 Main St', building: '2', city: 'Quillhaven' };
    const deliveryaddresses = [
      { ...home, zipcode: '60991' },
      { ...home, zipcode: '60991', id: 2 },
      { ...home, zipcode: '60995', id: 3, city: 'Harrowby' },
    ];
    flows.answer(addresses, { deliveryaddresses });
    // A second answer with the same list covers another load of the addresses while the page is
    // open.
    flows.answer(addresses, { deliveryaddresses });
    let page: Screen | undefined;
    // The page opens inside the recording, because the deletion follows from loading and not from
    // a press.
    const requests = await flows.requestsOf(
      (async () => {
        page = await open();
        await says(page, 'saved-addresses', 'Harrowby');
        await waitForRequests();
      })(),
    );

    const deleted = requests.filter((request) => request.startsWith('DELETE'));
    expect(deleted).toEqual(['DELETE /olo/users/userdeliveryaddresses/2']);
  });

  it('list credit cards and gift cards separately, and remove one card', async () => {
    // All three cards share these fields, including the last digits, so the texts have to tell
    // them apart by type and balance.
    const card = { accountid: 'a', cardsuffix: '1111', removable: true, expiration: '2026-02' };
    const billingaccounts = [
      { ...card, accounttype: 'Gift Card', balance: { balance: 12.5 } },
      {
        ...card,
        accountid: 'c',
        accounttype: 'Gift Card',
        balance: { balance: 0, success: false },
      },
      { ...card, accounttype: 'CreditCard', accountid: 'b', cardtype: 'Visa' },
    ];
    // The second gift card has `success: false`, so its balance of 0 is not a real amount and must
    // not be shown as $0.00.
    flows.answer(cards, { billingaccounts });
    const page = await open();
    await says(page, 'saved-cards', 'Credit (ending in 1111)');
    expect(section(page, 'saved-cards')).toContain('Exp. 02/26 Expired');
    // The selector becomes `app-saved-cards ~ app-saved-cards`, which finds the second of two
    // sibling lists, the one with the gift cards.
    expect(section(page, 'saved-cards ~ app-saved-cards')).toContain(
      'Balance: $12.50 Gift Card (ending in 1111) Balance not available right now',
    );

    flows.refuse('DELETE /olo/users/billingaccounts/b', 400, {
      message: 'It still pays for an order.',
    });
    // Keeps the credit card in the list if the cards are loaded again after the refusal, so that
    // it can be pressed a second time.
    flows.answer(cards, { billingaccounts });
    await page.press('Remove Credit');
    await says(page, 'saved-cards', 'It still pays for an order.');
    await page.press('Remove Credit');
    await says(page, 'saved-cards', 'Your payment methods have been updated');
  });

  it('empty the bag and sign out when the user requests to delete the account', async () => {
    // The bag needs content, or the last expectation would hold without anything being emptied.
    await fillBag(bacon);
    const page = await open();
    // Records from the press until the requests have settled, since signing out goes on after the
    // state has lost its user.
    const requests = await flows.requestsOf(
      (async () => {
        await page.press('Delete My Account');
        await vi.waitFor(() => expect(flows.state.authentication).toBeUndefined());
        await waitForRequests();
      })(),
    );

    expect(requests).toContain('DELETE /profiles/logout');
    // The external form was opened exactly once.
    expect(opened).toHaveLength(1);
    expect(flows.state.basket).toBeUndefined();
  });
});
