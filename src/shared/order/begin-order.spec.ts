import { TestBed } from '@angular/core/testing';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import {
  breakfast,
  setUpLocalPlatform,
} from '../../api/store-actions/testing/set-up-local-platform';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { PendingPayment } from '../../api/store-actions/pending-payment';
import { signInDana } from '../../api/testing/local-platform';
import { BasketProduct } from '../../core/basket/basket-product';
import type { HandoffPreference } from '../../core/basket/handoff-preference';
import { DeliveryAddress } from '../../core/order/delivery-address';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { setReopenedOrder } from '../../core/state/app-state/app-state.actions';
import {
  setGroupOrder,
  setOrderWish,
} from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aGroupOrder, aRestaurant } from '../../core/testing/records';
import { dayjs } from '../../core/time/dayjs';
import { setUpOverlays } from '../testing/fake-overlays';
import type { BagMoveLosses } from './bag-move-losses';
import { BeginOrder } from './begin-order';
import { GlobalService } from './global.service';
import { OutsideOrdering } from './outside-ordering';

const marketStreet = 7001;
const foundryRow = 7002;
const orchardGate = 7003;
const lanternHill = 7004;
const statehouseRoad = 7006;
const riversideDepot = 7005;
const airportConcourse = 7007;
const oldMill = 7008;

const bacon = new BasketProduct({ productid: 70011701, quantity: 1 });
const benedict = new BasketProduct({
  productid: 70011302,
  quantity: 1,
  choices: [{ choiceid: 700150101, quantity: 1 }],
});

const toastWithBacon = new BasketProduct({
  productid: 70011103,
  quantity: 1,
  choices: [{ choiceid: 700150301, quantity: 1 }],
});
const utensils = new BasketProduct({ productid: 70012401, quantity: 1 });

