/*
 * Drives the spotlight modal, and in places QuickAdd directly, against a local platform and checks
 * what ends up in the bag. Most tests create a bag or choose a restaurant, open a product, press
 * buttons by their label and compare the bag's lines as short texts. Failures, delays and lost
 * answers are arranged on the platform right before the step they should hit, so the order of
 * statements within a test matters.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { skip } from 'rxjs';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { OrderStartActions } from '../../api/store-actions/order-start-actions';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { waitForRequests } from '../../api/testing/wait-for-requests';
import { LineQuantities } from '../../bag/line-quantities';
import { BasketProduct } from '../../core/basket/basket-product';
import { ENVIRONMENT } from '../../core/config/environment';
import { EventStateSelectors } from '../../core/state/event-state/event-state.selectors';
import { StoreHandle } from '../../core/state/root-state';
import { aLine } from '../../core/testing/records';
import { buttermilkStack } from '../../handoff/testing/fill-bag';
import { BeginOrder } from '../../shared/order/begin-order';
import { FakeOverlays, setUpOverlays } from '../../shared/testing/fake-overlays';
import { openScreen } from '../../shared/testing/open-screen';
import { QuickAdd } from './quick-add';
import { SpotlightModalComponent } from './spotlight-modal.component';

/**
 * Names and ids are paired by position, so a new dish must be put at the same place in both lists.
 */
const [bacon, doughnutHoles, toast, latte, omelet, turkeyClub] = [
  70011701, 70011602, 70011401, 70011822, 70011202, 70011501,
];
const [halfAndHalfPlate, berryLemonade, sparklingWater] = [70011304, 70011813, 70011814];

