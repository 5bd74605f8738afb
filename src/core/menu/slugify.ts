/** The form of a name in addresses: "Eggs & Omelets" becomes "eggs-omelets". */
export function slugify(name: string): string {
  return name
    .toLowerCase()
    .replace(/\s+/g, '-')
    .replace(/[^\w-]/g, '')
    .replace(/-{2,}/g, '-')
    .replace(/^-|-$/g, '');
}

/** Two names can have one form in addresses, and some have none: there, an id tells them apart. */
export function tellApart<Named extends { slug: string }>(
  records: Named[],
  idOf: (record: Named) => number,
): void {
  const taken = new Set(['']);
  for (const record of records) {
    if (taken.has(record.slug)) record.slug = withId(record.slug, idOf(record));
    taken.add(record.slug);
  }
}

export function withId(slug: string, id: number): string {
  return `${slug}-${id}`.replace(/^-/, '');
}