describe('moving the bag to another restaurant', () => {
  const flows = setUpLocalPlatform();
  /** The modals that the guest saw. */
  let modals: string[];
  let answer: boolean;
  const open = vi.fn();

  beforeEach(() => {
    modals = [];
    answer = true;
    const { confirm, show } = setUpOverlays();
    confirm.mockImplementation(async ({ title, description }) => {
      modals.push(`${title}: ${description}`);
      return answer;
    });
    show.mockImplementation(async (_modal, inputs) => {
      const { invalids, others } = inputs as BagMoveLosses;
      const names = invalids?.map(({ name }) => name);
      modals.push(names ? `Losses: ${names};${others}` : 'Order Time');
      return answer;
    });
    TestBed.configureTestingModule({
      providers: [{ provide: OutsideOrdering, useValue: { open } }],
    });
  });

  const home = new DeliveryAddress({
    streetaddress: '12 Tailor St',
    city: 'Quillhaven',
    zipcode: '60991',
  });
  const find = async (id: number) =>
    (await TestBed.inject(CuvelLocationService).location(id)) as Restaurant;
  const fill = async (...lines: BasketProduct[]) =>
    flows.actions.addToBasket(lines, await find(marketStreet));
  const follow = async (id: number) => TestBed.inject(BeginOrder).moveBagIfPossible(await find(id));
  const prepareBagAt = async (id: number) =>
    TestBed.inject(GlobalService).prepareBagAt(await find(id));
  const bag = () => ({
    at: flows.state.basket?.vendorid,
    holds: flows.state.basket?.products.map(({ name }) => name),
  });

  const redeemReward = async () => {
    await signInDana();
    const { authentication: user, basket } = flows.state;
    const ordering = TestBed.inject(OloOrderingService);
    const [reward] = await ordering.basketQualifyingRewards(user!, basket!);
    await flows.actions.applyReward(reward!);
  };

  it('opening a menu moves the bag if nothing is lost, and says where it is', async () => {
    await fill(bacon, bacon, utensils);

    await follow(foundryRow);

    expect(bag()).toEqual({ at: foundryRow, holds: ['Bacon', 'Bacon', 'Utensils & Napkins'] });
    expect(modals).toEqual([expect.stringContaining('Your bag is at Foundry Row now.')]);
  });

  describe('if something may be lost', () => {
    const note = 'No nuts please, allergy';
    const noted = new BasketProduct({ ...bacon, specialinstructions: note });

    it.each([
      { loss: 'a product', lines: [bacon, benedict], question: 'Smoked Trout Benedict;' },
      { loss: 'a note', lines: [noted], question: `;Bacon: ${note}` },
      {
        loss: 'an option',
        lines: [toastWithBacon],
        prepare: () => flows.answer('GET /olo/products/*/modifiers', { optiongroups: [] }),
        question: ';French Toast: Bacon',
      },
      {
        loss: 'a promo code',
        lines: [bacon],
        prepare: () => flows.actions.applyCoupon('TENPERCENT'),
        question: ';TENPERCENT',
      },
      { loss: 'a reward', lines: [bacon], prepare: redeemReward, question: ';$3 off' },
    ])('such as $loss, opening a menu costs nothing, and adding there asks', async (row) => {
      await fill(...row.lines);
      await row.prepare?.();
      const before = flows.state.basket;

      await follow(foundryRow);
      expect(flows.state.basket).toBe(before);
      expect(modals).toEqual([]);

      answer = false;
      expect(await prepareBagAt(foundryRow)).toBe(false);
      expect(flows.state.basket).toBe(before);
      expect(modals).toEqual([`Losses: ${row.question}`]);

      answer = true;
      expect(await prepareBagAt(foundryRow)).toBe(true);
      expect(bag().at).toBe(foundryRow);
    });
  });

  it('if the first move fails, the next one keeps the delivery and names the restaurant', async () => {
    await fill(bacon);
    await flows.actions.makeDispatch(home);

    flows.refuse('POST /olo/baskets/*/transfer', 503);
    await follow(statehouseRoad);
    expect(modals).toEqual([]);

    expect(await prepareBagAt(statehouseRoad)).toBe(true);
    expect(flows.state.basket?.isDelivery()).toBe(true);
    expect(modals).toEqual([
      expect.stringContaining('Your order will now come from Statehouse Road'),
    ]);
  });

  describe('the handoff and time that the guest chose', () => {
    const noon = dayjs(breakfast).utcOffset(-5).hour(12).minute(0);
    const terms = () => {
      const { deliverymode, deliveryaddress, timewanted } = flows.state.basket!;
      return [deliverymode, deliveryaddress?.streetaddress, timewanted?.format('H:mm')];
    };

    it.each([{ lines: [bacon] }, { lines: [] }])(
      'return after a restaurant without them, with $lines.length products in the bag',
      async ({ lines }) => {
        await follow(marketStreet);
        if (lines.length) await fill(...lines);
        await flows.actions.makeDispatch(home);
        await flows.actions.setTimeWanted(noon);
        const chosen = terms();

        await follow(lanternHill);
        expect(terms()).toEqual(['pickup', undefined, undefined]);
        expect(modals.pop()).toMatch(/Lantern Hill can&#39;t deliver.*is now set for ASAP/);

        // After a restart, the preference is plain JSON.
        const kept = JSON.stringify(TestBed.inject(StoreHandle).getValue().localAppState.orderWish);
        TestBed.inject(StoreHandle).dispatch(setOrderWish(JSON.parse(kept) as HandoffPreference));
        await follow(marketStreet);
        expect(terms()).toEqual(chosen);
        expect(modals.pop()).toMatch(/will now deliver your order to 12 Tailor St.*12:00 PM again/);
      },
    );

    it('are not replaced by those of another restaurant', async () => {
      await fill(bacon);
      await follow(orchardGate);
      expect(terms()).toEqual(['curbside', undefined, undefined]);
      await follow(marketStreet);
      expect(terms()).toEqual(['pickup', undefined, undefined]);
      expect(modals).toEqual([
        expect.stringContaining('Orchard Gate brings your order out to your car'),
        expect.stringContaining('Please come in to pick up your order at Market Street.'),
      ]);
    });

    it('return even if the bag is still empty', async () => {
      await follow(marketStreet);
      await flows.actions.makeCurbside();
      await follow(statehouseRoad);
      expect(terms()[0]).toBe('pickup');
      await follow(marketStreet);
      expect(terms()[0]).toBe('curbside');
      expect(modals).toEqual([]);
    });

    it('are forgotten when the guest chooses others', async () => {
      await fill(bacon);
      await flows.actions.makeDispatch(home);
      await follow(orchardGate);
      await flows.actions.setDeliveryMode('drivethru');
      await follow(marketStreet);
      expect(terms()).toEqual(['pickup', undefined, undefined]);
    });
  });

  it.each([
    { reason: 'accepts no transfers', id: oldMill },
    { reason: 'takes no online orders', id: riversideDepot },
    { reason: 'takes orders on another site', id: airportConcourse },
    { reason: 'rejects the transfer', id: foundryRow, status: 400 },
    { reason: 'cannot be reached', id: foundryRow, status: 503 },
  ])('if the restaurant $reason, the bag stays unchanged', async ({ id, status }) => {
    await fill(bacon, benedict);
    const before = bag();
    if (status) flows.refuse('POST /olo/baskets/*/transfer', status);

    await follow(id);

    expect(bag()).toEqual(before);
    expect(modals).toEqual([]);
  });

  it('if the restaurant takes orders on another site, opens it once and keeps the bag', async () => {
    await follow(airportConcourse);
    expect(open).toHaveBeenCalledWith(expect.stringContaining('/outside/elsewhere'), 'replace');
    expect(bag().at).toBeUndefined();

    // A phone opens the browser each time.
    open.mockClear();
    expect(await prepareBagAt(airportConcourse)).toBe(false);
    expect(open).toHaveBeenCalledOnce();
  });

  it.each([
    { decision: 'can keep it', agrees: false, at: marketStreet, holds: ['Bacon'] },
    { decision: 'can start a new one', agrees: true, at: oldMill, holds: [] },
  ])("if the bag can't move, the guest $decision", async ({ agrees, at, holds }) => {
    await fill(bacon);
    await follow(oldMill);
    answer = agrees;

    expect(await prepareBagAt(oldMill)).toBe(agrees);

    expect(modals).toEqual([expect.stringContaining('move to Old Mill')]);
    expect(bag()).toEqual({ at, holds });
  });

  it.each([
    { warning: 'may still be charged', prepare: () => TestBed.inject(PendingPayment).save() },
    {
      warning: 'The order that you modified earlier stays canceled.',
      prepare: () => TestBed.inject(StoreHandle).dispatch(setReopenedOrder(true)),
    },
  ])('starting a new bag warns: $warning', async ({ warning, prepare }) => {
    await fill(bacon);
    prepare();
    answer = false;

    await prepareBagAt(oldMill);

    expect(modals).toEqual([expect.stringContaining(warning)]);
  });

  it('if the guest keeps the bag, it is still a delivery', async () => {
    await fill(bacon);
    await flows.actions.makeDispatch(home);
    flows.refuse('POST /olo/baskets/*/transfer', 400);
    answer = false;

    const isBegun = await TestBed.inject(GlobalService).beginOrderAt(await find(foundryRow));

    expect(isBegun).toBe(false);
    expect(flows.state.basket).toMatchObject({ vendorid: marketStreet, deliverymode: 'dispatch' });
  });

  it.each([{ hasTime: true }, { hasTime: false }])(
    'if the restaurant is closed, starts only if the guest chooses a time: $hasTime',
    async ({ hasTime }) => {
      flows.setTime(breakfast + 12 * 3_600_000);
      await follow(marketStreet);
      answer = hasTime;

      expect(await prepareBagAt(marketStreet)).toBe(hasTime);

      expect(modals).toEqual(['Order Time']);
    },
  );

  it.each([
    { outcome: 'applies the reward again', refusal: undefined, rewards: ['$3 off'], news: [] },
    {
      outcome: 'names the lost reward',
      refusal: 'PUT /olo/baskets/*/loyaltyrewards/byref',
      rewards: [],
      news: [expect.stringContaining('$3 off no longer applies')],
    },
  ])("if the order can't start after the move, restores the bag and $outcome", async (row) => {
    await fill(bacon);
    await redeemReward();
    await flows.actions.makeDispatch(home);
    for (const _ of [1, 2]) flows.refuse('PUT /olo/baskets/*/deliverymode', 500);
    if (row.refusal) flows.refuse(row.refusal, 400);

    const start = TestBed.inject(GlobalService).beginOrderAt(await find(foundryRow), 'pickup');
    await start.catch(() => undefined);

    expect(bag()).toEqual({ at: marketStreet, holds: ['Bacon'] });
    expect(flows.state.basket?.appliedrewards?.map(({ label }) => label)).toEqual(row.rewards);
    expect(modals.slice(1)).toEqual(row.news);
  });

  it("if the new bag can't start, keeps the old one", async () => {
    await fill(bacon);
    const refusal = { message: 'The kitchen is full.' };
    flows.refuse('POST /olo/baskets/create', 400, refusal);

    await expect(prepareBagAt(oldMill)).rejects.toMatchObject(refusal);
    await expect(prepareBagAt(riversideDepot)).rejects.toMatchObject({ message: /unavailable/ });

    expect(bag()).toEqual({ at: marketStreet, holds: ['Bacon'] });
  });

  it.each([
    { isavailable: false, reason: 'Online ordering is unavailable at this time' },
    { isavailable: true, reason: 'does not offer online ordering' },
  ])('without online ordering, fails with "$reason"', async ({ isavailable, reason }) => {
    const restaurant = aRestaurant({ isavailable, supportsonlineordering: false });
    await expect(TestBed.inject(GlobalService).prepareBagAt(restaurant)).rejects.toThrow(reason);
  });

  it('the order time stays the same at each restaurant', async () => {
    const noon = dayjs(breakfast).utcOffset(-5).hour(12).minute(0);
    await fill(bacon);
    await flows.actions.setTimeWanted(noon);

    for (const id of [foundryRow, marketStreet, oldMill]) {
      await prepareBagAt(id);
      expect(flows.state.basket?.vendorid).toBe(id);
      expect(flows.state.basket?.timewanted?.isSame(noon)).toBe(true);
    }
  });

  it("after a group order, the new bag is ASAP instead of the host's time", async () => {
    await fill(bacon);
    await flows.actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).hour(12).minute(0));
    const groupOrder = aGroupOrder({ basket: flows.state.basket });
    TestBed.inject(StoreHandle).dispatch(setGroupOrder(groupOrder));

    await prepareBagAt(oldMill);

    expect(flows.state.basket).toMatchObject({ vendorid: oldMill, timemode: 'asap' });
  });

  it('starting an order for a product opens the menu there', async () => {
    await fill(bacon);
    await TestBed.inject(GlobalService).beginOrderAt(await find(foundryRow), null, 'market-omelet');
    expect(flows.state.productRedirect?.product_slug).toBe('market-omelet');
  });

  it("if another tab moved the bag, shows the bag's restaurant", async () => {
    await fill(bacon);
    const { basket } = flows.state;
    await flows.actions.transferBasket(await find(foundryRow));
    flows.actions.setBasket(basket);
    await flows.actions.setLocation(marketStreet);

    await expect(flows.actions.addToBasket([benedict])).rejects.toBeDefined();

    expect(bag().at).toBe(foundryRow);
    expect(flows.state.selectedLocation?.id).toBe(foundryRow);
  });
});