describe('the spotlight', () => {
  const flows = setUpLocalPlatform();
  let overlays: FakeOverlays;

  // The modal's template can use RouterLink, which needs a router even though no routes are
  // visited here.
  beforeEach(() => {
    overlays = setUpOverlays();
    TestBed.configureTestingModule({ providers: [provideRouter([])] });
  });
  // Reads the state on each call and gives texts such as "2 Bacon", in the order of the lines.
  // Without a bag it is undefined.
  const bag = () => flows.state.basket?.products.map(({ name, quantity }) => `${quantity} ${name}`);

  /** Opens a product's spotlight for a guest who uses it. */
  async function open(id: number) {
    const close = vi.fn();
    // Needs a selected menu, so a test must create a bag or set the location before it opens a
    // spotlight.
    const product = flows.state.selectedMenu!.getProductById(id)!;
    return Object.assign(await openScreen(SpotlightModalComponent, { product, close }), { close });
  }
  // Presses the choices in the given order and returns once the modal has closed as added, so the
  // next step can rely on the bag.
  const add = async (id: number, ...choices: string[]) => {
    const spotlight = await open(id);
    for (const choice of choices) await spotlight.press(choice);
    await spotlight.press('Add to Bag');
    await vi.waitFor(() => expect(spotlight.close).toHaveBeenCalledWith('added'));
  };

  it('increases the quantity of an existing line, unless the platform rejects it', async () => {
    await flows.actions.createBasket(7001);
    await add(bacon);
    // Set after the first add, because it should hit the increase of the existing line. It refuses
    // one request: the second tap below goes through.
    flows.refuse('PUT /olo/baskets/*/products/batch', 500, { message: 'The kitchen is on fire' });

    const spotlight = await open(bacon);
    await spotlight.press('Add to Bag');
    await vi.waitFor(() => expect(overlays.failureTexts).toEqual(['The kitchen is on fire']));
    expect(spotlight.close).not.toHaveBeenCalled();
    // Still 1, since the increase was made on a copy of the line.
    expect(bag()).toEqual(['1 Bacon']);

    // The same modal is used again, which shows that a failed attempt doesn't block the next one.
    await spotlight.press('Add to Bag');
    await vi.waitFor(() => expect(bag()).toEqual(['2 Bacon']));
  });

  it('adds only one after a second tap while it closes', async () => {
    await flows.actions.createBasket(7001);
    const spotlight = await open(bacon);
    await spotlight.press('Add to Bag');
    await vi.waitFor(() => expect(spotlight.close).toHaveBeenCalled());
    // The close function is a mock, so the modal stays on screen and the second tap really reaches
    // it.
    await spotlight.press('Add to Bag');
    // Gives a wrongly sent second request the time to arrive before the bag is checked.
    await waitForRequests();
    expect(bag()).toEqual(['1 Bacon']);
  });

  it('adds the syrup that always comes with a new dish', async () => {
    await flows.actions.createBasket(7001);
    const stack = flows.state.selectedMenu!.getProductById(buttermilkStack)!;
    const quickAdd = TestBed.inject(QuickAdd);

    await quickAdd.add(stack, 1, []);
    expect(bag()).toEqual(['1 Buttermilk Stack', '1 Maple Syrup Cup']);

    // The second call raises the quantity of the existing line, and companions are added for new
    // lines only, so the syrup stays at 1.
    await quickAdd.add(stack, 1, []);
    expect(bag()).toEqual(['2 Buttermilk Stack', '1 Maple Syrup Cup']);
  });

  it('adds a new line if a friend has changed the existing one', async () => {
    await flows.actions.createBasket(7001);
    await add(bacon);
    const { basket } = flows.state;
    const [{ id: productid }] = basket!.products as [BasketProduct];
    // The update names the line by its own id in the bag, passed as productid, not by the id of
    // the dish.
    const noted = { productid, quantity: 1, specialinstructions: 'Burnt, please' };
    const ordering = TestBed.inject(OloOrderingService);
    await ordering.updateInBasket(basket!, [new BasketProduct(noted)]);
    // The first try to read the bag fails.
    flows.loseAnswer(`GET /${basket!.id}`);

    await add(bacon);

    // The refreshed line now has instructions and no longer matches, so the bacon gets its own
    // line instead of raising the first to 2.
    expect(flows.state.basket!.products).toMatchObject([
      { quantity: 1, specialinstructions: 'Burnt, please' },
      { quantity: 1, specialinstructions: null },
    ]);
  });

  it('adds to a quantity that was just changed in the bag', async () => {
    await flows.actions.createBasket(7001);
    await add(bacon);
    // Keeps the quantity change under way while the next product is added.
    flows.delay('PUT /olo/baskets/*/products/batch', 500);
    TestBed.inject(LineQuantities).set(flows.state.basket!.products[0]!, 2);

    await add(bacon);
    // The change to 2 has to finish first, then 1 is added: 2 + 1 = 3.
    expect(bag()).toEqual(['3 Bacon']);
  });

  it('adds and reports the product once for two taps', async () => {
    await flows.actions.createBasket(7001);
    const told = vi.fn();
    // Drops the first value, so that the mock counts the ones that follow it.
    TestBed.inject(EventStateSelectors).addedToBasket.pipe(skip(1)).subscribe(told);

    const spotlight = await open(bacon);
    // Neither press waits for the other. The modal isn't marked as added yet at the second tap, so
    // the shared call in QuickAdd has to prevent the duplicate.
    await Promise.all([spotlight.press('Add to Bag'), spotlight.press('Add to Bag')]);

    await vi.waitFor(() => expect(spotlight.close).toHaveBeenCalled());
    expect(bag()).toEqual(['1 Bacon']);
    expect(told).toHaveBeenCalledOnce();
  });

  it('adds a new line for other add-ons or if the quantity limit is reached', async () => {
    await flows.actions.createBasket(7001);
    await add(toast);
    await add(toast, 'Half Avocado', 'Butter & Jam');
    // The same add-ons in another order count as the same options, so this raises the line above
    // to 2.
    await add(toast, 'Butter & Jam', 'Half Avocado');
    await add(doughnutHoles, 'Increase Quantity');
    // Each of these adds 2. Together they would be 4, which is over the limit, so a second line of
    // 2 appears.
    await add(doughnutHoles, 'Increase Quantity');

    expect(bag()).toEqual(['1 Toast', '2 Toast', '2 Doughnut Holes', '2 Doughnut Holes']);
    const [event] = TestBed.inject(StoreHandle).getValue().eventState.addedToBasket!;
    // The event tells the quantity of this add, 2, and the price of a single product.
    expect(event?.basketProduct).toMatchObject({ quantity: 2, costperproduct: 6.25 });
  });

  it.each([{ isKiosk: false }, { isKiosk: true }])(
    'without a bag offers the waitlist, except at kiosks ($isKiosk)',
    async ({ isKiosk }) => {
      // Must be set before the modal opens, which asks just once, on creation, whether the guest
      // can choose a restaurant.
      TestBed.inject(ENVIRONMENT).isKiosk = isKiosk;
      await flows.actions.setLocation(7001);

      const spotlight = await open(bacon);

      expect(spotlight.find('Start An Order')).toBeDefined();
      expect(!spotlight.find('Get In Line')).toBe(isKiosk);
    },
  );

  it('can add a product while the bag is still being created', async () => {
    await flows.actions.setLocation(7001);
    const orderStart = TestBed.inject(OrderStartActions);
    // Bound before the spy replaces the method; otherwise the mock would call itself.
    const create = orderStart.createBasket.bind(orderStart);
    // A placeholder for the type checker. The promise's executor runs at once and replaces it with
    // the real resolve function.
    let answer = (): void => {};
    const answers = new Promise<void>((resolve) => (answer = resolve));
    vi.spyOn(orderStart, 'createBasket').mockImplementation((place) =>
      answers.then(() => create(place)),
    );
    // Not awaited, because it can't finish before the answer is released below.
    void TestBed.inject(BeginOrder).moveBagIfPossible(flows.state.selectedLocation!);

    const spotlight = await open(bacon);
    expect(spotlight.find('Start An Order')).toBeUndefined();
    // Awaited only after the answer, since the press may wait for the bag and the test would hang.
    const added = spotlight.press('Add to Bag');
    answer();

    await added;
    await vi.waitFor(() => expect(bag()).toEqual(['1 Bacon']));
  });

  it('adds a new line if the existing one has a name or special instructions', async () => {
    await flows.actions.createBasket(7001);
    const line = { productid: bacon, quantity: 1, choices: [] };
    await flows.actions.addToBasket([
      aLine({ ...line, specialinstructions: 'Burnt, please' }),
      aLine({ ...line, recipient: 'Ada' }),
    ]);
    await add(bacon);
    await add(bacon);

    // Neither existing line matches: one has instructions, the other a recipient. The first add
    // makes a third line, and the second raises it to 2.
    expect(bag()).toEqual(['1 Bacon', '1 Bacon', '2 Bacon']);
  });

  // Zero calories are a known value and are shown. The last two dishes must show no calories at
  // all.
  it.each([
    { dish: omelet, shows: 'Calories540' },
    { dish: sparklingWater, shows: 'Calories0' },
    { dish: berryLemonade, shows: undefined },
    { dish: halfAndHalfPlate, shows: undefined },
  ])('for product $dish shows calories: $shows', async ({ dish, shows }) => {
    await flows.actions.setLocation(7001);
    const text = (await open(dish)).text();
    if (shows) expect(text).toContain(shows);
    else expect(text).not.toContain('Calories');
  });

  it('requires one option and includes its price', async () => {
    await flows.actions.createBasket(7001);
    const spotlight = await open(latte);
    // The options are loaded after the modal has opened, so the button may not be there yet.
    await vi.waitFor(() => expect(spotlight.find('Oat')).toBeDefined());
    expect(spotlight.find('Add to Bag')?.disabled).toBe(true);

    await spotlight.press('Oat');
    await spotlight.press('Increase Quantity');

    // One latte with oat costs $6.05, and two make $12.10.
    expect(spotlight.find('Add to Bag')?.textContent).toContain('$12.10');
  });

  it('offers to change the order time for an unavailable product', async () => {
    await flows.actions.createBasket(7001);
    const spotlight = await open(turkeyClub);
    expect(spotlight.text()).toContain('Item Unavailable Served Everyday, 11:00 AM to Close');
    expect(spotlight.find('Add to Bag')).toBeUndefined();

    await spotlight.press('Change Order Time');

    expect(spotlight.close).toHaveBeenCalledWith('change-order');
  });

  it('leads to the product page, or without a bag to a new order', async () => {
    await flows.actions.setLocation(7001);

    await (await open(omelet)).press('Customize');
    const spotlight = await open(toast);
    await spotlight.press('Half Avocado');
    expect(spotlight.text().match(/add-ons/g)).toHaveLength(1);
    await spotlight.press('Start An Order');

    expect(spotlight.close).toHaveBeenCalledWith('start-order');
  });
});
