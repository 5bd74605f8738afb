import { type PicturedForm, signInPicture } from '../core/content/cms-image';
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

/** How the platform is asked: by the clients of the app, or by the page before the app runs (src/early.ts). */
export interface Reader {
  entries: ReadEntries;
  /** The menu comes with it. Before the app runs, nobody can read the answer yet. */
  restaurant(idOrSlug: string): Promise<Restaurant | undefined>;
  selectedLocation?: Restaurant;
  isMobile?: boolean;
}

/** What the first page of a visit asks for, by its address. */
const pages: [address: RegExp, read: (reader: Reader, ...names: string[]) => Promise<unknown>][] = [
  [/^\/(?:home(?:\/guest)?\/?)?$/, readHome],
  [
    /^\/location\/([^/]+)\/menu\/?$/,
    (reader, slug = '') => Promise.all([reader.restaurant(slug), readSeason(reader)]),
  ],
  [/^\/location\/([^/]+)\/menu\/([^/]+)(?:\/([^/]+))?/, readDish],
  [
    /^\/account\/(get-started|login|signup)$/,
    (reader, form) => readSignIn(reader, form as PicturedForm),
  ],
];

/**
 * Asks for what the first page shows while its code is still on the way: the page shares the answers,
 * and its largest picture comes while it is being built.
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
  fetchPicture(card?.desktopDefaultImage, card?.mobileDefaultImage);
}

/** Few restaurants have a season of their own. */
async function readSeason({ entries }: Reader): Promise<void> {
  const season = brandsSeasonAt(undefined, await seasonalMenus(entries));
  fetchPicture(season?.heroBackgroundImageDesktop, season?.heroBackgroundImageMobile);
}

/** With the picture of the dish, or of the first in its category. */
async function readDish(
  reader: Reader,
  slug = '',
  category?: string,
  dish?: string,
): Promise<void> {
  const { menu } = (await reader.restaurant(slug)) ?? {};
  const { products = [] } = menu?.categories.find((one) => one.slug === category) ?? {};
  const shown = dish ? products.find((one) => one.slug === dish) : products[0];
  const picture = shown?.categorymobileimagefilename;
  if (picture && menu?.imagepath) fetchNow(menu.imagepath + picture);
}

async function readSignIn({ entries, isMobile }: Reader, form: PicturedForm): Promise<void> {
  fetchNow(signInPicture(await signInImages(entries), form, !!isMobile));
}

function fetchPicture(wide?: string, narrow?: string): void {
  fetchNow(innerWidth >= 1024 ? wide : narrow);
}

function fetchNow(src?: string): void {
  if (src) Object.assign(new Image(), { fetchPriority: 'high', src });
}
