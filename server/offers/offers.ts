/*
 * Decides which codes hold for a basket and how many dollars they take off. `couponFor` checks a
 * code when it is typed, and `discountsOf` repeats the check whenever discounts are calculated,
 * both through `findProblem`. Used personal offers are remembered in one set, which `markUsed` and
 * `markUnused` change and which the check and the list of offers read. The menus must be loaded
 * before the class is constructed.
 */
import type { Discount } from '../baskets/basket.ts';
import type { StoredBasket } from '../baskets/stored-basket.ts';
import type { Menus } from '../menu/menus.ts';
import type { Clock } from '../platform/clock.ts';
import { momentFrom } from '../platform/moment.ts';
import { roundToCents } from '../platform/money.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { User } from '../users/user.ts';
import {
  type Coupon,
  coupons,
  type Offer,
  offers,
  type RewardRow,
  rewards,
} from './offer-table.ts';

/** Discounts: promo codes, personal offers and rewards. */
export class Offers {
  private readonly usedCodes = new Set<string>();

  constructor(private readonly platform: { clock: Clock; menus: Menus }) {
    // A wrong product id in the table fails at construction, not later when a guest types the
    // code.
    for (const { code, needs } of [...coupons, ...offers]) {
      const unknown = needs?.products.find((product) => !platform.menus.hasProduct(product));
      if (unknown) {
        throw new Error(`server/offers/offer-table.ts, "${code}": there is no product ${unknown}.`);
      }
    }
  }

  /** Returns the coupon for a typed code. Throws if the code isn't valid for this basket. */
  couponFor(
    typed: string,
    basket: StoredBasket,
    subtotal: number,
    user: User | undefined,
  ): { couponcode: string; description: string } {
    // Codes in the table must be in capitals: `brunch5 ` with a trailing space is looked up as
    // `BRUNCH5`.
    const code = typed.trim().toUpperCase();
    // Another user's personal code isn't found here, so it gets the same answer as an unknown
    // code.
    const offer = offers.find((one) => one.code === code && one.owner === user?.userId);
    const coupon = offer ?? coupons.find((one) => one.code === code);
    if (!coupon) throw new PlatformError(400, '[10] This code is not valid');
    const problem = this.findProblem(coupon, basket, subtotal);
    if (problem) throw problem;
    return { couponcode: coupon.code, description: offer?.name ?? coupon.description };
  }

  /** Returns the current discounts. Leaves out a coupon whose conditions are no longer met. */
  discountsOf(basket: StoredBasket, subtotal: number): Discount[] {
    // The coupon isn't removed from the basket when it stops holding, so it counts again once its
    // conditions are met. Its amount is capped at the subtotal: 5 dollars off a basket of 3.00
    // take off 3.00.
    const code = basket.coupon?.couponcode;
    const coupon = [...coupons, ...offers].find((one) => one.code === code);
    const holds = coupon && !this.findProblem(coupon, basket, subtotal);
    return [
      ...(holds
        ? [
            {
              description: coupon.code,
              amount: Math.min(this.amountOf(coupon, basket, subtotal), subtotal),
              type: 'Coupon',
            },
          ]
        : []),
      ...this.rewardsOn(basket).map(({ label, dollars }) => ({
        description: label,
        amount: dollars,
        type: 'Reward',
      })),
    ];
  }

  offersOf(user: User): Offer[] {
    return offers.filter(({ owner, code }) => owner === user.userId && !this.usedCodes.has(code));
  }

  rewardsOn(basket: StoredBasket): RewardRow[] {
    // Follows the order of the ids on the basket, and drops ids that aren't in the table.
    return basket.rewardIds.flatMap((id) => rewards.find((reward) => reward.id === id) ?? []);
  }

  /** Marks a personal offer as used, because it's valid for one order. */
  markUsed(code: string): void {
    // General coupons aren't in `offers`, so they stay usable after an order.
    if (offers.some((offer) => offer.code === code)) this.usedCodes.add(code);
  }

  /** Makes an offer valid again after its order was canceled. */
  markUnused(code: string): void {
    this.usedCodes.delete(code);
  }

  /** Returns why a code isn't valid for the basket. The app removes the number in brackets. */
  private findProblem(
    coupon: Coupon,
    basket: StoredBasket,
    subtotal: number,
  ): PlatformError | undefined {
    const { code, needs, minimum = 0, endsAt } = coupon;
    const now = this.platform.clock.now();
    const has = (product: number) => basket.lines.some((line) => line.chainproductid === product);
    const because = (text: string) => new PlatformError(400, text);

    // The first failing check determines the message, so the order matters: a basket that lacks
    // both the product and the minimum gets the message about the product.
    if (coupon.keepsEarlierCoupon) {
      return new PlatformError(400, '[18] Cannot be combined', { code: 'KEEP' });
    }
    if (basket.rewardIds.length) return because('[18] Cannot be combined with a reward');
    // The end is exclusive: at the exact moment of `endsAt` the code has expired.
    if (endsAt && momentFrom(endsAt, now) <= now) return because('[12] Code expired');
    if (this.usedCodes.has(code)) return because('[13] This offer has been used');
    if (needs && !needs.products.some(has)) return because(needs.otherwise);
    if (subtotal < minimum) return because(`[14] This code is good from $${minimum.toFixed(2)} on`);
    return undefined;
  }

  private amountOf({ gives, needs }: Coupon, basket: StoredBasket, subtotal: number): number {
    if (gives !== 'oneProduct') {
      return 'dollars' in gives ? gives.dollars : roundToCents((subtotal * gives.percent) / 100);
    }
    // Takes the cheapest matching product, once, whatever the quantity. `Math.min()` of no costs
    // is `Infinity`, so this relies on `findProblem` having found a needed product first.
    const costs = basket.lines
      .filter(({ chainproductid }) => needs?.products.includes(chainproductid))
      .flatMap(
        ({ chainproductid }) =>
          this.platform.menus.productEvenIfDisabled(basket.restaurantId, chainproductid)?.cost ??
          [],
      );
    return Math.min(...costs);
  }
}
