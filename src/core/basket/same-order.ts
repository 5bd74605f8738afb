import type { Basket } from './basket';

/**
 * Whether a guest who has read the one basket gets the same food with the other: from the same
 * restaurant, in the same way, at the same time. What it costs is another question.
 */
export function isSameOrder(read: Basket, now: Basket): boolean {
  return termsOf(read) === termsOf(now);
}

/** The ids of lines are no part of it: a basket that is made anew has others. */
function termsOf(basket: Basket): string {
  const { vendorid, deliverymode, deliveryaddress, products } = basket;
  const { building, streetaddress, city, zipcode } = deliveryaddress ?? {};
  const address = basket.isDelivery() && [building, streetaddress, city, zipcode].join();
  const lines = products.map(({ name, quantity, recipient, specialinstructions, choices }) => {
    const options = choices.map((choice) => `${choice.quantity ?? 1} ${choice.name}`);
    return JSON.stringify([name, quantity, recipient, specialinstructions, options.sort()]);
  });
  const time = basket.inASAPMode() ? undefined : basket.timewanted?.valueOf();
  return JSON.stringify([vendorid, deliverymode, address, time, lines.sort()]);
}
