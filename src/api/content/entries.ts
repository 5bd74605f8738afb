/** Reads the entries at a path below the kinds of content. */
export type ReadEntries = <Entry>(path: string) => Promise<Entry[]>;

export function addressOfEntries(apiBaseUrl: string, path: string): string {
  return `${apiBaseUrl}/content/type/${path}`;
}

/** Selects the entries that belong to one of another type, or all. */
export function belongingTo(field: string, ref?: string): string {
  return ref ? `${field}/${encodeURIComponent(ref)}` : 'list';
}

/** Equal places keep the server's order; what has no place comes last. */
export function sortedBy<Field extends string, Entry extends Partial<Record<Field, number>>>(
  place: Field,
  entries: Entry[],
): Entry[] {
  const placeOf = (entry: Entry) => entry[place] ?? Number.MAX_VALUE;
  return entries.sort((first, second) => placeOf(first) - placeOf(second));
}
