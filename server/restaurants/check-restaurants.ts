/*
 * Compares each restaurant with the others, then tests its hours and its delivery settings. The
 * first problem ends the check, so a later one only shows once the earlier one is solved.
 */
import type { restaurantTable } from './restaurant-table.ts';

/** Throws on the first invalid entry, with its file and name. */
export function checkRestaurants(table: typeof restaurantTable): void {
  for (const row of table) {
    const problem = findProblem(row, table);
    if (problem) {
      throw new Error(
        `server/restaurants/restaurant-table.ts, ${row.id} "${row.name}": ${problem}.`,
      );
    }
  }
}

function findProblem(row: (typeof restaurantTable)[number], table: typeof restaurantTable) {
  const { handoff, hours = {}, deliveryZips = [] } = row.house;
  for (const key of ['id', 'extref', 'slug'] as const) {
    // Compares objects by identity, so a row doesn't clash with itself.
    if (table.some((other) => other !== row && other[key] === row[key])) {
      return `another restaurant has the same ${key}`;
    }
  }
  // Tests the shape only. "7:00-14:30" fails because the first hour has one digit.
  const invalid = Object.values(hours).find((day) => !/^\d\d:\d\d-\d\d:\d\d$/.test(day));
  if (invalid) return `the hours "${invalid}" must read like "07:00-14:30"`;
  const delivers = handoff.includes('dispatch') || handoff.includes('delivery');
  if (delivers && deliveryZips.length === 0) return 'it delivers, but to no postal code';
  return undefined;
}
