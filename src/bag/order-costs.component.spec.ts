import { setUpLocalPlatform } from '../api/store-actions/testing/set-up-local-platform';
import { Basket } from '../core/basket/basket';
import { LoyaltyReward } from '../core/loyalty/loyalty-reward';
import { openScreen } from '../shared/testing/open-screen';
import { OrderCostsComponent } from './order-costs.component';

const coupon = { couponcode: 'BRUNCH5' };
const appliedrewards = [new LoyaltyReward({ label: '$3 off' })];

describe('the costs of an order', () => {
  setUpLocalPlatform();

  it.each([
    { saves: {}, lines: [] },
    {
      saves: { coupon, discounts: [{ amount: 5 }, { description: 'Early bird', amount: 2 }] },
      lines: ['Offer or Promo Code: BRUNCH5 - $5.00', 'Early bird - $2.00'],
    },
    { saves: { coupon, discount: 0 }, lines: ['Offer or Promo Code: BRUNCH5 - $0.00'] },
    { saves: { coupon, discount: 0 }, isOrdered: true, lines: [] },
    { saves: { discounts: [{ amount: 2 }] }, lines: ['Discount - $2.00'] },
    { saves: { appliedrewards, discount: 3 }, lines: ['$3 off - $3.00'] },
  ])('with $saves, list the savings $lines', async ({ saves, isOrdered, lines }) => {
    const basket = new Basket({ subtotal: 20, ...structuredClone(saves) } as never);
    const { element } = await openScreen(OrderCostsComponent, {
      basket,
      bag: isOrdered ? basket : undefined,
    });
    const named = [...element.querySelectorAll('.saving')].map(({ children }) =>
      [...children].map(({ textContent }) => textContent).join(' '),
    );
    expect(named).toEqual(lines);
  });
});
