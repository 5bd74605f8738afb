import { translate } from '../texts/translate';
import { writeRestaurantTime } from '../time/restaurant-time';
import type { Basket } from './basket';
import type { BasketProduct } from './basket-product';
import { handoffFactsOf } from './handoff-mode';

/** The terms that a guest sees before paying, each with its name. */
const terms: [name: string, read: (basket: Basket) => unknown][] = [
  ['Order.Checkout.terms.restaurant', ({ vendorid }) => vendorid],
  ['Order.Checkout.terms.handoff', ({ deliverymode }) => handoffFactsOf(deliverymode).label],
  ['Order.Checkout.terms.address', (basket) => basket.isDelivery() && addressText(basket)],
  // An ASAP order stays the same when the kitchen's estimate changes.
  ['Order.Checkout.terms.time', (basket) => !basket.inASAPMode() && timeText(basket)],
  ['Order.Checkout.terms.items', ({ products }) => products.flatMap(unitTexts).sort().join()],
  ['Order.Checkout.terms.discount', ({ discount }) => discount],
  ['Order.Checkout.terms.total', ({ total }) => total],
];

/**
 * Returns the names of the terms that changed since the guest saw them, or an empty string. Ids
 * aren't compared, because a rebuilt basket has new ones.
 */
export function changedTerms(agreedBag: Basket, now: Basket): string {
  const changed = terms.filter(([, text]) => text(agreedBag) !== text(now));
  return changed.map(([name]) => translate(name)).join(', ');
}

export function addressText({ deliveryaddress }: Pick<Basket, 'deliveryaddress'>): string {
  const { building, streetaddress, city, zipcode } = deliveryaddress ?? {};
  return [building, streetaddress, city, zipcode].join();
}

function timeText({ timewanted }: Basket): string {
  return timewanted ? writeRestaurantTime(timewanted) : '';
}

/** Returns one entry per unit, because a rebuilt basket can merge equal lines. */
function unitTexts(line: BasketProduct): string[] {
  const { name, quantity, recipient, specialinstructions, displayChoices } = line;
  const options = displayChoices.map((choice) => `${choice.quantity} ${choice.name}`);
  const details = [name, recipient || '', specialinstructions || '', ...options.sort()];
  return Array<string>(Number(quantity)).fill(JSON.stringify(details));
}
