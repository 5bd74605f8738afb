import { momentFrom, relativeMoment } from '../platform/moment.ts';
import { accountContent } from './table/account.ts';
import type { ContentEntry } from './table/content-table.ts';
import { generalContent } from './table/general.ts';
import { homeContent } from './table/home.ts';
import { seasonalMenuContent } from './table/seasonal-menu.ts';

const tables = { ...generalContent, ...accountContent, ...homeContent, ...seasonalMenuContent };

const entriesByType = new Map(
  Object.entries(tables).map(([type, entries]) => [withoutBrand(type), entries]),
);

/** Returns the entries in stored order, which is also how the app breaks ties. */
export function entriesOf(type: string): ContentEntry[] {
  return entriesByType.get(withoutBrand(type)) ?? [];
}

/** Removes the brand before "Content". Clients without a brand request "nullContentModal". */
function withoutBrand(type: string): string {
  return type.replace(/^.*(?=Content)/, '');
}

/**
 * Replaces relative dates and "{origin}" in an entry. Dates count from the day of the request, so
 * content doesn't expire while the server runs.
 */
export function resolveEntry(now: number, origin: string, entry: ContentEntry): ContentEntry {
  const values = Object.entries(entry).map(([field, value]) => {
    if (typeof value !== 'string') return [field, value];
    if (relativeMoment.test(value)) return [field, new Date(momentFrom(value, now)).toISOString()];
    return [field, value.replace('{origin}', origin)];
  });
  return Object.fromEntries(values);
}
