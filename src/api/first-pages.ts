import { type PicturedForm, signInImageUrl } from '../core/content/cms-image';
import { seasonNow } from '../core/content/home-content';
import { brandsSeasonAt } from '../core/content/seasonal-menu';
import type { Restaurant } from '../core/restaurant/restaurant';
import {
  heroCards,
  heroSeasons,
  type ReadEntries,
  seasonalMenus,
  signInImages,
} from './content/entries';

/**
 * Reads data from the platform, either with the app's clients or before the app runs
 * (src/early.ts).
 */
export interface Reader {
  entries: ReadEntries;
  /**
   * Also requests the menu. Returns nothing before the app runs, because the code that builds the
   * record isn't loaded yet.
   */
  restaurant(idOrSlug: string): Promise<Restaurant | undefined>;
  selectedLocation?: Restaurant;
  isMobile?: boolean;
}

/** What to prefetch for the first page of a visit, by its path. */
const pages: [address: RegExp, read: (reader: Reader, ...names: string[]) => Promise<unknown>][] = [
  [/^\/(?:home(?:\/guest)?\/?)?$/, readHome],
  [
    /^\/location\/([^/]+)\/menu\/?$/,
    (reader, slug = '') => Promise.all([reader.restaurant(slug), readSeason(reader)]),
  ],
  [/^\/location\/([^/]+)\/menu\/([^/]+)(?:\/([^/]+))?/, readProduct],
  [
    /^\/account\/(get-started|login|signup)$/,
    (reader, form) => readSignIn(reader, form as PicturedForm),
  ],
];

/**
 * Prefetches the data of the first page while its code is still loading. The page then shares the
 * responses, and its largest picture is loaded by the time it's needed.
 */
export async function readFirstPage(address: string, reader: Reader): Promise<void> {
  for (const [pattern, read] of pages) {
    const match = pattern.exec(address);
    if (match) await read(reader, ...match.slice(1));
  }
}

async function readHome({ entries, selectedLocation }: Reader): Promise<void> {
  const season = seasonNow(selectedLocation, await heroSeasons(entries));
  if (!season) return;
  const [card] = await heroCards(entries, season.apiReferenceId);
  prefetchForScreen(card?.desktopDefaultImage, card?.mobileDefaultImage);
}

/** Prefetches the picture of the brand's season, because few restaurants have their own. */
async function readSeason({ entries }: Reader): Promise<void> {
  const season = brandsSeasonAt(undefined, await seasonalMenus(entries));
  prefetchForScreen(season?.heroBackgroundImageDesktop, season?.heroBackgroundImageMobile);
}

/** Prefetches a restaurant and the picture of the product, or of the first one in the category. */
async function readProduct(
  reader: Reader,
  slug = '',
  category?: string,
  productSlug?: string,
): Promise<void> {
  const { menu } = (await reader.restaurant(slug)) ?? {};
  const { products = [] } = menu?.categories.find((one) => one.slug === category) ?? {};
  const shown = productSlug ? products.find((one) => one.slug === productSlug) : products[0];
  const picture = shown?.categorymobileimagefilename;
  if (picture && menu?.imagepath) prefetchPicture(menu.imagepath + picture);
}

async function readSignIn({ entries, isMobile }: Reader, form: PicturedForm): Promise<void> {
  prefetchPicture(signInImageUrl(await signInImages(entries), form, !!isMobile));
}

function prefetchForScreen(wide?: string, narrow?: string): void {
  prefetchPicture(innerWidth >= 1024 ? wide : narrow);
}

function prefetchPicture(src?: string): void {
  if (src) Object.assign(new Image(), { fetchPriority: 'high', src });
}
