import { Params, UrlTree } from '@angular/router';

/** What the address says about the menu page. */
export interface MenuAddress {
  /** "/location/market-street/menu", which stays the same while the page is open. */
  menuPath: string;
  /** The slug of the restaurant. */
  restaurant: string;
  /** The slug of a category. */
  category?: string;
  queryParams: Record<string, string | undefined>;
}

/** Undefined for the addresses of all other pages, those of products too. */
export function readMenuAddress({ root, queryParams }: UrlTree): MenuAddress | undefined {
  const path = root.children['primary']?.segments.map((segment) => segment.path) ?? [];
  const [area = '', restaurant = '', page, category, ...more] = path;
  if (page !== 'menu' || more.length) return undefined;
  const menuPath = `/${area}/${restaurant}/menu`;
  return { menuPath, restaurant, category, queryParams: firstValues(queryParams) };
}

/** Of a parameter that is given twice, the first one counts. */
function firstValues(queryParams: Params): MenuAddress['queryParams'] {
  return Object.fromEntries(
    Object.entries(queryParams).map(([name, value]) => [name, [value].flat()[0]]),
  );
}
