import type { BasketCustomField } from './basket';

/** What the restaurant wants to know of guests who wait in their car. */
export function curbsideFieldsOf<Field extends { scope: string | null }>(
  order: { customfields?: Field[] | null } | undefined,
): Field[] {
  return order?.customfields?.filter(({ scope }) => scope?.includes('curbside')) ?? [];
}

/** The platform calls all of them required, but takes orders without "Other details". */
export function isNeeded({ isrequired, label }: BasketCustomField): boolean {
  return isrequired && !/other/i.test(label);
}
