import type { Basket, BasketCustomField } from './basket';

/** What the restaurant wants to know of guests who wait in their car. */
export function curbsideFieldsOf(
  basket: Pick<Basket, 'customfields'> | undefined,
): BasketCustomField[] {
  return basket?.customfields?.filter(({ scope }) => scope?.includes('curbside')) ?? [];
}

/** The platform calls all of them required, but takes orders without "Other details". */
export function isNeeded({ isrequired, label }: BasketCustomField): boolean {
  return isrequired && !/other/i.test(label);
}
