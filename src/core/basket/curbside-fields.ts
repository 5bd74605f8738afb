import type { Basket, BasketCustomField } from './basket';

/** What the restaurant wants to know of guests who wait in their car. */
export function curbsideFieldsOf(
  basket: Pick<Basket, 'customfields'> | undefined,
): BasketCustomField[] {
  return basket?.customfields?.filter(({ scope }) => scope?.includes('curbside')) ?? [];
}
