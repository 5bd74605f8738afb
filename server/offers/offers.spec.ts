/*
 * Tests promo codes through the HTTP API: which discount they give, why they are refused, and how
 * they exclude rewards. `setUpFor` builds a new platform for a guest or a signed-in user, and its
 * `useCode` fills a basket and applies a code. Baskets from the same setup share the used codes,
 * which the test of a personal offer depends on.
 */
import { describe, expect, it } from 'vitest';
import { bearerOf } from '../testing/bearer.ts';
import { setUpPlatform } from '../testing/set-up-platform.ts';

const wallet = {
  firstname: 'Dana',
  lastname: 'Reyes',
  emailaddress: 'dana@example.com',
  contactnumber: '(217) 555-0143',
  billingmethod: 'digitalwallet',
  cardlastfour: '1234',
};

function setUpFor(userId?: string) {
  const { platform, call, fillBasket } = setUpPlatform();
  const headers = userId ? bearerOf(platform, userId) : undefined;

  // Each line is a product id followed by the ids of its options. The result carries `submit`, so
  // that a test can order the same basket afterwards.
  const useCode = async (couponcode: string, ...lines: [number, ...number[]][]) => {
    const { id } = await fillBasket(7001, ...lines);
    const path = `/api/olo/baskets/${id}`;
    const answer = await call('PUT', `${path}/coupon`, { couponcode }, headers);
    return { ...answer, submit: () => call('POST', `${path}/submit`, wallet, headers) };
  };
  return { platform, call, fillBasket, useCode };
}

describe('a promo code', () => {
  const stack: [number] = [1106]; // 6.50
  const juice: [number] = [1811]; // 4.50
  const latte: [number, number] = [1822, 50901];
  const share: [number] = [1601]; // 7.50
  const box: [number] = [2101]; // 24.00
  const dana = 'us-0001';

  // A row with `gives` expects that discount, and a row without it expects status 400 and a
  // message containing `says`. The amounts follow from the prices above: a tenth of 6.50 is 0.65,
  // and two shares at 7.50 still give 7.50, because one product is free.
  it.each([
    { code: 'brunch5 ', lines: [box], gives: 5 },
    { code: 'BRUNCH5', lines: [stack], says: '[14]' },
    { code: 'TENPERCENT', lines: [stack], gives: 0.65 },
    { code: 'OLDEGG', lines: [box], says: '[12] Code expired' },
    { code: 'LATTELOVE', lines: [box], says: '[15] Add a Latte to use this code' },
    { code: 'LATTELOVE', lines: [latte], gives: 2 },
    { code: 'NOSUCH', lines: [box], says: '[10] This code is not valid' },
    { code: 'JUICE-DANA', lines: [stack, juice], user: dana, gives: 4.5 },
    { code: 'SHARE-DANA', lines: [share, share], user: dana, gives: 7.5 },
    { code: 'JUICE-DANA', lines: [stack], user: dana, says: '[15]' },
    { code: 'LATE-DANA', lines: [[1821]], user: dana, says: '[12]' },
    { code: 'JUICE-DANA', lines: [juice], user: 'us-0002', says: '[10]' },
    { code: 'JUICE-DANA', lines: [juice], says: '[10]' },
  ] as { code: string; lines: [number][]; user?: string; gives?: number; says?: string }[])(
    '$code for $user: $gives $says',
    async ({ code, lines, user, gives, says = '' }) => {
      const { status, body } = await setUpFor(user).useCode(code, ...lines);
      expect(body).toMatchObject(
        gives ? { discount: gives } : { message: expect.stringContaining(says) },
      );
      expect(status).toBe(gives ? 200 : 400);
    },
  );

  it('that cannot replace the earlier one is rejected with the error code "KEEP"', async () => {
    const answer = await setUpFor().useCode('KEEPER', box);
    expect(answer.body).toMatchObject({ message: '[18] Cannot be combined', code: 'KEEP' });
  });

  it('of a personal offer is used up by an order', async () => {
    const { useCode } = setUpFor(dana);
    const first = await useCode('THREE-DANA', box);
    expect((await first.submit()).body.discount).toBe(3);
    expect((await useCode('THREE-DANA', box)).body.message).toContain('used');
  });

  it('cannot be combined with rewards', async () => {
    const { fillBasket } = setUpFor();
    const { send } = await fillBasket(7001, box);
    const rewards = { membershipid: 1, references: ['A', 'B'] };

    const rewarded = await send('PUT', '/loyaltyrewards/byref', rewards);
    // `toMatchObject` compares the length of arrays, so the empty object demands a second applied
    // reward.
    expect(rewarded.body).toMatchObject({ discount: 4, appliedrewards: [{ reference: 'A' }, {}] });
    expect((await send('PUT', '/coupon', { couponcode: 'BRUNCH5' })).status).toBe(400);

    // Deletes by the `rewardid` from the answer, which differs from the id in the list of rewards.
    for (const { rewardid } of rewarded.body.appliedrewards) {
      await send('DELETE', `/loyaltyrewards/${rewardid}`);
    }
    expect((await send('PUT', '/coupon', { couponcode: 'BRUNCH5' })).body.discount).toBe(5);
    // The exclusion works in the other direction too: the basket now has a promo code, so rewards
    // are refused.
    expect((await send('PUT', '/loyaltyrewards/byref', rewards)).body.message).toContain('reward');
  });
});
