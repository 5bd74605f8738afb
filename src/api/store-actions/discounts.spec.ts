import { TestBed } from '@angular/core/testing';
import { BasketProduct } from '../../core/basket/basket-product';
import { TipPreset } from '../../core/payment/tip-preset';
import { Restaurant } from '../../core/restaurant/restaurant';
import { setGroupOrder } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aGroupOrder } from '../../core/testing/records';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { signInDana } from '../testing/local-platform';
import { setUpLocalPlatform } from './testing/set-up-local-platform';

describe('tip, coupon and rewards', () => {
  const flows = setUpLocalPlatform();
  const ten = new TipPreset({ key: 10 });

  beforeEach(async () => {
    const bacon = new BasketProduct({ productid: 70011701, quantity: 6 });
    await flows.actions.addToBasket([bacon], new Restaurant({ id: 7001 }));
  });

  it.each([
    {
      preset: ten,
      amount: 4,
      isDefault: true,
      tip: 4,
      marks: { defaultTip: true, userTip: false },
    },
    {
      preset: ten,
      amount: 3,
      isDefault: false,
      tip: 3,
      marks: { defaultTip: false, userTip: true },
    },
    { preset: ten, tip: 2, marks: {} },
    { preset: undefined, tip: 0, marks: {} },
  ])(
    'applying a tip of $amount sets it to $tip',
    async ({ preset, amount, isDefault, tip, marks }) => {
      await flows.actions.applyTip(null, 2);
      const change = flows.actions.applyTip(preset, amount, isDefault);
      expect(await flows.requestsOf(change)).toHaveLength(tip === 2 ? 0 : 1);
      expect(flows.state).toMatchObject({ ...marks, tipPreset: preset });
      expect(flows.state.basket?.tip).toBe(tip);
    },
  );

  it('two tips in a row leave the last one', async () => {
    await Promise.all([flows.actions.applyTip(ten, 4), flows.actions.applyTip(null, 0)]);
    expect(flows.state.basket?.tip).toBe(0);
  });

  it('a change is stored even if its response is lost', async () => {
    flows.loseAnswer('PUT /tip');
    await flows.actions.applyTip(ten, 4);
    flows.loseAnswer('PUT /coupon');
    await flows.actions.applyCoupon('BRUNCH5');
    expect(flows.state.basket).toMatchObject({ tip: 4, coupon: { couponcode: 'BRUNCH5' } });

    flows.loseAnswer('DELETE /coupon');
    await flows.actions.removeCoupon();
    expect(flows.state.basket?.coupon).toBeUndefined();
  });

  it('a coupon that replaces another tells the guest so', async () => {
    await flows.actions.applyCoupon('BRUNCH5');
    expect(flows.state.alertContent).toBeUndefined();

    await flows.actions.applyCoupon('TENPERCENT');
    expect(flows.state.basket?.coupon?.couponcode).toBe('TENPERCENT');
    expect(flows.state.alertContent?.description).toEqual([
      'BRUNCH5 no longer applies to your bag.',
    ]);
  });

  it('a coupon that is rejected leaves the earlier one', async () => {
    await flows.actions.applyCoupon('BRUNCH5');
    const rejection = { message: 'Code expired' };
    await expect(flows.actions.applyCoupon('OLDEGG')).rejects.toMatchObject(rejection);
    await flows.actions.getBasket(true);
    expect(flows.state.basket?.coupon?.couponcode).toBe('BRUNCH5');
  });

  it('making the bag too small removes the coupon and tells the guest why', async () => {
    await flows.actions.applyCoupon('BRUNCH5');
    const [line] = flows.state.basket!.products;
    await flows.actions.updateInBasket([new BasketProduct({ ...line, quantity: 1 })]);
    expect(flows.state.basket?.coupon).toBeUndefined();
    expect(flows.state.alertContent?.description).toEqual([
      'BRUNCH5 no longer applies to your bag. This code is good from $20.00 on',
    ]);
  });

  it('emptying the bag removes the coupon without a message', async () => {
    await flows.actions.applyCoupon('BRUNCH5');
    await flows.actions.deleteFromBasket(flows.state.basket!.products[0]!);
    expect(flows.state.basket).toMatchObject({ products: [] });
    expect(flows.state.alertContent).toBeUndefined();
  });

  it('the next dish after an empty bag gets the coupon back, or the guest is told why not', async () => {
    const replaceDish = async (quantity: number) => {
      await flows.actions.deleteFromBasket(flows.state.basket!.products[0]!);
      await flows.actions.addToBasket([{ productid: 70011701, quantity }]);
    };
    await flows.actions.applyCoupon('BRUNCH5');

    await replaceDish(6);
    expect(flows.state.basket?.coupon?.couponcode).toBe('BRUNCH5');
    expect(flows.state.alertContent).toBeUndefined();

    await replaceDish(1);
    expect(flows.state.alertContent?.description).toEqual([
      'BRUNCH5 no longer applies to your bag. This code is good from $20.00 on',
    ]);

    await replaceDish(6);
    expect(flows.state.basket?.coupon).toBeUndefined();
  });

  it('joining a group order cancels changes that are still waiting', async () => {
    await flows.actions.applyCoupon('BRUNCH5');
    const { basket } = flows.state;
    const changes = Promise.allSettled([
      flows.actions.applyCoupon('TENPERCENT'),
      flows.actions.removeCoupon(),
      flows.actions.applyTip(null, 4),
    ]);
    TestBed.inject(StoreHandle).dispatch(setGroupOrder(aGroupOrder({ basket })));

    const reason = { message: expect.stringContaining('up to the host') };
    expect(await changes).toMatchObject([{ reason }, { reason }, {}]);
    expect(flows.state.basket).toMatchObject({ tip: 0, coupon: { couponcode: 'BRUNCH5' } });
  });

  it('a reward stays applied if only the check of the bag fails', async () => {
    await signInDana();
    const { authentication, basket } = flows.state;
    const ordering = TestBed.inject(OloOrderingService);
    const [reward] = await ordering.basketQualifyingRewards(authentication!, basket!);
    flows.refuse('POST /olo/baskets/*/validate', 503);
    await flows.actions.applyReward(reward!);
    expect(flows.state.basket?.appliedrewards).toHaveLength(1);
  });

  it('applying a coupon replaces rewards, and the other way around', async () => {
    await signInDana();
    const user = flows.state.authentication!;
    const ordering = TestBed.inject(OloOrderingService);
    const [reward] = await ordering.basketQualifyingRewards(user, flows.state.basket!);

    await flows.actions.applyCoupon('BRUNCH5');
    expect(flows.state.basket).toMatchObject({ discount: 5, coupon: { couponcode: 'BRUNCH5' } });

    await flows.actions.applyReward(reward!);
    await flows.actions.applyReward(reward!);
    expect(flows.state.basket?.coupon).toBeUndefined();
    expect(flows.state.basket?.appliedrewards).toMatchObject([{ reference: reward!.reference }]);

    await expect(flows.actions.applyCoupon('OLDEGG')).rejects.toMatchObject({
      message: 'Code expired',
    });
    expect(flows.state.basket?.appliedrewards).toMatchObject([{ reference: reward!.reference }]);
    expect(flows.state.alertContent).toBeUndefined();

    await flows.actions.applyCoupon('BRUNCH5');
    expect(flows.state.basket).toMatchObject({ discount: 5, appliedrewards: [] });
    expect(flows.state.alertContent?.description).toEqual([
      '$3 off no longer applies to your bag.',
    ]);
  });
});
