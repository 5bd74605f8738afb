import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, provideRouter, Router } from '@angular/router';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { AlertActions } from '../../api/store-actions/alert-actions';
import { CurrentBasket } from '../../api/store-actions/current-basket';
import { CurrentUser } from '../../api/store-actions/current-user';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { PendingPayment } from '../../api/store-actions/pending-payment';
import { PlacedOrderActions } from '../../api/store-actions/placed-order-actions';
import { signInDana } from '../../api/testing/local-platform';
import { Basket } from '../../core/basket/basket';
import { TimeWanted } from '../../core/basket/time-wanted';
import { ENVIRONMENT } from '../../core/config/environment';
import type { Environment } from '../../core/config/environment.type';
import { DeliveryAddress } from '../../core/order/delivery-address';
import { setBasket, setReopenedOrder } from '../../core/state/app-state/app-state.actions';
import { setGroupOrder } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aGroupOrder } from '../../core/testing/records';
import { dayjs } from '../../core/time/dayjs';
import { bacon, fillBag } from '../../handoff/testing/fill-bag';
import { OutsideOrdering } from '../../shared/order/outside-ordering';
import { Question } from '../../shared/overlays/overlay.service';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen, Screen } from '../../shared/testing/open-screen';
import type { ReorderChanges } from '../order-lines';
import { OrderService } from '../order.service';
import { ReorderChangesComponent } from '../reorder/reorder-changes.component';
import { placeOrder } from '../testing/place-order';
import { CustomRecentComponent } from './custom-recent.component';

const hour = 3_600_000;

