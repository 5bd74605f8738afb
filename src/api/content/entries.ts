import type { CmsImage } from '../../core/content/cms-image';
import type {
  DashboardHeroCarouselCard,
  HeroAndCountdownTimer,
} from '../../core/content/home-content';
import type { SeasonalMenu } from '../../core/content/seasonal-menu';

/** Reads the content entries at a path, which begins with their type. */
export type ReadEntries = <Entry>(path: string) => Promise<Entry[]>;

export function urlOfEntries(apiBaseUrl: string, path: string): string {
  return `${apiBaseUrl}/content/type/${path}`;
}

// Content that home, menu and sign-in show first

export function heroSeasons(read: ReadEntries): Promise<HeroAndCountdownTimer[]> {
  return read('MornvaleContentDashboardHeroCarouselAndCountdownTimer/isActive/true');
}

export async function heroCards(
  read: ReadEntries,
  season?: string,
): Promise<DashboardHeroCarouselCard[]> {
  const selector = belongingTo('apiReferenceId', season);
  return sortedBy(
    'cardPosition',
    await read(`MornvaleContentDashboardHeroCarouselCard/${selector}`),
  );
}

export function seasonalMenus(read: ReadEntries): Promise<Partial<SeasonalMenu>[]> {
  return read('MornvaleContentSeasonalMenu/isActive/true');
}

export function signInImages(read: ReadEntries): Promise<Partial<CmsImage>[]> {
  return read('MornvaleContentImages/list');
}

/** Returns the end of a path: it selects the entries that refer to `ref`, or all entries. */
export function belongingTo(field: string, ref?: string): string {
  return ref ? `${field}/${encodeURIComponent(ref)}` : 'list';
}

/** Sorts entries by a number. Those without one come last. */
export function sortedBy<Field extends string, Entry extends Partial<Record<Field, number>>>(
  place: Field,
  entries: Entry[],
): Entry[] {
  const placeOf = (entry: Entry) => entry[place] ?? Number.MAX_VALUE;
  return entries.sort((first, second) => placeOf(first) - placeOf(second));
}
