import type { CmsImage } from '../../core/content/cms-image';
import type {
  DashboardHeroCarouselCard,
  HeroAndCountdownTimer,
} from '../../core/content/home-content';
import type { SeasonalMenu } from '../../core/content/seasonal-menu';

/** Reads the entries at a path below the kinds of content. */
export type ReadEntries = <Entry>(path: string) => Promise<Entry[]>;

export function addressOfEntries(apiBaseUrl: string, path: string): string {
  return `${apiBaseUrl}/content/type/${path}`;
}

// What home, menu and sign-in show first.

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

/** Selects the entries that belong to one of another type, or all. */
export function belongingTo(field: string, ref?: string): string {
  return ref ? `${field}/${encodeURIComponent(ref)}` : 'list';
}

/** Equal places keep the server's order; what has no place comes last. */
export function sortedBy<Field extends string, Entry extends Partial<Record<Field, number>>>(
  place: Field,
  entries: Entry[],
): Entry[] {
  const placeOf = (entry: Entry) => entry[place] ?? Number.MAX_VALUE;
  return entries.sort((first, second) => placeOf(first) - placeOf(second));
}
