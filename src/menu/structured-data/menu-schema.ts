/*
 * Builds a schema.org description of a restaurant and its menu and puts it into the page as
 * JSON-LD. The description is a plain object: opening hours are grouped by equal times, and
 * categories are described recursively with their products and sub-categories. Building and
 * loading are separate steps, so a caller passes the result of the first to the second.
 */
import type { Environment } from '../../core/config/environment.type';
import type { Category } from '../../core/menu/category';
import type { CategoryProduct } from '../../core/menu/category-product';
import type { Menu } from '../../core/menu/menu';
import type { MenuImage } from '../../core/menu/menu-image';
import type { Restaurant } from '../../core/restaurant/restaurant';
import type { Dayjs } from '../../core/time/dayjs';
import { weekdays } from '../../core/time/weekdays';

/**
 * Marks the script element, so that a later load finds and reuses it.
 */
const elementId = 'menu_schema';

/** Describes a restaurant and its menu for search engines, in schema.org's format. */
export function getDefaultMenuSeoSchema(
  location: Restaurant,
  menu: Menu,
  { menuSchema, vendorName }: Pick<Environment, 'menuSchema' | 'vendorName'>,
) {
  return {
    '@context': 'https://schema.org',
    '@type': menuSchema?.type ?? 'Restaurant',
    address: {
      '@type': 'PostalAddress',
      addressLocality: location.city,
      addressRegion: location.state,
      postalCode: location.zip,
      streetAddress: location.streetaddress,
    },
    name: vendorName,
    openingHours: getDefaultSchemaLocationHours(location),
    telephone: location.telephone,
    url: document.location.href,
    hasMenu: {
      '@type': 'Menu',
      hasMenuSection: menu.categories.map((category) => describeCategory(category, menu)),
    },
    // Undefined values are omitted from the JSON.
    priceRange: menuSchema?.priceRange,
    servesCuisine: menuSchema?.servesCuisine,
  };
}

/**
 * Returns rows such as "Su,Sa 07:00-15:00". Days that open and close at the same time come first,
 * without hours.
 */
export function getDefaultSchemaLocationHours(location: Restaurant): string[] {
  const ranges = location.getHours('business')?.ranges ?? [];
  // A map keeps its insertion order, so the empty key entered here puts days without hours first,
  // even if they come late in the week.
  const daysByHours = new Map<string, string[]>([['', []]]);
  for (const day of weekdays) {
    // Ranges name their day by three letters, the rows by two: "Sunday" is looked up as "Sun" and
    // written as "Su".
    const range = ranges.find(({ weekday }) => weekday === day.slice(0, 3));
    // A day without a range appears in no row.
    if (!range) continue;
    const hours = hoursOf(range);
    daysByHours.set(hours, [...(daysByHours.get(hours) ?? []), day.slice(0, 2)]);
  }
  // Drops the empty key if no day used it. Trimming removes the space that would follow days
  // without hours, as in "Fr".
  return [...daysByHours]
    .filter(([, days]) => days.length)
    .map(([hours, days]) => `${days.join(',')} ${hours}`.trimEnd());
}

/** Adds the description to the document's head, replacing an earlier one. */
export function loadMenuSchemaToDOM(schema: object): void {
  const script = document.getElementById(elementId) ?? document.createElement('script');
  script.id = elementId;
  script.setAttribute('type', 'application/ld+json');
  script.textContent = JSON.stringify(schema);
  // Appending an element that is already in the document moves it, so there is no second copy.
  document.head.append(script);
}

function hoursOf({ start, end }: { start: Dayjs; end: Dayjs }): string {
  const [opens, closes] = [start.format('HH:mm'), end.format('HH:mm')];
  // The empty text is the key under which days without hours are collected.
  return opens === closes ? '' : `${opens}-${closes}`;
}

function describeCategory(category: Category, menu: Menu): object {
  const { name, description, products, categories } = category;
  // Empty lists leave out their property altogether, because spreading the 0 from `length` adds
  // nothing.
  return {
    '@type': 'MenuSection',
    name,
    description,
    image: imageFor(category, menu),
    ...(products.length && {
      hasMenuItem: products.map((product) => describeProduct(product, menu)),
    }),
    ...(categories.length && {
      hasMenuSection: categories.map((inner) => describeCategory(inner, menu)),
    }),
  };
}

function describeProduct(product: CategoryProduct, menu: Menu): object {
  const { name, description, basecalories } = product;
  // Unknown calories and 0 both become an empty text.
  return {
    '@type': 'MenuItem',
    name,
    description,
    image: imageFor(product, menu),
    nutrition: { '@type': 'NutritionInformation', calories: basecalories || '' },
  };
}

function imageFor(
  { images, imagefilename }: { images: MenuImage[]; imagefilename: string | null },
  { imagepath }: Menu,
): MenuImage | string {
  // The first image with a URL wins, then the file name appended to the menu's image path, then an
  // empty text.
  return images.find(({ url }) => url) ?? (imagefilename ? imagepath + imagefilename : '');
}
