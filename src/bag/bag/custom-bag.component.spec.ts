/*
 * Drives the bag page through its labelled controls against a simulated platform. `flows` offers
 * the store's state and actions, and can refuse, delay or lose single responses, move the clock or
 * sell out a dish. Overlays are faked: what they would have shown lands in `questions`, `failures`
 * and `removals`, which are reset before each test. Tests fill a bag first, then open the page,
 * then act. Since much of the page's work goes on after a press, results are mostly awaited with
 * `vi.waitFor` instead of being read at once.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { stringify } from 'flatted';
import { readFailure } from '../../api/failure';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { copyLine } from '../../api/store-actions/basket-rebuild-actions';
import { PendingPayment } from '../../api/store-actions/pending-payment';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { Basket } from '../../core/basket/basket';
import { BasketChoice, BasketProduct } from '../../core/basket/basket-product';
import { curbsideFieldsOf } from '../../core/basket/curbside-fields';
import { ENVIRONMENT } from '../../core/config/environment';
import { Order } from '../../core/order/order';
import { PaymentData } from '../../core/payment/payment-data';
import { setBasket } from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { setGroupOrder } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aGroupOrder } from '../../core/testing/records';
import { dayjs } from '../../core/time/dayjs';
import { SignUp } from '../../core/user/sign-up-requests';
import {
  bacon,
  fillBag,
  frenchToast,
  omelet,
  smokedTroutBenedict,
} from '../../handoff/testing/fill-bag';
import { AccountService } from '../../shared/account/account.service';
import { LOGGED_OUT } from '../../shared/account/logged-out';
import { OverlayService, Question } from '../../shared/overlays/overlay.service';
import { setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen } from '../../shared/testing/open-screen';
import { LineQuantities } from '../line-quantities';
import { CustomBagComponent } from './custom-bag.component';

describe('the bag', () => {
  const flows = setUpLocalPlatform();
  let questions: Question[];
  let failures: unknown[];
  /** The names in each question about unavailable products, and the modal that may follow. */
  let removals: string[][];
  // The guest's answer in modals opened through `show`. Tests set it to false to decline;
  // questions asked through `confirm` don't use it.
  let agrees: boolean;

  beforeEach(() => {
    questions = [];
    failures = [];
    removals = [];
    agrees = true;
    // Reports each media query as matching, so the page's layout doesn't depend on the test
    // environment.
    vi.stubGlobal('matchMedia', () => ({ matches: true }));
    const { confirm, alertFailure, show } = setUpOverlays();
    show.mockImplementation(async (_modal, inputs) => {
      const { invalids } = inputs as { invalids?: BasketProduct[] };
      // A modal without `invalids` is recorded as 'Change Time', whichever it is. Declining a
      // removal thus typically leaves two entries: the product names, then 'Change Time'.
      removals.push(invalids?.map(({ name }) => name) ?? ['Change Time']);
      return agrees;
    });
    // `push` returns the new length, which is at least 1, so the guest always says yes here while
    // the question is recorded.
    confirm.mockImplementation(async (question) => questions.push(question) > 0);
    alertFailure.mockImplementation(async (failure) => void failures.push(failure));
    // The catch-all route accepts any address without a component, so tests can check the URL
    // after a navigation without loading the real pages.
    TestBed.configureTestingModule({
      providers: [provideRouter([{ path: '**', children: [] }])],
    });
  });
  afterEach(() => {
    // Some tests fake timers or rely on the stubbed global; undoing both here also works when a
    // test fails halfway.
    vi.unstubAllGlobals();
    vi.useRealTimers();
  });

  // Gives undefined when there is no bag, which differs from the empty list of a bag without
  // products. The test with an expired bag relies on this.
  const quantities = () => flows.state.basket?.products.map(({ quantity }) => quantity);
  const updates = (requests: string[]) =>
    requests.filter((request) => request === 'PUT /olo/baskets/*/products/batch');

  it('quick taps show the new quantity at once and send one request', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);

    const requests = await flows.requestsOf(
      (async () => {
        // The line starts at 1, so three taps make 4. The number must be there before any
        // response.
        for (let tap = 0; tap < 3; tap++) await bag.press('Increase Quantity');
        expect(bag.element.querySelector('output')?.textContent).toBe('4');
        // The saved total still belongs to one piece, so the button shows no amount until the new
        // quantity is saved.
        expect(bag.text()).not.toContain('Checkout - $');
        await vi.waitFor(() => expect(quantities()).toEqual([4]));
      })(),
    );

    expect(updates(requests)).toHaveLength(1);
    await vi.waitFor(() => expect(bag.text()).toContain('Checkout - $'));
  });

  it('if the browser has translated the page, still updates the numbers', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    await vi.waitFor(() => expect(bag.text()).toContain('Checkout - $5.81'));
    // Must come after the first rendering and before the tap: the test is about updating a page
    // whose text nodes have already been swapped.
    translateAll(bag.element);

    await bag.press('Increase Quantity');

    // The upper-case label shows that the translated text is still in place, now with the new
    // number beside it. 11.12 is 0.50 less than twice 5.81, so part of the total doesn't grow with
    // the quantity.
    await vi.waitFor(() => expect(bag.text()).toContain('CHECKOUT - $11.12'));
    expect(bag.text()).toContain('ORDER TOTAL$11.12');
    expect(bag.element.querySelector('output')?.textContent).toBe('2');
    // An update that only added the new number next to a stale one would pass the checks above,
    // but not this one.
    expect(bag.text()).not.toContain('$5.81');
  });

  it('if a new quantity is rejected, shows an error and the old quantity', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    // A refusal applies to one request; the next one of the same kind is answered normally.
    flows.refuse('PUT /olo/baskets/*/products/batch', 400, { message: 'Sold out.' });

    await bag.press('Increase Quantity');

    await vi.waitFor(() => expect(failures).toHaveLength(1));
    // The tap first shows 2. After the rejection the display has to fall back to the quantity of
    // the saved bag.
    await vi.waitFor(() => expect(bag.element.querySelector('output')?.textContent).toBe('1'));
  });

  it('if the bag expires while the page is open, says so', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);

    // Without an argument the action clears the bag, as if it had expired while the guest was
    // looking at it.
    TestBed.inject(StoreHandle).dispatch(setBasket());

    await bag.fixture.whenStable();
    expect(bag.text()).toContain('Browse Menu');
    // The empty bag's heading must replace the former one, not join it.
    expect(bag.element.querySelectorAll('h1')).toHaveLength(1);
  });

  describe('of a user who reordered a delivery and logs out', () => {
    let delivery: Basket;

    beforeEach(async () => {
      await signInDana();
      await flows.actions.getRecentOrders();
      // The tests need a past order that was delivered, since only such an order brings an address
      // into the bag.
      const order = flows.state.recent!.find((order) => order.isDelivery())!;
      await flows.actions.createBasketFromOrder(order);
      // The address is set separately after the bag has been created from the order.
      await flows.actions.setDispatchAddress(order.deliveryaddress!);
      const [line, ...rest] = flows.state.basket!.products;
      const specialinstructions = 'Allergic to nuts';
      await flows.actions.updateInBasket([new BasketProduct({ ...line, specialinstructions })]);
      // Several tests below delete or sell out the first dish and then look at another one, so the
      // order must have at least two.
      expect(rest.length).toBeGreaterThan(0);
      // The bag as it was before the log-out. Later comparisons of dishes, ids and line ids refer
      // to it.
      delivery = flows.state.basket!;
    });

    // Searches the whole store rather than just the bag, for either the street or the delivery
    // note. The state is written with `flatted` because that also copes with circular references,
    // on which `JSON.stringify` would throw.
    const isAddressKnown = () =>
      /12 Tailor St|Ring twice/.test(stringify(TestBed.inject(StoreHandle).getValue()));

    it('becomes a pickup without the address', async () => {
      const bag = await openScreen(CustomBagComponent);
      expect(bag.text()).toContain('12 Tailor St');
      expect(isAddressKnown()).toBe(true);
      const { products } = flows.state.basket!;

      await TestBed.inject(AccountService).handleOnLogout();
      // Fetches the bag anew, so the checks below cover what the platform has kept and not only
      // what the store was told to forget.
      await flows.actions.getBasket(true);

      expect(questions).toMatchObject([{ description: expect.stringContaining('to pickup') }]);
      expect(bag.text()).not.toContain('12 Tailor St');
      expect(isAddressKnown()).toBe(false);
      expect(flows.state.basket?.products).toHaveLength(products.length);
    });

    it('is not announced as a pickup if the restaurant only delivers', async () => {
      const noPickup = { canpickup: false, supportscurbside: false, supportsdrivethru: false };
      // `delivery` is the very object in the store, so changing its restaurant in place is enough
      // for the log-out to see it.
      Object.assign(delivery.restaurant!, noPickup);

      await TestBed.inject(AccountService).handleOnLogout();

      const description = expect.stringContaining("We'll remove your address from your order.");
      expect(questions).toMatchObject([{ description }]);
    });

    it('does not delay the log-out', async () => {
      // Both kinds of request that change a bag or create a copy get slow, so a log-out that
      // waited for either would miss the limit of 500 ms below.
      flows.delay('PUT /olo/baskets/*', 2000);
      flows.delay('POST /olo/baskets/*', 2000);

      const loggedOut = TestBed.inject(AccountService).handleOnLogout();

      await vi.waitFor(() => expect(flows.state.authentication).toBeUndefined(), 500);
      expect(isAddressKnown()).toBe(false);
      // Waits for the rest of the log-out, so that its requests don't run on into the next test.
      await loggedOut;
    });

    // The two calls stand for two points of failure: the new bag can't be created, or it can't be
    // given another mode. In both cases the guest keeps the food and loses the address.
    it.each(['POST /olo/baskets/create', 'PUT /olo/baskets/*/deliverymode'])(
      'keeps its dishes and notes, but not the address, if the platform refuses %s',
      async (call) => {
        const dishes = ({ products }: Basket) =>
          products.map(({ name, specialinstructions }) => [name, specialinstructions]);
        flows.refuse(call, 400);

        await TestBed.inject(AccountService).handleOnLogout();
        // Checked twice: here for the bag in the store straight after the log-out, and below for
        // the bag that a refresh brings.
        expect(dishes(flows.state.basket!)).toEqual(dishes(delivery));
        expect(isAddressKnown()).toBe(false);

        await flows.actions.getBasket(true);
        expect(dishes(flows.state.basket!)).toEqual(dishes(delivery));
        expect(isAddressKnown()).toBe(false);
        // The old bag still has the address on the platform, so the guest must end up with a
        // different one.
        expect(flows.state.basket?.id).not.toBe(delivery.id);
      },
    );

    it('keeps a dish that is not served any more today', async () => {
      await flows.actions.addToBasket([{ productid: frenchToast, quantity: 1 }]);
      // Three hours after breakfast French toast is no longer served, so a plain copy of the bag
      // could lose it.
      flows.setTime(breakfast + 3 * 3_600_000);

      await TestBed.inject(AccountService).handleOnLogout();
      await flows.actions.getBasket(true);

      expect(flows.state.basket?.products.at(-1)?.name).toBe('French Toast');
      expect(flows.state.basket?.deliverymode).toBe('pickup');
      expect(isAddressKnown()).toBe(false);
    });

    it('does not get the address back from a late response', async () => {
      flows.delay('GET /olo/baskets/*', 300);
      // Deliberately not awaited: the request is under way during the log-out, and its response,
      // 300 ms later, still describes the delivery.
      const refresh = flows.actions.getBasket(true);

      await TestBed.inject(AccountService).handleOnLogout();
      await refresh;

      expect(isAddressKnown()).toBe(false);
      // If the late response were stored, the old bag's id would be back, and the address with it.
      expect(flows.state.basket?.id).not.toBe(delivery.id);
    });

    it('does not change another dish if its lines have new ids', async () => {
      const [first, second] = delivery.products;
      // With the first line gone, a copied bag numbers its lines differently from the old one. An
      // old line id can then point at another dish.
      await flows.actions.deleteFromBasket(first!);
      flows.refuse('POST /olo/baskets/create', 400);
      await TestBed.inject(AccountService).handleOnLogout();

      const { products } = flows.state.basket!;
      const change = new BasketProduct({ ...products[0], quantity: 5 });
      // It doesn't matter here whether the change is refused, so a failure is ignored. What
      // matters is that it doesn't reach the wrong dish.
      await flows.actions.updateInBasket([change]).catch(() => undefined);

      const quantities = flows.state.basket!.products.map(({ name, quantity }) => [name, quantity]);
      expect(quantities).toContainEqual([second!.name, second!.quantity]);
      // 5 occurs nowhere else, so finding it would mean that the change hit some line.
      expect(quantities.filter(([, quantity]) => quantity === 5)).toEqual([]);
    });

    it('does not lose the note of a dish that it has twice', async () => {
      const plain = delivery.products.at(-1)!;
      const specialinstructions = 'Allergic to nuts';
      // The same dish twice, once with a note. Matching lines by dish alone couldn't tell them
      // apart.
      const noted = new BasketProduct({ ...copyLine(plain), specialinstructions });
      await flows.actions.addToBasket([noted]);
      await flows.actions.deleteFromBasket(delivery.products[0]!);
      flows.refuse('POST /olo/baskets/create', 400);
      await TestBed.inject(AccountService).handleOnLogout();
      const notes = () => flows.state.basket!.products.map((line) => line.specialinstructions);
      const before = notes();

      // `plain` still carries its line id from before the log-out. Applied to the copied bag, that
      // id could overwrite the line with the note.
      const change = new BasketProduct({ ...plain, quantity: 5 });
      await flows.actions.updateInBasket([change]).catch(() => undefined);

      expect(notes()).toEqual(before);
    });

    it('can be paid by another user after they have removed a dish that sold out', async () => {
      const [soldOut] = delivery.products;
      // Sold out before the log-out, so the bag has to be carried over although the platform no
      // longer offers one of its dishes.
      flows.sellOut(soldOut!.chainproductid!);
      await TestBed.inject(AccountService).handleOnLogout();
      expect(flows.state.basket?.products).toHaveLength(delivery.products.length);

      const ben = { firstname: 'Ben', lastname: 'Hu', password: 'Brunch-4-three!' };
      const details = { emailaddress: 'ben@example.com', contactnumber: '(217) 555-0177' };
      await flows.actions.createUser(new SignUp({ ...ben, ...details }));
      // The line comes from the bag before the log-out, yet the matching dish of the present bag
      // must go.
      await flows.actions.deleteFromBasket(soldOut!);
      await flows.actions.validateBasket();

      // Read only after the removal and the validation, so that the payment covers the total of
      // the remaining dishes.
      const billingaccounts = [{ billingmethod: 'cash', amount: flows.state.basket!.total }];
      const payment = new PaymentData({ ...ben, ...details, billingaccounts });
      await expect(flows.actions.checkout(payment)).resolves.toBeInstanceOf(Order);
    });

    it('keeps no reward for the next person, even if a dish has sold out', async () => {
      const ordering = TestBed.inject(OloOrderingService);
      const [reward] = await ordering.basketQualifyingRewards(
        flows.state.authentication!,
        delivery,
      );
      await flows.actions.applyReward(reward!);
      // Makes sure that there is a reward to lose; otherwise the last check would pass without
      // proving anything.
      expect(flows.state.basket?.appliedrewards).toHaveLength(1);
      flows.sellOut(delivery.products[0]!.chainproductid!);
      // Taking the reward off the old bag fails as well, so the result can't depend on that
      // request.
      flows.refuse('DELETE /olo/baskets/*/loyaltyrewards/*', 503);

      await TestBed.inject(AccountService).handleOnLogout();
      await flows.actions.getBasket(true);

      expect(flows.state.basket?.products).toHaveLength(delivery.products.length);
      expect(flows.state.basket?.appliedrewards).toEqual([]);
    });

    it('opens checkout once a dish that sold out is removed, although it is copied then', async () => {
      const [soldOut] = delivery.products;
      flows.sellOut(soldOut!.chainproductid!);
      await TestBed.inject(AccountService).handleOnLogout();
      await flows.actions.deleteFromBasket(soldOut!);
      const bag = await openScreen(CustomBagComponent);

      await bag.press('Checkout');

      await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/checkout'));
      // An empty list also means that no changed price was reported. `CheckoutOpener` compares
      // prices only between bags with the same id, as the line ids of a copy can belong to other
      // dishes.
      expect(failures).toEqual([]);
    });

    it('stays a delivery on the platform while its payment is pending', async () => {
      // Must be saved before the log-out, which then has to leave the bag on the platform alone,
      // because a payment for it may still go through.
      TestBed.inject(PendingPayment).save();

      await TestBed.inject(AccountService).handleOnLogout();

      // Asks the ordering service directly, since the store no longer holds this bag.
      const paid = await TestBed.inject(OloOrderingService).getBasket(delivery, true);
      expect(paid).toMatchObject({ deliverymode: 'dispatch', deliveryaddress: { id: 0 } });
      expect(flows.state.basket).toBeUndefined();
      expect(isAddressKnown()).toBe(false);
      expect(questions).toMatchObject([
        { description: expect.stringContaining('order was placed') },
      ]);
    });
  });

  // The second row moves the clock three hours on, when French toast is no longer served. The
  // log-out must then deal with a dish that can't simply be ordered again.
  it.each([
    { served: 'all dishes', hours: 0 },
    { served: 'not all dishes', hours: 3 },
  ])('forgets the car of a user who logs out when $served are served', async ({ hours }) => {
    await signInDana();
    await fillBag(frenchToast);
    await flows.actions.makeCurbside();
    for (const field of curbsideFieldsOf(flows.state.basket)) {
      // Each vehicle field gets the same unusual word, so a single search through the state finds
      // any of them.
      await flows.actions.setCustomField({ ...field, value: 'Kestrel' });
    }
    flows.setTime(breakfast + hours * 3_600_000);

    await TestBed.inject(AccountService).handleOnLogout();
    await flows.actions.getBasket(true);

    // Only the vehicle details go; the way of getting the food stays as it was.
    expect(flows.state.basket?.isCurbside()).toBe(true);
    expect(stringify(flows.state)).not.toContain('Kestrel');
  });

  const emptyBag = async () => {
    // The loop runs over the lines of the bag as it was at the start, so it isn't disturbed when
    // each deletion puts a new bag into the store.
    for (const line of flows.state.basket!.products) await flows.actions.deleteFromBasket(line);
  };
  const addToast = () => flows.actions.addToBasket([{ productid: frenchToast, quantity: 1 }]);

  // Each row is a series of steps, and the notice is checked after each one. In the first row it
  // is hidden while the bag is empty and returns with the new dish; in the second it stays away
  // even when food is added.
  it.each([
    { event: 'its food is replaced', happen: [emptyBag, addToast], stays: true },
    {
      event: 'the user logs out with an empty bag',
      happen: [emptyBag, () => TestBed.inject(AccountService).handleOnLogout(), addToast],
      stays: false,
    },
    { event: 'another order is started', happen: [() => fillBag(frenchToast)], stays: false },
  ])('after $event, still says that a modified order must be placed again: $stays', async (row) => {
    await signInDana();
    await flows.actions.getRecentOrders();
    const order = flows.state.recent!.find(({ status }) => status === 'Scheduled')!;
    await flows.actions.modifyRecentOrder(order);
    // Any change will do: it makes the bag differ from the order as it was placed.
    await flows.actions.deleteFromBasket(flows.state.basket!.products[0]!);
    const bag = await openScreen(CustomBagComponent);
    expect(bag.text()).toContain('Please place it again.');

    for (const happen of row.happen) {
      await happen();
      await bag.fixture.whenStable();
      const isEmpty = flows.state.basket!.isEmpty();
      // An empty bag has nothing to place again, so the notice is expected only if there is food
      // and it still belongs to the modified order.
      expect(bag.text().includes('Please place it again.')).toBe(!isEmpty && row.stays);
    }
    // Shows that the page displays the new food, so a missing notice isn't due to a page that
    // failed to update.
    expect(bag.text()).toContain('French Toast');
  });

  it('removing a line asks first', async () => {
    await fillBag(bacon, frenchToast);
    const bag = await openScreen(CustomBagComponent);

    await bag.press('Decrease Quantity');

    // One line of quantity 1 is left. The press acts on the first matching button, that of the
    // bacon, as the question confirms.
    await vi.waitFor(() => expect(quantities()).toEqual([1]));
    expect(questions).toMatchObject([{ description: expect.stringContaining('Bacon') }]);
  });

  it('removing a line never removes another one, if the bag is copied meanwhile', async () => {
    await fillBag(smokedTroutBenedict, bacon, frenchToast);
    // Leaves a gap at the start of the line ids. When the bag is copied, the numbering closes up
    // and the toast takes over the id that the bacon had.
    await flows.actions.deleteFromBasket(flows.state.basket!.products[0]!);
    const [line] = flows.state.basket!.products;
    // Copies the bag while the question is open, and only then agrees. The removal therefore
    // continues with a line id from the old bag.
    vi.spyOn(TestBed.inject(OverlayService), 'confirm').mockImplementation(async () => {
      await flows.actions.initializeBasket();
      return true;
    });

    await TestBed.inject(LineQuantities).remove(line!);

    const toast = flows.state.basket!.products.find(({ name }) => name === 'French Toast');
    // Proves two things: the toast is still there, and it really has the bacon's old id, so
    // removing by that id alone would have taken the wrong dish.
    expect(toast?.id).toBe(line!.id);
  });

  it('a new quantity never goes to another dish, if the bag is copied meanwhile', async () => {
    await fillBag(bacon, frenchToast, frenchToast);
    // The middle entry is skipped: the two toasts differ only in the note, which the third line
    // receives.
    const [side, , noted] = flows.state.basket!.products;
    const specialinstructions = 'Severe nut allergy';
    await flows.actions.updateInBasket([new BasketProduct({ ...noted, specialinstructions })]);
    // Opens the same gap in the line ids as in the test before, so that after copying, the plain
    // toast's old id belongs to the noted one.
    await flows.actions.deleteFromBasket(side!);
    const bag = await openScreen(CustomBagComponent);

    await bag.press('Increase Quantity');
    // Follows the tap at once, so the bag is replaced before the new quantity has been saved.
    await flows.actions.initializeBasket();

    // The change is given up with an error instead of being sent to whichever line now has the id.
    await vi.waitFor(() =>
      expect(failures).toMatchObject([{ message: 'That did not work. Please try again.' }]),
    );
    expect(flows.state.basket!.products).toMatchObject([
      { quantity: 1 },
      { quantity: 1, specialinstructions },
    ]);
  });

  describe('with a dish that was changed elsewhere', () => {
    const noMushrooms = 700150202;
    /** Changes the dish without this tab's knowledge. */
    const change = async () => {
      // In this request `productid` holds the id of the line in the bag, not that of a product on
      // the menu.
      const { id } = flows.state.basket!.products[0]!;
      const choices = [new BasketChoice({ choiceid: noMushrooms })];
      const specialinstructions = 'Severe nut allergy';
      const line = new BasketProduct({ productid: id, quantity: 1, specialinstructions, choices });
      // Goes straight to the ordering service. The store's actions would update the state, and the
      // page would then know of the change.
      await TestBed.inject(OloOrderingService).updateInBasket(flows.state.basket!, [line]);
    };
    const shareBag = () => {
      // The participant has the address of the signed-in user, so the bag counts as theirs within
      // the group.
      const participants = [{ id: 'host', email: 'dana@example.com' }];
      const groupOrder = aGroupOrder({ participants, basket: flows.state.basket });
      TestBed.inject(StoreHandle).dispatch(setGroupOrder(groupOrder));
    };

    it.each([
      { by: 'by a friend', isShared: true },
      { by: 'by a friend, even if the response is lost', isShared: true, isLost: true },
      { by: 'by a friend, on a weak connection', isShared: true, isWeak: true },
      { by: 'in another tab', isShared: false },
    ])('a tap on + keeps the change made $by', async ({ isShared, isLost, isWeak }) => {
      await signInDana();
      await fillBag(omelet);
      if (isShared) shareBag();
      const bag = await openScreen(CustomBagComponent);
      await change();
      // The two cases lose different responses: this one that to saving the quantity, the next
      // that to reading the bag.
      if (isLost) flows.loseAnswer('PUT /products/batch');
      if (isWeak) flows.loseAnswer(`GET /${flows.state.basket!.id}`);

      await bag.press('Increase Quantity');
      // The tab refreshes the bag when the guest returns to it.
      if (!isShared) await flows.actions.getBasket(true);

      await vi.waitFor(() => expect(quantities()).toEqual([2]));
      // The page only knows the dish without note and choice. Saving its outdated line with
      // quantity 2 would wipe out both, including the allergy note.
      expect(flows.state.basket!.products).toMatchObject([
        { specialinstructions: 'Severe nut allergy', choices: [{ choiceid: noMushrooms }] },
      ]);
      expect(failures).toEqual([]);
    });

    it('says that a friend has removed it', async () => {
      await signInDana();
      await fillBag(omelet);
      shareBag();
      const bag = await openScreen(CustomBagComponent);
      const { basket } = flows.state;
      // Removed behind the store's back, so the page still shows the line and its buttons when the
      // guest taps.
      await TestBed.inject(OloOrderingService).deleteFromBasket(basket!, basket!.products[0]!);

      await bag.press('Increase Quantity');

      await vi.waitFor(() => expect(failures).toHaveLength(1));
      // The guest is told what has happened instead of seeing a general error.
      expect(readFailure(failures[0]).message).toBe('This item is no longer in the bag.');
    });
  });

  it('reports each removed piece once, if the guest first reduces a line', async () => {
    await fillBag(bacon);
    const [line] = flows.state.basket!.products;
    await flows.actions.updateInBasket([new BasketProduct({ ...line, quantity: 3 })]);
    // The spy records the calls and still lets the real method run.
    const report = vi.spyOn(TestBed.inject(EventStateActions), 'removedFromBasket');
    // Holds back the answer until the platform has saved quantity 1. `vi.waitFor` tries again as
    // long as the callback rejects, and finally returns true, which confirms the removal.
    vi.spyOn(TestBed.inject(OverlayService), 'confirm').mockImplementation(() =>
      vi.waitFor(() => quantities()![0] === 1 || Promise.reject(new Error('Not saved.'))),
    );
    const bag = await openScreen(CustomBagComponent);
    // The taps lead from 3 to 2, to 1 and then to the question about removal.
    for (let tap = 0; tap < 3; tap++) await bag.press('Decrease Quantity');

    await vi.waitFor(() => expect(quantities()).toEqual([]));
    await vi.waitFor(() => {
      const removed = report.mock.calls.map(([lines]) => lines?.[0]?.basketProduct?.quantity);
      // 3 pieces become 1, which reports 2; the removal then reports the last one. Together that
      // makes 3. Reporting the line's original quantity on removal would count two pieces twice.
      expect(removed).toEqual([2, 1]);
    });
  });

  it('saves quantities before checkout, or says why checkout fails', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    // Refuses only the validation, and only once. The quantity can be saved, and the second press
    // on Checkout succeeds.
    flows.refuse('POST /olo/baskets/*/validate', 400, { message: 'The kitchen is closed.' });
    await bag.press('Increase Quantity');
    await bag.press('Checkout');
    await vi.waitFor(() => expect(failures).toMatchObject([{ message: 'The kitchen is closed.' }]));
    // The failed checkout came after saving, so the tap made just before it isn't lost.
    expect(quantities()).toEqual([2]);

    await bag.press('Checkout');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/checkout'));
  });

  it('keeps a typed tip if the guest adds another dish before checkout', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    // Waits for the tip that the page sets by itself, 10% of 4.50, so that it can't arrive later
    // and replace the typed one.
    await vi.waitFor(() => expect(flows.state.basket?.tip).toBe(0.45));
    await bag.press('Other Amount');
    await bag.fill('Other Amount ($)', '4.50');

    await bag.leave();
    // A new page is opened below, so the typed tip has to survive outside the component.
    bag.fixture.destroy();
    await flows.actions.addToBasket([{ productid: frenchToast, quantity: 1 }]);
    await (await openScreen(CustomBagComponent)).press('Checkout');

    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/checkout'));
    // The typed amount is kept as it is. A percentage would have changed with the second dish.
    expect(flows.state.basket?.tip).toBe(4.5);
  });

  it('keeps the chosen tip if the guest leaves the field for another amount empty', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    await bag.press('20%');
    // 20% of the bacon's 4.50 is 0.90.
    await vi.waitFor(() => expect(flows.state.basket?.tip).toBe(0.9));
    await bag.press('Other Amount');
    // An empty field means no other amount, not a tip of zero; otherwise checkout would replace
    // the 0.90.
    await bag.fill('Other Amount ($)', '');

    await bag.press('Checkout');

    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/checkout'));
    expect(flows.state.basket?.tip).toBe(0.9);
  });

  // In the first row the total returns to that of a bag without a code, 5.81. In the second it
  // rises because the bacon now costs 6 instead of 4.50.
  it.each([
    {
      change: 'a discount was lost',
      total: '$5.81',
      // Changes the bag on another device.
      happen: () => TestBed.inject(OloOrderingService).removeCoupon(flows.state.basket!),
    },
    { change: 'a price was raised', total: '$6.93', happen: () => flows.raisePrice(1701, 6) },
  ])('if $change, says so before checkout', async ({ total, happen }) => {
    await fillBag(bacon);
    await flows.actions.applyCoupon('TENPERCENT');
    const bag = await openScreen(CustomBagComponent);
    await vi.waitFor(() => expect(bag.text()).toContain('Checkout - $5.32'));
    // The page isn't told, so it still shows $5.32 when the guest presses Checkout.
    await happen();

    await bag.press('Checkout');
    await vi.waitFor(() => expect(failures).toMatchObject([{ message: 'Order.total_changed' }]));
    // The new total must be on the button before the guest is asked to press it again.
    await vi.waitFor(() => expect(bag.text()).toContain(`Checkout - ${total}`));
    expect(TestBed.inject(Router).url).toBe('/');

    // The guest has now seen the new total, so the same press goes through.
    await bag.press('Checkout');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/checkout'));
  });

  it('if the build requires it, checks the delivery minimum and alerts about wrong codes', async () => {
    const settings = { validateMinimumDelivery: true, alertCouponError: true };
    Object.assign(TestBed.inject(ENVIRONMENT), settings);
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    // Waits until the tip is set, because its response could otherwise replace the bag that is
    // changed by hand below.
    await vi.waitFor(() => expect(flows.state.basket?.tip).toBe(0.45));
    const basket = new Basket({ ...flows.state.basket!, deliverymode: 'dispatch' });
    // The bag's subtotal is 4.50, well below 15, so `meetsMinimum` has to stop the checkout.
    basket.restaurant!.minimumdeliveryorder = 15;
    TestBed.inject(StoreHandle).dispatch(setBasket(basket));

    await bag.press('Checkout');
    // The code field is empty. With `alertCouponError` on, this asks the guest for a code in an
    // alert.
    await bag.press('Apply');

    expect(questions).toMatchObject([
      { description: expect.stringContaining('required amount for delivery 15') },
      { title: 'Error.title', description: 'Enter a coupon code' },
    ]);
    expect(TestBed.inject(Router).url).toBe('/');
  });

  it('asks before it removes unavailable products, and asks again at checkout', async () => {
    await fillBag(bacon, frenchToast);
    // Only intervals are faked, so timeouts and responses go on in real time. It has to happen
    // before the page opens, or the page's repeated check would already run on a real interval.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    const bag = await openScreen(CustomBagComponent);
    agrees = false;
    flows.setTime(breakfast + 3 * 3_600_000);
    vi.advanceTimersByTime(3000);
    // The guest declines to remove the toast and is then offered another time, which they decline
    // as well.
    await vi.waitFor(() => expect(removals).toEqual([['French Toast'], ['Change Time']]));
    // Asking alone must not change the bag.
    expect(quantities()).toEqual([1, 1]);

    agrees = true;
    await bag.press('Checkout');
    await vi.waitFor(() => expect(quantities()).toEqual([1]));
    // Checkout doesn't accept the earlier no as final: it asks about the toast once more, and this
    // time it is removed.
    expect(removals).toEqual([['French Toast'], ['Change Time'], ['French Toast']]);
  });

  it('if the platform would reject a product that left the menu, names it once', async () => {
    await fillBag(bacon, frenchToast);
    const bag = await openScreen(CustomBagComponent);
    // Sold out after the page has opened, so it is the checkout that comes across it.
    flows.sellOut(1701);

    await bag.press('Checkout');

    await vi.waitFor(() => expect(quantities()).toEqual([1]));
    // Comparing the three lists at once shows that the guest sees exactly one message.
    // `explainFailure` doesn't alert the platform's error once the question about unavailable
    // products has been answered.
    expect([removals, questions, failures]).toEqual([[['Bacon']], [], []]);
  });

  it("if a product of tomorrow's order has sold out, says so", async () => {
    await fillBag(bacon, frenchToast);
    // Exactly one day after breakfast, when both dishes would be served; only the sale decides.
    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(1, 'day'));
    const bag = await openScreen(CustomBagComponent);
    flows.sellOut(1701);
    // Declining keeps the bacon in the bag, so that its label can be checked.
    agrees = false;

    await bag.press('Checkout');

    // Unlike in the test with the passed breakfast, no offer of another time follows the question.
    await vi.waitFor(() => expect(removals).toEqual([['Bacon']]));
    expect(bag.text()).toContain('Item Unavailable');
    expect(quantities()).toEqual([1, 1]);
  });

  it('products with options have an edit link, even if nothing was chosen', async () => {
    await fillBag(bacon, smokedTroutBenedict, frenchToast);
    const bag = await openScreen(CustomBagComponent);

    await vi.waitFor(() => {
      const links = [...bag.element.querySelectorAll('app-edit-link a')];
      // The bacon has no entry because it has nothing to choose. The links name their dish, as
      // "Edit" alone would sound the same for each line to a screen reader.
      expect(links.map((link) => link.getAttribute('aria-label'))).toEqual([
        'Edit Smoked Trout Benedict',
        'Edit French Toast',
      ]);
    });
  });

  it('includes utensils only on request', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    await bag.press('Need Utensils?');
    await vi.waitFor(() => expect(quantities()).toHaveLength(2));
    // The utensils are a product in the bag, which makes two lines, but `foodLines` leaves them
    // out of the list of cards.
    expect(bag.element.querySelectorAll('app-custom-basket-card')).toHaveLength(1);
    await bag.leave();
    await bag.comeBack();
    const { cartViewed } = TestBed.inject(StoreHandle).getValue().eventState;
    // The report of the viewed bag covers what is really in it, utensils included, so it has one
    // entry more than the page has cards.
    expect(cartViewed?.products).toHaveLength(2);

    await bag.press('Need Utensils?');
    await vi.waitFor(() => expect(quantities()).toHaveLength(1));
  });

  it('a tap on a suggestion adds it, or opens its page if it has options', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    await vi.waitFor(() => expect(bag.text()).toContain('You May Also Like'));
    await bag.press('Add Orange Juice');
    await vi.waitFor(() => expect(quantities()).toHaveLength(2));

    await bag.press('Add Latte');
    // The latte has options, so it isn't added. Its page opens with a mark in the address that it
    // came from a suggestion.
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toMatch(/latte\?isupsell=true$/));
    const { context, addedToBasket } = TestBed.inject(StoreHandle).getValue().eventState;
    expect(context).toBe('Cart Recommended Additions');
    // A single entry: the juice was added, the latte was only opened.
    expect(addedToBasket).toMatchObject([{ addMethod: 'cross-sell' }]);
  });

  // In the first row the juice joins the bacon, which makes 2. A rejection leaves 1, and an
  // expired bag leaves no bag, hence undefined.
  it.each([
    { answer: 'slow', delayMs: 200, pieces: 2 },
    { answer: 'rejected', status: 400, body: { message: 'Sold out.' }, pieces: 1 },
    { answer: 'bag expired', status: 400, body: { num: 209 }, pieces: undefined },
  ])('adding a suggestion shows the busy screen until the response: $answer', async (row) => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    await vi.waitFor(() => expect(bag.find('Add Orange Juice')).toBeDefined());
    const add = 'POST /olo/baskets/*/products/batch';
    if (row.delayMs) flows.delay(add, row.delayMs);
    else flows.refuse(add, row.status!, row.body);
    // The signal itself is kept, not its value, so each call reads the present state.
    const isCovered = TestBed.inject(StoreHandle).localAppState.loading;

    // A second tap can come before the busy screen.
    for (const dish of ['Add Orange Juice', 'Add Doughnut Holes']) bag.find(dish)!.click();
    // Checked without waiting: the screen has to be covered within the click itself, or another
    // tap could slip in.
    expect(isCovered()).toBe(true);

    await vi.waitFor(() => expect(isCovered()).toBe(false));
    // 2 and not 3 in the slow case shows that the tap on the second dish was ignored.
    expect(quantities()?.length).toBe(row.pieces);
    expect(failures).toHaveLength(row.delayMs ? 0 : 1);
  });

  it('if one group of suggestions is empty, shows the others', async () => {
    await fillBag(bacon);
    // One group has null instead of a list. It must be skipped without losing the toast in the
    // other.
    const groups = [{ items: null }, { items: [{ id: frenchToast }] }];
    flows.answer('GET /olo/baskets/*/upsell', { groups });
    const bag = await openScreen(CustomBagComponent);
    await vi.waitFor(() => expect(bag.find('Add French Toast')).toBeDefined());
  });

  it('reloads the offers each time it opens, because one may have been used', async () => {
    await signInDana();
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    await vi.waitFor(() => expect(bag.text()).toContain('Free Juice'));
    await bag.leave();
    flows.setTime(breakfast + 60_000);
    // Stands for an offer used up elsewhere in the meantime. The page must ask again on its
    // return, not show the list that it already has.
    flows.answer('GET /sparkfly/offers', { offer_states: [] });

    await bag.comeBack();

    await vi.waitFor(() => expect(bag.text()).not.toContain('Free Juice'));
  });

  it('applies a promo code, and shows it until it is removed', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    await bag.fill('Offer or Promo Code', 'OLDEGG');
    await bag.press('Apply');
    await vi.waitFor(() => expect(bag.text()).toContain('Code expired'));

    await bag.fill('Offer or Promo Code', 'TENPERCENT');
    // Pressing the button in the test doesn't put the focus into the field, so this is done by
    // hand.
    bag.element.querySelector<HTMLElement>('#promo-code')!.focus();
    await bag.press('Apply');
    // 10% of 4.50.
    await vi.waitFor(() => expect(bag.text()).toContain('- $0.45'));
    // The focus stays, although another field has replaced this one.
    expect(document.activeElement?.id).toBe('promo-code');

    // The request is sent again.
    for (const _ of [1, 2]) flows.refuse('DELETE /olo/baskets/*/coupon', 500);
    await bag.press('Remove');
    await vi.waitFor(() => expect(failures).toHaveLength(1));
    // The code still counts on the platform, so it must not vanish from the page after a failed
    // removal.
    expect(bag.text()).toContain('TENPERCENT');
  });

  it('checkout applies a typed code, and stops only once for a wrong one', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    const { url } = TestBed.inject(Router);
    await bag.fill('Offer or Promo Code', 'OLDEGG');
    await bag.press('Checkout');
    await vi.waitFor(() => expect(bag.text()).toContain('Code expired'));
    // The wrong code keeps the guest in the bag, so that they can read why it didn't work.
    expect(TestBed.inject(Router).url).toBe(url);

    // The same code is still in the field. Trying it again would keep the guest from ever
    // ordering, so it is passed over this time.
    await bag.press('Checkout');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/checkout'));

    await TestBed.inject(Router).navigateByUrl(url);
    // A different code is a new attempt, and checkout applies it without a press on Apply.
    await bag.fill('Offer or Promo Code', 'TENPERCENT');
    await bag.press('Checkout');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/checkout'));
    expect(flows.state.basket?.coupon?.couponcode).toBe('TENPERCENT');
  });

  it('shows no old error once an offer has been applied and removed', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    await bag.fill('Offer or Promo Code', 'OLDEGG');
    await bag.press('Apply');
    await vi.waitFor(() => expect(bag.text()).toContain('Code expired'));

    // Applied through the store, as an offer would be, while the field still holds the rejected
    // code.
    await flows.actions.applyCoupon('TENPERCENT');
    await bag.press('Remove');

    // The button is back once the field has returned; the error from before must not return with
    // it.
    await vi.waitFor(() => expect(bag.find('Apply')).toBeDefined());
    expect(bag.text()).not.toContain('Code expired');
  });

  // Both entries send a request before the validation, and its response already contains the
  // raised price. The validation then finds nothing new, so `CheckoutOpener` must compare with the
  // bag that the guest saw on pressing.
  it.each([
    { field: 'Offer or Promo Code', typed: 'TENPERCENT' },
    { field: 'Other Amount ($)', typed: '1' },
  ])('a raised price is not hidden by what is typed into "$field"', async ({ field, typed }) => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    // Lets the first tip settle, so that the raised price can't reach the page early with its
    // response.
    await vi.waitFor(() => expect(flows.state.basket?.tip).toBe(0.45));
    await bag.press('Other Amount');
    await bag.fill(field, typed);
    // Raised only after typing, so the guest still sees the price of 4.50.
    flows.raisePrice(1701, 6);

    await bag.press('Checkout');
    await vi.waitFor(() => expect(failures).toMatchObject([{ message: 'Order.total_changed' }]));
    await bag.press('Checkout');
    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/checkout'));
  });

  it('a log-out clears the typed code, so that the next person does not use it', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    await bag.fill('Offer or Promo Code', 'OLDEGG');
    await bag.press('Apply');
    await vi.waitFor(() => expect(bag.text()).toContain('Code expired'));

    // Only sends the signal. The rest of the log-out doesn't run, so it is this signal that clears
    // the field.
    TestBed.inject(LOGGED_OUT).next();
    await bag.fixture.whenStable();

    expect(bag.text()).not.toContain('Code expired');
    // The code itself must go too, as checkout would apply it for the next person.
    expect(bag.element.querySelector<HTMLInputElement>('#promo-code')?.value).toBe('');
  });

  it('checkout tries a rejected code again once the bag is worth more', async () => {
    await fillBag(bacon);
    const bag = await openScreen(CustomBagComponent);
    await bag.fill('Offer or Promo Code', 'BRUNCH5');
    await bag.press('Apply');
    await vi.waitFor(() => expect(bag.text()).toContain('from $20.00'));
    const [line] = flows.state.basket!.products;
    // Five pieces at 4.50 make 22.50, which is above the 20.00 that the code requires.
    await flows.actions.updateInBasket([new BasketProduct({ ...line, quantity: 5 })]);

    await bag.press('Checkout');

    await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe('/order/checkout'));
    // Checkout skips a rejected code only while the bag is unchanged. After the change the earlier
    // refusal no longer counts.
    expect(flows.state.basket?.coupon?.couponcode).toBe('BRUNCH5');
  });
});

/** Replaces texts with new elements, as browsers do when they translate a page. */
function translateAll(page: HTMLElement): void {
  // Skips elements that carry `translate=no` themselves. A child without the attribute would still
  // be translated, so the mark belongs on the element that directly holds the number.
  for (const element of page.querySelectorAll(':not([translate=no])')) {
    // The live list changes as nodes are replaced, so the loop runs over a copy.
    for (const text of [...element.childNodes].filter((node) => node.nodeType === Node.TEXT_NODE)) {
      const translation = document.createElement('font');
      translation.textContent = text.textContent!.toUpperCase();
      // Angular keeps its reference to the text node that is taken out here, so whatever it later
      // writes there no longer appears on the page.
      text.replaceWith(translation);
    }
  }
}
