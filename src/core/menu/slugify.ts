/** Returns a name as it appears in URLs: "Eggs & Omelets" becomes "eggs-omelets". */
export function slugify(name: string): string {
  return name
    .toLowerCase()
    .replace(/\s+/g, '-')
    .replace(/[^\w-]/g, '')
    .replace(/-{2,}/g, '-')
    .replace(/^-|-$/g, '');
}

/** Adds the id to slugs that are empty or already taken. */
export function ensureUniqueSlugs<Named extends { slug: string }>(
  records: Named[],
  idOf: (record: Named) => number,
): void {
  const usedSlugs = new Set(['']);
  for (const record of records) {
    if (usedSlugs.has(record.slug)) record.slug = appendId(record.slug, idOf(record));
    usedSlugs.add(record.slug);
  }
}

export function appendId(slug: string, id: number): string {
  return `${slug}-${id}`.replace(/^-/, '');
}
