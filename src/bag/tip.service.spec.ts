import { TestBed } from '@angular/core/testing';
import { OloOrderingService } from '../api/ordering/olo-ordering.service';
import { breakfast, setUpLocalPlatform } from '../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../api/testing/local-platform';
import { Basket } from '../core/basket/basket';
import { BasketProduct } from '../core/basket/basket-product';
import { ENVIRONMENT } from '../core/config/environment';
import { dayjs } from '../core/time/dayjs';
import { bacon, fillBag } from '../handoff/testing/fill-bag';
import { placeOrder } from '../orders/testing/place-order';
import { AccountService } from '../shared/account/account.service';
import { GroupOrdersService } from './group-order/group-orders.service';
import { GroupOrdering } from './group-ordering.service';
import { TipService } from './tip.service';

describe('the tip', () => {
  const flows = setUpLocalPlatform();
  const tip = () => flows.state.basket?.tip;
  const setQuantity = async (quantity: number) => {
    const [line] = flows.state.basket!.products;
    await flows.actions.updateInBasket([new BasketProduct({ ...line!, quantity })]);
  };

  /** A bag with one bacon for $4.50. */
  async function open(): Promise<TipService> {
    await fillBag(bacon);
    const tipService = TestBed.inject(TipService);
    await vi.waitFor(() => expect(tip()).toBe(0.45));
    return tipService;
  }

  it('starts at the default and changes with the subtotal', async () => {
    const tipService = await open();
    expect(tipService.presets().map(({ value }) => value)).toEqual([0, 0.45, 0.68, 0.9]);

    await setQuantity(2);

    await vi.waitFor(() => expect(tip()).toBe(0.9));
    expect(tipService.percentOf({ tip: 0.9, subtotal: 9 })).toBe(10);
  });

  it('choosing a preset after a custom amount applies the preset', async () => {
    const tipService = await open();
    await tipService.setPreset(2);
    await tipService.setTip(5);
    await tipService.setPreset(2);

    expect(tip()).toBe(0.68);
  });

  it.each([
    { chosen: 'another amount', amount: 2.09 },
    { chosen: 'none', amount: 0 },
  ])('after the guest has chosen $chosen, stays the same', async ({ amount }) => {
    const tipService = await open();
    await tipService.setTip(amount);
    await setQuantity(2);

    // Another change waits for what the service has begun.
    await setQuantity(3);
    expect(tip()).toBe(amount);
  });

  it('in a group order, is set by the host', async () => {
    await open();
    const groupOrder = await TestBed.inject(GroupOrdersService).fetchGroupOrder('go-open');
    const shared = await TestBed.inject(OloOrderingService).getBasket(
      new Basket(groupOrder.basket),
    );

    await TestBed.inject(GroupOrdering).join(groupOrder, shared);
    await setQuantity(2);

    // Another change waits for what the service has begun.
    await setQuantity(3);
    expect(tip()).toBe(0);
  });

  it("if the default couldn't be set, tries again", async () => {
    await fillBag(bacon);
    for (const _ of [1, 2]) flows.refuse('PUT /olo/baskets/*/tip', 500);
    TestBed.inject(TipService);
    await vi.waitFor(() => expect(flows.state).toMatchObject({ defaultTip: true }));
    await vi.waitFor(() => expect(flows.state.tipPreset).toBeUndefined());

    await setQuantity(2);

    await vi.waitFor(() => expect(tip()).toBe(0.9));
  });

  it('if an earlier choice fails, is the last one', async () => {
    const tipService = await open();
    flows.refuse('PUT /olo/baskets/*/tip', 500);

    await Promise.allSettled([tipService.setPreset(2), tipService.setPreset(3)]);

    expect([tip(), tipService.chosen()]).toEqual([0.9, 3]);
  });

  it.each([
    { quantity: 1, choice: 0, then: 2, tip: 2, shown: undefined },
    { quantity: 1, choice: 0, then: 2, resets: true, tip: 0.9, shown: 1 },
    { quantity: 1, choice: undefined, then: 2, tip: 0.9, shown: 1 },
    { quantity: 2, choice: 3, then: 1, tip: 0.9, shown: undefined },
    { quantity: 2, choice: 0, then: 1, tip: 0, shown: 3 },
  ])('if the guest chose $choice, is $tip after the presets change', async (row) => {
    const settings = { tipThreshold: 8, tipResetOnThresholdChange: row.resets ?? false };
    Object.assign(TestBed.inject(ENVIRONMENT), settings);
    await fillBag(bacon);
    await setQuantity(row.quantity);
    const tipService = TestBed.inject(TipService);
    await vi.waitFor(() => expect(tip()).toBeGreaterThan(0));
    if (row.choice !== undefined) await tipService.setPreset(row.choice);

    await setQuantity(row.then);

    await vi.waitFor(() => expect([tip(), tipService.chosen()]).toEqual([row.tip, row.shown]));
  });

  it('after the bag was emptied, is $0, then the default for the next order', async () => {
    const tipService = await open();
    const [line] = flows.state.basket!.products;
    await flows.actions.deleteFromBasket(line!);
    await vi.waitFor(() => expect(tip()).toBe(0));
    await flows.actions.addToBasket([new BasketProduct({ productid: bacon, quantity: 1 })]);
    // Another change waits for what the service has begun.
    await setQuantity(2);
    expect([tip(), tipService.chosen()]).toEqual([0, 0]);

    flows.actions.clearBasket();
    await fillBag(bacon);

    await vi.waitFor(() => expect(tip()).toBe(0.45));
  });

  it('a chosen percentage stays when the guest replaces the only dish', async () => {
    const tipService = await open();
    await tipService.setPreset(3);
    const [line] = flows.state.basket!.products;
    await flows.actions.deleteFromBasket(line!);
    await vi.waitFor(() => expect(tip()).toBe(0));

    await flows.actions.addToBasket([new BasketProduct({ productid: bacon, quantity: 1 })]);

    await vi.waitFor(() => expect([tip(), tipService.chosen()]).toEqual([0.9, 3]));
  });

  it.each([
    { choice: 'a preset', choose: (tips: TipService) => tips.setPreset(3), next: 0.9 },
    { choice: 'another amount', choose: (tips: TipService) => tips.setTip(5), next: 0.45 },
  ])('after an order with $choice, starts at $next', async (row) => {
    await row.choose(await open());

    flows.actions.clearBasket();
    await fillBag(bacon);

    await vi.waitFor(() => expect(tip()).toBe(row.next));
  });

  it('after a log-out with an empty bag, starts at the default', async () => {
    await signInDana();
    const tipService = await open();
    await tipService.setPreset(3);
    await flows.actions.deleteFromBasket(flows.state.basket!.products[0]!);
    await vi.waitFor(() => expect(tip()).toBe(0));

    await TestBed.inject(AccountService).signOut();
    await flows.actions.addToBasket([new BasketProduct({ productid: bacon, quantity: 1 })]);

    await vi.waitFor(() => expect(tip()).toBe(0.45));
  });

  it.each([
    { choice: 'a typed amount', choose: (tips: TipService) => tips.setTip(5), tip: 5, twice: 5 },
    { choice: '20%', choose: (tips: TipService) => tips.setPreset(3), tip: 0.9, twice: 1.8 },
    { choice: 'no tip', choose: (tips: TipService) => tips.setPreset(0), tip: 0, twice: 0 },
  ])('of a modified order is still $choice', async (row) => {
    await signInDana();
    const tipService = await open();
    const order = await placeOrder({}, async (actions) => {
      await actions.setTimeWanted(dayjs(breakfast).utcOffset(-5).add(1, 'day'));
      await row.choose(tipService);
    });
    await fillBag(bacon);
    await tipService.setPreset(2);

    await flows.actions.modifyRecentOrder(order);
    expect(tip()).toBe(row.tip);

    await setQuantity(2);
    await vi.waitFor(() => expect(tip()).toBe(row.twice));
  });

  it('can be "no tip" with any presets and subtotal', async () => {
    Object.assign(TestBed.inject(ENVIRONMENT), { tipThreshold: 8 });
    await fillBag(bacon);
    const tipService = TestBed.inject(TipService);
    await vi.waitFor(() => expect(tip()).toBe(4));
    expect(tipService.presets().map(({ value }) => value)).toEqual([2, 4, 6, 0]);
    await tipService.setPreset(3);
    expect(tip()).toBe(0);

    await setQuantity(2);

    // Another change waits for what the service has begun.
    await setQuantity(3);
    expect(tip()).toBe(0);
  });

  it("if the restaurant's percentages can't load, keeps the usual ones", async () => {
    TestBed.inject(ENVIRONMENT).supportsDynamicCMSTips = true;
    flows.refuse('GET /7001/tipping-options', 500);
    const tipService = await open();
    expect(tipService.presets().map(({ value }) => value)).toEqual([0, 0.45, 0.68, 0.9]);
  });

  it('after an order, starts at the default even without a bag', async () => {
    const tipService = await open();
    await tipService.setTip(5);
    flows.actions.clearBasket();

    await tipService.applyDefaultTip();
    await fillBag(bacon);

    await vi.waitFor(() => expect(tip()).toBe(0.45));
  });

  it('typed while an earlier one is being saved is kept', async () => {
    const tipService = await open();
    tipService.typed.set('4.50');
    const saved = tipService.applyTyped();
    tipService.typed.set('8.00');
    await saved;
    expect(tipService.typed()).toBe('8.00');
  });

  it('if the platform rejects a tip, keeps the old choice', async () => {
    const tipService = await open();
    flows.refuse('PUT /olo/baskets/*/tip', 400, { message: 'Too generous.' });

    await expect(tipService.setPreset(3)).rejects.toBeDefined();

    expect([tip(), tipService.chosen()]).toEqual([0.45, 1]);
  });
});
