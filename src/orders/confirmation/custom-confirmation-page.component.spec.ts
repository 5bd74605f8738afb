import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { SessionActions } from '../../api/store-actions/session-actions';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { signInAs } from '../../api/testing/set-up-api';
import { TimeWanted } from '../../core/basket/time-wanted';
import { LastSessionOrder } from '../../core/order/last-session-order';
import { Order } from '../../core/order/order';
import { setLastSessionOrder } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { refreshTimeSignals } from '../../core/time/present';
import { User } from '../../core/user/user';
import { AccountService } from '../../shared/account/account.service';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen } from '../../shared/testing/open-screen';
import { placeOrder } from '../testing/place-order';
import { CustomConfirmationPageComponent } from './custom-confirmation-page.component';

describe('the confirmation', () => {
  const flows = setUpLocalPlatform();
  let overlays: FakeOverlays;
  let signUps: unknown[][];

  beforeEach(() => {
    overlays = setUpOverlays();
    signUps = [];
    vi.stubGlobal('matchMedia', () => ({ matches: true }));
    const account = { offerSignup: async (...guest: unknown[]) => signUps.push(guest) };
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'slow', canActivate: [() => new Promise<boolean>(() => {})], children: [] },
          { path: '**', children: [] },
        ]),
        { provide: AccountService, useValue: account },
      ],
    });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  const open = () => openScreen(CustomConfirmationPageComponent);
  const forTomorrow = new TimeWanted({ year: 2026, month: 3, day: 11, hour: 9, minute: 30 });

  it('shows time, place, phone number and products, even offline', async () => {
    const { oloid } = await placeOrder();
    flows.refuse('GET /olo/orders/*', 503);

    const page = await open();

    expect(page.text()).toContain('Thanks for your order, Eva!');
    expect(page.text()).toMatch(/Your estimated pickup time: ?9:1\d AM/);
    expect(page.text()).toContain('40 Market St');
    expect(page.find<HTMLAnchorElement>('Call')?.href).toMatch(/^tel:/);
    expect(page.text()).toContain(oloid);
    expect(page.text()).toMatch(/Bacon ?\$4.50/);
    expect(page.text()).toMatch(/Order Total ?\$5/);
  });

  it.each([
    { firstname: 'Jose', greeted: 'José' },
    { firstname: 'Eva', greeted: 'Eva' },
  ])('greets José, who ordered as $firstname, as $greeted', async ({ firstname, greeted }) => {
    signInAs(new User({ userId: 'us-2', firstName: 'José', phone: '2175550166' }));
    await placeOrder({ firstname });
    expect((await open()).text()).toContain(`Thanks for your order, ${greeted}!`);
  });

  it('shows the promo code and the names of fees', async () => {
    await placeOrder({}, (actions) => actions.applyCoupon('TENPERCENT'));

    const page = await open();
    await page.press('Service Fees');
    await page.press('About Packaging');

    expect(page.text()).toMatch(/TENPERCENT ?- \$0.45/);
    expect(page.text()).toContain('Covers compostable boxes.');
  });

  it('a page that stays open below others shows the last order', async () => {
    await placeOrder();
    const page = await open();
    await page.leave();

    const { oloid } = await placeOrder({ firstname: 'Ben' }, (actions) =>
      actions.setTimeWanted(forTomorrow),
    );
    await page.comeBack();

    expect(page.text()).toContain('order, Ben!');
    expect(page.text()).toMatch(/Tomorrow, Mar 11, ?9:30 AM/);
    expect(page.text()).toContain(oloid);
  });

  it.each([
    { day: 'today', choose: async () => undefined, hasHours: true },
    {
      day: 'tomorrow',
      choose: () => flows.actions.setTimeWanted(forTomorrow),
      hasHours: false,
    },
  ])("for $day, shows today's hours: $hasHours", async ({ choose, hasHours }) => {
    await placeOrder({}, choose);
    const page = await open();
    expect(page.text().includes('7:00 AM to 2:30 PM')).toBe(hasHours);
  });

  it('tells curbside guests where to park and whom to call, until the order is canceled', async () => {
    const order = await placeOrder({}, async (actions) => {
      await actions.makeCurbside();
      const { customfields } = flows.state.basket!;
      for (const field of customfields ?? []) {
        await actions.setCustomField({ ...field, value: 'Blue Heron' });
      }
    });
    const page = await open();
    const advice = 'Please call us when you arrive. Call (217) 555-0101';
    expect(page.text()).toContain('Find the “Curbside” sign');
    expect(page.text()).toContain(advice);

    const { dispatch } = TestBed.inject(StoreHandle);
    const show = async (status: string) => {
      const orderResponse = new Order({ ...order, status });
      dispatch(setLastSessionOrder(new LastSessionOrder({ orderResponse })));
      await page.fixture.whenStable();
    };
    // The platform completes the order when it should be ready.
    await show('Completed');
    expect(page.text()).toContain(advice);
    await show('Canceled');
    expect(page.text()).not.toContain('Please call us');
  });

  it.each([
    {
      news: 'Today, Mar 11',
      happen: async () => flows.setTime(breakfast + 24 * 3_600_000),
    },
    {
      news: 'Canceled',
      happen: (order: Order) => TestBed.inject(OloOrderingService).cancelOrder(order),
    },
  ])('when the guest returns to the page, shows "$news"', async ({ news, happen }) => {
    const order = await placeOrder({}, (actions) => actions.setTimeWanted(forTomorrow));
    const page = await open();
    expect(page.text()).not.toContain(news);
    await happen(order);

    document.dispatchEvent(new Event('visibilitychange'));

    await vi.waitFor(() => expect(page.text()).toContain(news));
  });

  it('without updates, marks the status as outdated, and after a week hides it', async () => {
    await placeOrder();
    flows.setTime(breakfast + 10 * 60_000);
    flows.refuse('GET /olo/orders/*', 503);
    flows.refuse('GET /olo/orders/*', 503);
    const page = await open();
    await vi.waitFor(() => expect(page.text()).toContain('this may be out of date'));
    expect(page.text()).toContain("We've got you covered.");

    await page.press('Try again');
    await vi.waitFor(() => expect(page.text()).toContain('Still no luck.'));
    await page.press('Try again');
    await vi.waitFor(() => expect(page.find('Try again')).toBeUndefined());

    flows.setTime(breakfast + 7 * 24 * 3_600_000);
    refreshTimeSignals();
    await page.fixture.whenStable();
    expect(page.text()).not.toContain("We've got you covered.");
  });

  it('signing out opens the home page', async () => {
    await signInDana();
    await placeOrder();
    const page = await open();
    await TestBed.inject(Router).navigateByUrl('/order/confirmation');

    signInAs(new User({ userId: 'us-2', phone: '2175550188' }));
    await page.fixture.whenStable();

    expect(page.text()).not.toContain('Thanks');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/'));
  });

  it.each([
    { who: 'another person', user: { phone: '2175550188' }, isShown: false },
    { who: 'the guest', user: { phone: '+12175550166' }, isShown: true },
    { who: 'a guest who still has to enter their phone number', user: {}, isShown: true },
  ])("shows a guest's order after $who signs in: $isShown", async ({ user, isShown }) => {
    await placeOrder();
    const page = await open();
    await TestBed.inject(Router).navigateByUrl('/order/confirmation');

    signInAs(new User({ userId: 'us-2', email: 'us-2@example.com', ...user }));
    await page.fixture.whenStable();

    expect(page.text().includes('Eva')).toBe(isShown);
    const url = isShown ? '/order/confirmation' : '/';
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(url));
  });

  it.each([
    { who: 'the guest', user: { phone: '2175550166' }, isShown: false },
    { who: 'another person', user: { phone: '2175550188' }, isShown: true },
    { who: 'a guest who breaks off a sign-up', user: { email: 'eva@example.com' }, isShown: true },
  ])("shows a guest's order after $who logs out: $isShown", async ({ user, isShown }) => {
    await placeOrder();
    signInAs(new User({ userId: 'us-2', ...user }));
    await TestBed.inject(SessionActions).userLoggedOut();

    const page = await open();
    expect(page.text().includes('Eva')).toBe(isShown);

    signInAs(new User({ userId: 'us-2', phone: '2175550166' }));
    await page.fixture.whenStable();
    expect(page.text()).toContain('Eva');
  });

  it('offers an account once for each order, and only while the page is visible', async () => {
    await placeOrder({ guestoptin: true });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const page = await open();
    await page.leave();
    await vi.advanceTimersByTimeAsync(5000);
    expect(signUps).toHaveLength(0);

    for (let visit = 0; visit < 2; visit++) {
      await page.comeBack();
      await vi.advanceTimersByTimeAsync(5000);
      await page.leave();
    }

    expect(signUps).toMatchObject([
      ['order confirmation', '(217) 555-0166', { firstName: 'Eva', email: 'eva@example.com' }],
    ]);
  });

  it('asks nothing while the next page loads', async () => {
    await placeOrder({ guestoptin: true });
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    await open();
    void TestBed.inject(Router).navigateByUrl('/slow');
    await vi.advanceTimersByTimeAsync(5000);
    expect(signUps).toEqual([]);
  });

  it.each([
    { trouble: 'the response is lost', spoil: () => flows.loseAnswer('POST /cancel') },
    { trouble: 'every request succeeds', spoil: () => undefined },
  ])('if $trouble, cancels a scheduled order', async ({ spoil }) => {
    await placeOrder({}, (actions) => actions.setTimeWanted(forTomorrow));
    const page = await open();
    spoil();

    await page.press('Cancel Order');

    await vi.waitFor(() => expect(page.text()).toMatch(/^Canceled/));
    expect(page.find('Cancel Order')).toBeUndefined();
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/'));
    expect(overlays.failures).toEqual([]);
  });

  it("if an order can't be canceled any more, says why", async () => {
    await placeOrder({}, (actions) => actions.setTimeWanted(forTomorrow));
    const page = await open();
    flows.refuse('POST /olo/orders/*/cancel', 400, { message: 'It is being prepared.' });

    await page.press('Cancel Order');

    await vi.waitFor(() =>
      expect(overlays.failures).toMatchObject([{ message: 'It is being prepared.' }]),
    );
    expect(page.text()).toContain('Thanks for your order');
  });
});