describe('the orders of a user', () => {
  const flows = setUpLocalPlatform();
  const route = { snapshot: {} };
  let overlays: FakeOverlays;
  let questions: Question[];
  let failures: unknown[];
  let modals: { changes?: ReorderChanges; nothingLeft?: boolean; canKeep?: boolean }[];
  /** The guest's choice, in confirmations and in the next modal. */
  let choice: { agrees: boolean; answer?: string };

  beforeEach(() => {
    questions = [];
    failures = [];
    modals = [];
    choice = { agrees: true, answer: 'bag' };
    overlays = setUpOverlays();
    const { confirm, alertFailure, show } = overlays;
    confirm.mockImplementation(async (question) => (questions.push(question), choice.agrees));
    alertFailure.mockImplementation(async (failure) => void failures.push(failure));
    show.mockImplementation(async (_modal, inputs = {}) => (modals.push(inputs), choice.answer));
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        { provide: ActivatedRoute, useValue: route },
      ],
    });
  });

  async function open(list: 'recents' | 'favorites'): Promise<Screen> {
    route.snapshot = { data: { list } };
    await signInDana();
    const page = await openScreen(CustomRecentComponent);
    await vi.waitFor(() =>
      expect(page.element.querySelector('app-custom-basket-card')).toBeTruthy(),
    );
    return page;
  }

  /** Returns the card with this text. */
  function card(page: Screen, text: string): Screen {
    const all = [...page.element.querySelectorAll<HTMLElement>('.cards > .card')];
    return page.part(all.find(({ textContent }) => textContent.includes(text))!);
  }

  // Getting there takes up to ten requests.
  const arrivesAt = (address: string) =>
    vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(address), 5000);
  const bag = () => flows.state.basket?.products.map(({ name }) => name);

  it.each([
    { list: 'recents', leadsTo: 'Favorites', at: '/order/favorites' },
    { list: 'favorites', leadsTo: 'Recents', at: '/order/recents' },
  ] as const)('link to the other list: $list', async ({ list, leadsTo, at }) => {
    await (await open(list)).press(leadsTo);
    await arrivesAt(at);
  });

  it('include orders from elsewhere, such as one at a table', async () => {
    const page = await open('recents');
    expect(card(page, 'Dine In').text()).toContain('Market Street');
  });

  it('a tap on "Reorder" puts the order into the bag', async () => {
    const page = await open('recents');

    await card(page, 'Delivered').press('Reorder');

    await arrivesAt('/order/my-bag');
    expect(bag()).toEqual(['Two Egg Breakfast', 'Avocado Toast', 'Bacon']);
    expect(flows.state.basket).toMatchObject({
      deliverymode: 'dispatch',
      deliveryaddress: { streetaddress: '12 Tailor St' },
    });
    expect([questions, modals, failures]).toEqual([[], [], []]);
  });

  it.each([
    { list: 'favorites', tapped: 'Sunday usual', mode: 'dispatch', news: [] },
    {
      list: 'recents',
      tapped: 'Turkey Club',
      mode: 'pickup',
      news: [{ description: expect.stringContaining('Please come in to pick up your order') }],
    },
  ] as const)("a reorder keeps the guest's chosen time: $list", async (row) => {
    const page = await open(row.list);
    await flows.actions.createBasket(7001);
    await flows.actions.makeDispatch(
      new DeliveryAddress({
        streetaddress: '8 Ferry Lane',
        city: 'Quillhaven',
        zipcode: '60991',
      }),
    );
    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).hour(12).minute(0));

    await card(page, row.tapped).press('Reorder');

    await arrivesAt('/order/my-bag');
    const { deliverymode, deliveryaddress, timewanted } = flows.state.basket!;
    expect([deliverymode, timewanted?.format('H:mm')]).toEqual([row.mode, '12:00']);
    if (row.mode === 'dispatch') expect(deliveryaddress?.streetaddress).toBe('8 Ferry Lane');
    expect(questions).toMatchObject(row.news);
  });

  it.each([
    { chosen: '8 Ferry Lane', news: [/will now deliver your order to 12 Tailor St, Apt 5\./] },
    { chosen: '12 Tailor St', news: [] },
  ])(
    'a reorder to 12 Tailor St says so, unless the guest chose it, too: $chosen',
    async ({ chosen, news }) => {
      const page = await open('recents');
      await flows.actions.createBasket(7001);
      await flows.actions.makeDispatch(
        new DeliveryAddress({
          streetaddress: chosen,
          building: 'Apt 5',
          city: 'Quillhaven',
          zipcode: '60991',
          specialinstructions: 'Please knock',
        }),
      );

      await card(page, 'Delivered').press('Reorder');

      await arrivesAt('/order/my-bag');
      expect(flows.state.basket?.deliveryaddress?.streetaddress).toBe('12 Tailor St');
      expect(questions).toMatchObject(
        news.map((text) => ({ description: expect.stringMatching(text) })),
      );
    },
  );

  it.each([
    { tap: 'Cancel', call: 'POST /olo/orders/*/cancel', at: '/', inBag: undefined },
    {
      tap: 'Modify',
      call: 'POST /olo/orders/*/edit',
      at: '/order/my-bag',
      inBag: ['Buttermilk Stack', 'Orange Juice'],
    },
  ])('two taps on $tap cancel the order once', async (row) => {
    const page = await open('recents');
    flows.delay(row.call, 300);
    const scheduled = card(page, 'Buttermilk Stack');

    scheduled.find(row.tap)!.click();
    scheduled.find(row.tap)!.click();

    await vi.waitFor(() => expect(scheduled.text()).toContain('Canceled'), 5000);
    await arrivesAt(row.at);
    expect(bag()).toEqual(row.inBag);
    expect([questions.length, failures]).toEqual([1, []]);
  });

  it.each([
    { bag: 'a full bag', restart: () => undefined },
    {
      bag: 'a bag whose lines are read again after a restart',
      restart: () => {
        flows.delay('GET /olo/baskets/*', 300);
        const restored = new Basket({ ...flows.state.basket!, products: [] });
        TestBed.inject(StoreHandle).dispatch(setBasket(restored));
        void flows.actions.getBasket(true);
      },
    },
  ])('asks before replacing $bag', async ({ restart }) => {
    const page = await open('recents');
    await fillBag(bacon);
    choice.agrees = false;
    restart();

    card(page, 'Delivered').find('Reorder')!.click();

    const question = { title: 'Alert_Action.order_in_progress.title' };
    await vi.waitFor(() => expect(questions).toMatchObject([question]));
    expect(bag()).toEqual(['Bacon']);
  });

  it.each([
    { tap: 'Reorder', on: 'Delivered' },
    { tap: 'Modify', on: 'Scheduled' },
  ])('if the host taps $tap, names what friends would lose', async ({ tap, on }) => {
    const page = await open('recents');
    const participants = [{ id: 'host', email: 'dana@example.com' }];
    TestBed.inject(StoreHandle).dispatch(setGroupOrder(aGroupOrder({ participants })));
    choice.agrees = false;

    await card(page, on).press(tap);

    expect(questions).toMatchObject([{ description: expect.stringContaining('Your friends') }]);
  });

  it('a reorder warns that a pending payment may still be charged', async () => {
    const page = await open('recents');
    await fillBag(bacon);
    TestBed.inject(StoreHandle).dispatch(setReopenedOrder(true));
    TestBed.inject(PendingPayment).save();
    choice.agrees = false;

    await card(page, 'Delivered').press('Reorder');

    const [{ description }] = questions as [Question];
    expect(description).toContain('may still be charged');
    expect(description).not.toContain('stays canceled');
  });

  it.each([
    { tap: 'Reorder', on: 'Delivered' },
    { tap: 'Modify', on: 'Scheduled' },
  ])('if the bag has a modified order, $tap says that it stays canceled', async ({ tap, on }) => {
    const page = await open('recents');
    await fillBag(bacon);
    TestBed.inject(StoreHandle).dispatch(setReopenedOrder(true));
    choice.agrees = false;

    await card(page, on).press(tap);

    expect(questions).toMatchObject([
      {
        description: expect.stringMatching(/The order that you modified earlier stays canceled\.$/),
      },
    ]);
  });

  it('before a reorder, names products that are unavailable now', async () => {
    const page = await open('recents');

    await card(page, 'Turkey Club').press('Reorder');

    await arrivesAt('/order/my-bag');
    expect(modals).toMatchObject([{ changes: { missing: [{ name: 'Turkey Club' }] } }]);
    expect(bag()).toEqual(['House Coffee']);
  });

  it('if a product is served later, a reorder offers to change the order time', async () => {
    const page = await open('recents');
    const close = vi.fn();
    overlays.show.mockImplementationOnce(async (_modal, inputs) => {
      const question = await openScreen(ReorderChangesComponent, { ...inputs, close });
      expect(question.text()).toContain('Turkey Club Served Everyday, 11:00 AM to Close');
      await question.press('Change Order Time');
      return close.mock.lastCall?.[0];
    });

    await card(page, 'Turkey Club').press('Reorder');

    await vi.waitFor(() => expect(modals).toMatchObject([{ hideHandOffSelection: true }]), 5000);
    await arrivesAt('/order/my-bag');
    expect(bag()).toEqual(['Turkey Club', 'House Coffee']);
  });

  it('a reorder has the products that are available at the chosen time', async () => {
    const page = await open('recents');
    await flows.actions.createBasket(7001, dayjs(breakfast).utcOffset(-5).hour(12).minute(30));

    await card(page, 'Turkey Club').press('Reorder');

    await arrivesAt('/order/my-bag');
    expect(bag()).toEqual(['Turkey Club', 'House Coffee']);
    expect(flows.state.basket?.timewanted?.format('H:mm')).toBe('12:30');
    expect([questions, modals]).toEqual([[], []]);
  });

  it('a reorder has the products that are available for its handoff', async () => {
    flows.setTime(breakfast + 3 * hour);
    await signInDana();
    await placeOrder({}, async (actions) => {
      await actions.createBasket(7003, null, 'drivethru');
      const choices = [700350012, 700350961].map((choiceid) => ({ choiceid, quantity: 1 }));
      await actions.addToBasket([{ productid: 70031206, quantity: 1, choices }]);
    });
    flows.setTime(breakfast + 5 * hour);
    const page = await open('recents');

    await card(page, 'Steak & Eggs').press('Reorder');

    await arrivesAt('/order/my-bag');
    expect(flows.state.basket?.deliverymode).toBe('drivethru');
    const { startOrder } = TestBed.inject(StoreHandle).getValue().eventState;
    expect(startOrder).toMatchObject({ origin: 'reorder', order: { deliverymode: 'drivethru' } });
    expect([bag(), modals]).toEqual([['Steak & Eggs'], []]);
  });

  it.each([
    { answer: undefined, now: ['Bacon'], at: '/' },
    { answer: 'menu', now: ['House Coffee'], at: '/location/market-street/menu' },
    { answer: 'bag', now: ['House Coffee'], at: '/order/my-bag' },
  ])('if products are unavailable, asks how to continue: $answer', async ({ answer, now, at }) => {
    const page = await open('favorites');
    await fillBag(bacon);
    choice.answer = answer;

    await card(page, 'Parfait run').press('Reorder');

    await arrivesAt(at);
    expect(modals).toMatchObject([
      { changes: { missing: [{ name: 'Yogurt Parfait' }], priceIncreases: [] } },
    ]);
    expect(bag()).toEqual(now);
  });

  it("choosing the menu instead opens that of the order's restaurant", async () => {
    const page = await open('recents');
    choice.answer = 'menu';

    await card(page, 'Turkey Club').press('Reorder');

    await arrivesAt('/location/market-street/menu');
    expect(flows.state.selectedLocation?.name).toBe('Market Street');
  });

  it('if the restaurant now takes orders elsewhere, a reorder opens its page', async () => {
    const lead = vi.spyOn(TestBed.inject(OutsideOrdering), 'open').mockReturnValue();
    const page = await open('recents');
    const redirect = 'https://elsewhere.example';
    for (const { restaurant } of flows.state.recent!) restaurant!.cuvel = { redirect };
    const orderService = TestBed.inject(OrderService);
    expect(flows.state.recent!.some((order) => orderService.canModify(order))).toBe(false);

    await card(page, 'Delivered').press('Reorder');

    await vi.waitFor(() => expect(lead).toHaveBeenCalledWith(redirect));
    expect(bag()).toBeUndefined();
  });

  it('the heart saves an order under a name and removes it again', async () => {
    const page = await open('recents');
    choice.answer = 'Sunday usual';
    const scheduled = card(page, 'Buttermilk Stack');

    await scheduled.press('Click to favorite');
    await vi.waitFor(() => expect(scheduled.find('Click to unfavorite')).toBeDefined());
    const names = () => flows.state.favoriteOrders?.map(({ name }) => name);
    expect(names()).toEqual(['Sunday usual', 'Parfait run', 'Sunday usual']);

    await scheduled.press('Click to unfavorite');
    expect(questions).toMatchObject([{ okButtonText: 'Remove Favorite' }]);
    await vi.waitFor(() => expect(names()).toEqual(['Sunday usual', 'Parfait run']));
    expect(card(page, 'Market Omelet').find('Click to unfavorite')).toBeDefined();
  });

  it.each([
    { trouble: 'the response is lost', spoil: () => flows.loseAnswer('POST /edit') },
    { trouble: 'every request succeeds', spoil: () => undefined },
  ])('if $trouble, "Modify" puts the order into the bag', async ({ spoil }) => {
    const page = await open('recents');
    spoil();

    await card(page, 'Scheduled').press('Modify');

    await arrivesAt('/order/my-bag');
    expect(questions).toMatchObject([{ title: 'Alert_Action.modify_order.title' }]);
    expect(bag()).toEqual(['Buttermilk Stack', 'Orange Juice']);
    expect(flows.state.basket).toMatchObject({ deliverymode: 'curbside', timemode: 'advance' });
    expect(flows.state.basket?.timewanted?.format('M/D H:mm')).toBe('3/11 9:45');
    expect(flows.state.basket?.customfields).toMatchObject([
      { value: 'Kestrel' },
      { value: 'Green' },
      { value: null },
    ]);
    expect(failures).toEqual([]);
  });

  it.each([
    { answer: undefined, status: 'Scheduled', now: undefined, at: '/' },
    { answer: 'bag', status: 'Canceled', now: ['Orange Juice'], at: '/order/my-bag' },
  ])('"Modify" first names missing products, and the order is then $status', async (row) => {
    const page = await open('recents');
    const { id } = flows.state.recent!.find(({ status }) => status === 'Scheduled')!;
    flows.sellOut(1101);
    choice.answer = row.answer;

    await card(page, 'Scheduled').press('Modify');

    await vi.waitFor(() => expect(modals).toHaveLength(1), 5000);
    expect(modals).toMatchObject([
      { changes: { missing: [{ name: 'Buttermilk Stack' }] }, canKeep: true },
    ]);
    await arrivesAt(row.at);
    const order = await TestBed.inject(PlacedOrderActions).refreshOrder({ id });
    expect([order.status, bag()]).toEqual([row.status, row.now]);
  });

  it.each([
    {
      moment: 'at the next try',
      act: (page: Screen) => card(page, 'Scheduled').press('Modify'),
      alerts: 0,
    },
    {
      moment: 'when the guest returns to the app',
      act: async () => {
        document.dispatchEvent(new Event('visibilitychange'));
        document.dispatchEvent(new Event('visibilitychange'));
      },
      alerts: 1,
    },
  ])('if the outcome of "Modify" was unknown, puts the order into the bag $moment', async (row) => {
    const page = await open('recents');
    const alert = vi.spyOn(TestBed.inject(AlertActions), 'openAlertModalWith');
    flows.loseAnswer('POST /edit');
    flows.refuse('GET /olo/orders/*', 503);
    flows.refuse('GET /olo/orders/*', 503);
    await card(page, 'Scheduled').press('Modify');
    await vi.waitFor(() => expect(failures).toHaveLength(1), 5000);

    await row.act(page);

    await vi.waitFor(() => expect(bag()).toEqual(['Buttermilk Stack', 'Orange Juice']), 5000);
    expect(flows.state.basket?.deliverymode).toBe('curbside');
    await flows.actions.getRecentOrders(true);
    await TestBed.inject(CurrentBasket).waitForChanges();
    expect(alert).toHaveBeenCalledTimes(row.alerts);
  });

  it('never puts a modified order into a group order', async () => {
    const page = await open('recents');
    flows.loseAnswer('POST /edit');
    flows.refuse('GET /olo/orders/*', 503);
    flows.refuse('GET /olo/orders/*', 503);
    await card(page, 'Scheduled').press('Modify');
    await vi.waitFor(() => expect(failures).toHaveLength(1), 5000);
    const store = TestBed.inject(StoreHandle);

    store.dispatch(setGroupOrder(aGroupOrder()));
    await flows.actions.getRecentOrders(true);
    await TestBed.inject(CurrentBasket).waitForChanges();
    expect(bag()).toBeUndefined();

    store.dispatch(setGroupOrder());
    await flows.actions.getRecentOrders(true);
    await vi.waitFor(() => expect(bag()).toEqual(['Buttermilk Stack', 'Orange Juice']), 5000);
  });

  it('if the order was canceled on another device, says so', async () => {
    const page = await open('recents');
    const order = flows.state.recent!.find(({ status }) => status === 'Scheduled')!;
    await TestBed.inject(OloOrderingService).cancelOrder(order);

    await card(page, 'Scheduled').press('Modify');

    await vi.waitFor(() => expect(failures).toMatchObject([{ message: /canceled already/ }]));
    expect(card(page, 'Buttermilk Stack').text()).toContain('Canceled');
    expect(bag()).toBeUndefined();
  });

  describe('in builds with other settings', () => {
    const set = (settings: Partial<Environment>) =>
      Object.assign(TestBed.inject(ENVIRONMENT), settings);

    it('modify an order without asking only if there is no bag to lose', async () => {
      const page = await open('recents');
      choice.agrees = false;
      set({ alwaysNotifyOnModifyOrder: true });
      await card(page, 'Scheduled').press('Modify');
      expect(questions).toMatchObject([{ title: 'Alert_Action.modify_order.title' }]);

      set({ alwaysNotifyOnModifyOrder: false });
      await card(page, 'Scheduled').press('Modify');
      await arrivesAt('/order/my-bag');
      expect(questions).toHaveLength(1);
    });

    it("use the restaurant's handoff at a kiosk, and stay on the page after canceling", async () => {
      set({ isKiosk: true });
      await flows.actions.createBasket(7002);
      const page = await open('recents');
      expect(page.find('Reorder')).toBeUndefined();

      await placeOrder({}, (actions) =>
        actions.setTimeWanted(
          new TimeWanted({ year: 2026, month: 3, day: 11, hour: 9, minute: 30 }),
        ),
      );
      await flows.actions.getRecentOrders(true);
      await vi.waitFor(() => expect(page.text()).toContain('Tomorrow at 9:30 AM'));
      // Otherwise the next guest's visit would discard the order.
      expect(page.find('Modify')).toBeUndefined();

      await flows.actions.createBasket(7001);
      const scheduled = card(page, 'Buttermilk Stack');
      await scheduled.press('Cancel');
      await vi.waitFor(() => expect(scheduled.text()).toContain('Canceled'));
      expect(TestBed.inject(Router).url).toBe('/');

      questions = [];
      await scheduled.press('Reorder');
      await arrivesAt('/order/my-bag');
      expect(flows.state.basket?.deliverymode).toBe('pickup');
      // At a kiosk, the guest isn't in a car.
      expect(questions).toEqual([]);

      await TestBed.inject(Router).navigateByUrl('/');
      await card(page, 'Delivered').press('Reorder');
      await arrivesAt('/order/my-bag');
      expect(flows.state.basket?.deliverymode).toBe('pickup');
    });

    it('open details in a modal with pickup instructions and no favorites', async () => {
      set({
        showOrderDetailsInModal: true,
        searchForAssociatedFavorite: false,
        defaultPickupMessage: 'Ring the bell.',
        defaultCurbsideMessage: 'Flash your lights.',
      });
      const page = await open('recents');

      expect(card(page, 'In Progress').text()).toContain('Ring the bell.');
      expect(card(page, 'Scheduled').text()).toContain('Flash your lights.');
      expect(card(page, 'Scheduled').text()).toContain('Please call us when you arrive.');
      expect(page.find('Click to unfavorite')).toBeUndefined();
      await card(page, 'In Progress').press('View full order details');
      expect(modals).toMatchObject([{ order: { status: 'In Progress' } }]);
    });
  });

  it("if they can't load, offer a retry", async () => {
    flows.refuse('GET /olo/users/faves', 500);
    route.snapshot = { data: { list: 'favorites' } };
    await signInDana();
    const page = await openScreen(CustomRecentComponent);

    await page.press('Try again');

    await vi.waitFor(() => expect(page.text()).toContain('Sunday usual'));
  });

  it('until the favorites have loaded, show no heart', async () => {
    flows.refuse('GET /olo/users/faves', 500);
    const page = await open('recents');
    expect(page.find('Click to favorite')).toBeUndefined();

    document.dispatchEvent(new Event('visibilitychange'));

    await vi.waitFor(() =>
      expect(card(page, 'Market Omelet').find('Click to unfavorite')).toBeDefined(),
    );
    expect(card(page, 'Delivered').find('Click to favorite')).toBeDefined();
  });

  it("if they can't be refreshed, are marked as outdated", async () => {
    const page = await open('recents');
    flows.refuse('GET /olo/users/recentorders', 503);

    document.dispatchEvent(new Event('visibilitychange'));
    await vi.waitFor(() => expect(page.text()).toContain('this may be out of date'));
    expect(page.text()).toContain('In Progress');

    await page.press('Try again');
    await vi.waitFor(() => expect(page.find('Try again')).toBeUndefined());
  });

  it('are removed when the user signs out', async () => {
    const page = await open('recents');
    await TestBed.inject(Router).navigateByUrl('/order/recents');

    TestBed.inject(CurrentUser).forget();
    await page.fixture.whenStable();

    await arrivesAt('/');
    expect(page.text()).not.toContain('Omelet');
  });
});
