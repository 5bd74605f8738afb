import type { BasketCustomField } from './basket';

/** Returns the fields about the guest's car that the restaurant asks for. */
export function curbsideFieldsOf<Field extends { scope: string | null }>(
  order: { customfields?: Field[] | null } | undefined,
): Field[] {
  return order?.customfields?.filter(({ scope }) => scope?.includes('curbside')) ?? [];
}

/**
 * Whether a field must be filled in. The platform marks all as required, but accepts orders without
 * "Other details".
 */
export function isFieldRequired({ isrequired, label }: BasketCustomField): boolean {
  return isrequired && !/other/i.test(label);
}
