import { Params, UrlTree } from '@angular/router';

/** The parts of a menu page's URL. */
export interface MenuUrl {
  /** For example "/location/market-street/menu". It stays the same while the page is open. */
  menuPath: string;
  /** The restaurant's slug. */
  restaurant: string;
  /** The category's slug. */
  category?: string;
  queryParams: Record<string, string | undefined>;
}

/** Returns undefined for the URLs of other pages, including product pages. */
export function parseMenuUrl({ root, queryParams }: UrlTree): MenuUrl | undefined {
  const path = root.children['primary']?.segments.map((segment) => segment.path) ?? [];
  const [area = '', restaurant = '', page, category, ...more] = path;
  if (page !== 'menu' || more.length) return undefined;
  const menuPath = `/${area}/${restaurant}/menu`;
  return { menuPath, restaurant, category, queryParams: firstValues(queryParams) };
}

/** If a parameter appears twice, only the first value counts. */
function firstValues(queryParams: Params): MenuUrl['queryParams'] {
  return Object.fromEntries(
    Object.entries(queryParams).map(([name, value]) => [name, [value].flat()[0]]),
  );
}
