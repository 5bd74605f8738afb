import { translate } from '../texts/translate';
import { writeRestaurantTime } from '../time/restaurant-time';
import type { Basket } from './basket';
import type { BasketProduct } from './basket-product';
import { handoffModes } from './handoff-mode';

/** What a guest reads before they agree to pay, and what it is called. */
const terms: [name: string, read: (basket: Basket) => unknown][] = [
  ['Order.Checkout.terms.restaurant', ({ vendorid }) => vendorid],
  ['Order.Checkout.terms.handoff', ({ deliverymode }) => handoffModes[deliverymode].label],
  ['Order.Checkout.terms.address', (basket) => basket.isDelivery() && doorOf(basket)],
  // "As soon as possible" stays the same while the kitchen's estimate moves on.
  ['Order.Checkout.terms.time', (basket) => !basket.inASAPMode() && hourOf(basket)],
  ['Order.Checkout.terms.items', ({ products }) => products.flatMap(dishesOf).sort().join()],
  ['Order.Checkout.terms.discount', ({ discount }) => discount],
  ['Order.Checkout.terms.total', ({ total }) => total],
];

/**
 * What is no longer as the guest has read it, in words; empty where they get the same. The ids of
 * baskets and lines are no part of it: a basket that is made anew has others.
 */
export function changedTerms(read: Basket, now: Basket): string {
  const changed = terms.filter(([, text]) => text(read) !== text(now));
  return changed.map(([name]) => translate(name)).join(', ');
}

function doorOf({ deliveryaddress }: Basket): string {
  const { building, streetaddress, city, zipcode } = deliveryaddress ?? {};
  return [building, streetaddress, city, zipcode].join();
}

function hourOf({ timewanted }: Basket): string {
  return timewanted ? writeRestaurantTime(timewanted) : '';
}

/** Each piece by itself: a basket that is made anew may have equal ones in one line. */
function dishesOf(line: BasketProduct): string[] {
  const { name, quantity, recipient, specialinstructions, displayChoices } = line;
  const options = displayChoices.map((choice) => `${choice.quantity ?? 1} ${choice.name}`);
  const dish = [name, recipient || '', specialinstructions || '', ...options.sort()];
  return Array<string>(Number(quantity)).fill(JSON.stringify(dish));
}
