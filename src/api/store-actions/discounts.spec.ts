import { TestBed } from '@angular/core/testing';
import { BasketProduct } from '../../core/basket/basket-product';
import { Restaurant } from '../../core/restaurant/restaurant';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { signInDana } from '../testing/local-platform';
import { walkFlows } from './testing/walk-flows';

describe('what changes the price', () => {
  const flows = walkFlows();

  beforeEach(async () => {
    const bacon = new BasketProduct({ productid: 70011701, quantity: 6 });
    await flows.actions.addToBasket([bacon], new Restaurant({ id: 7001 }));
  });

  it.each([
    { given: [1, 4, true], tip: 4, state: { tipIndex: 1, defaultTip: true, userTip: false } },
    { given: [2, 3, false], tip: 3, state: { tipIndex: 2, defaultTip: false, userTip: true } },
    { given: [2], tip: 2, state: { tipIndex: 2 } },
    { given: [], tip: 0, state: { tipIndex: undefined } },
  ])('a tip of $given', async ({ given: [index, amount, isDefault], tip, state }) => {
    await flows.actions.applyTip(0, 2);
    const change = flows.actions.applyTip(index as number, amount as number, isDefault as boolean);
    expect(await flows.requestsOf(change)).toHaveLength(tip === 2 ? 0 : 1);
    expect(flows.state).toMatchObject(state);
    expect(flows.state.basket?.tip).toBe(tip);
  });

  it('the tip that was chosen last', async () => {
    await Promise.all([flows.actions.applyTip(1, 4), flows.actions.applyTip(null, 0)]);
    expect(flows.state.basket?.tip).toBe(0);
  });

  it('what the server took while its answer got lost', async () => {
    flows.loseAnswer('PUT /tip');
    await flows.actions.applyTip(1, 4);
    flows.loseAnswer('PUT /coupon');
    await flows.actions.applyCoupon('BRUNCH5');
    expect(flows.state.basket).toMatchObject({ tip: 4, coupon: { couponcode: 'BRUNCH5' } });

    flows.loseAnswer('DELETE /coupon');
    await flows.actions.removeCoupon();
    expect(flows.state.basket?.coupon).toBeUndefined();
  });

  it('a coupon or rewards, whichever comes last', async () => {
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
    expect(flows.state.basket).toMatchObject({ discount: 0, appliedrewards: [] });
  });
});
