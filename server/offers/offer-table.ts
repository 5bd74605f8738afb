/** A promo code. */
export interface Coupon {
  code: string;
  description: string;
  /**
   * Takes one of three forms, so test for the string 'oneProduct' before looking for `dollars` or
   * `percent`. A percentage is written as a whole number: 10 stands for 10% off, not 0.1.
   * 'oneProduct' carries no amount, and the rows below that use it name the products in `needs`.
   */
  gives: { dollars: number } | { percent: number } | 'oneProduct';
  /** Minimum subtotal. */
  minimum?: number;
  /** Valid only with one of these products in the bag. Other guests read `otherwise`. */
  needs?: { products: number[]; otherwise: string };
  /**
   * An offset with a sign, not a calendar date, so the rows don't age: '-1 d' has already ended
   * whenever it is read. Left out for a coupon without an end.
   */
  endsAt?: string;
  /** Always rejected with the code that makes the app keep the earlier coupon. */
  keepsEarlierCoupon?: boolean;
}

/** A promo code for one user and one order. */
export interface Offer extends Coupon {
  owner: string;
  name: string;
  terms?: string;
  /**
   * Required even if there are none; such offers hold an empty list.
   */
  tags: string[];
  /**
   * File names follow product numbers, as in '1811.webp' for the juice. An offer that needs no
   * product still borrows one, such as '1101.webp'.
   */
  picture: string;
  /**
   * Repeated from `Coupon` to make it required: an offer has to have an end, a coupon doesn't.
   */
  endsAt: string;
  /**
   * Written by hand, not derived from `endsAt`. If the end of the expired offer moves, this list
   * has to change with it.
   */
  errors?: string[];
}

export interface RewardRow {
  id: number;
  reference: string;
  label: string;
  description: string;
  /**
   * Same amount as in `label` and `description`, which are separate text: a change from 3 to 4 has
   * to be made in all three.
   */
  dollars: number;
}

/**
 * Each row exercises a different condition: a minimum subtotal, a plain percentage, an end in the
 * past, a needed product and the rejection that keeps the earlier coupon. BRUNCH5, for example,
 * takes 5 dollars off and asks for a subtotal of 20. LATTELOVE depends on product 1822 staying the
 * Latte.
 */
export const coupons: Coupon[] = [
  { code: 'BRUNCH5', description: '$5.00 off', gives: { dollars: 5 }, minimum: 20 },
  { code: 'TENPERCENT', description: '10% off', gives: { percent: 10 } },
  { code: 'OLDEGG', description: '$2.00 off', gives: { dollars: 2 }, endsAt: '-1 d' },
  {
    code: 'LATTELOVE',
    description: '$2.00 off with a Latte',
    gives: { dollars: 2 },
    needs: { products: [1822], otherwise: '[15] Add a Latte to use this code' },
  },
  { code: 'KEEPER', description: '', gives: { dollars: 0 }, keepsEarlierCoupon: true },
];

/**
 * All rows belong to one owner, so other users have no offers here. With several numbers in
 * `needs`, one is enough: 1601 or 1602 will do for the shareable.
 */
export const offers: Offer[] = [
  {
    owner: 'us-0001',
    code: 'JUICE-DANA',
    name: 'Free Juice',
    description: 'One <b>free</b> juice for your birthday',
    terms: 'One per visit. Add an Orange Juice to your bag first.',
    tags: ['Birthday'],
    picture: '1811.webp',
    endsAt: '+45 d',
    gives: 'oneProduct',
    needs: { products: [1811], otherwise: '[15] Add an Orange Juice to use this offer' },
  },
  {
    owner: 'us-0001',
    code: 'SHARE-DANA',
    name: 'Free Shareable',
    description: 'A Biscuit Basket or Doughnut Holes on us',
    terms: 'One per visit. Not together with other offers.',
    tags: ['Half-Birthday'],
    picture: '1601.webp',
    endsAt: '+20 d',
    gives: 'oneProduct',
    needs: { products: [1601, 1602], otherwise: '[15] Add a Shareable to use this offer' },
  },
  {
    owner: 'us-0001',
    code: 'THREE-DANA',
    name: '$3.00 off',
    description: 'Three dollars off your next order',
    tags: [],
    picture: '1101.webp',
    endsAt: '+1 d',
    gives: { dollars: 3 },
  },
  {
    owner: 'us-0001',
    code: 'LATE-DANA',
    name: 'Free Coffee',
    description: 'A cup of coffee on us',
    terms: 'One per visit.',
    tags: [],
    picture: '1821.webp',
    endsAt: '-2 d',
    gives: 'oneProduct',
    needs: { products: [1821], otherwise: '[15] Add a House Coffee to use this offer' },
    errors: ['Offer expired'],
  },
];

export const rewards: RewardRow[] = [
  {
    id: 1,
    reference: 'A',
    label: '$3 off',
    description: 'Three dollars off this order',
    dollars: 3,
  },
  { id: 2, reference: 'B', label: '$1 off', description: 'One dollar off this order', dollars: 1 },
];
