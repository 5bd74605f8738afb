import {
  type DashboardHeroCarouselCard,
  type HeroAndCountdownTimer,
  seasonNow,
} from '../../core/content/home-content';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { belongingTo, type ReadEntries, sortedBy } from './entries';

// What home shows first. A new guest's browser asks for it before the app runs (src/early.ts), and the
// client of the app asks the same.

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

/** Has the largest picture of home come before its page is there. */
export async function fetchHero(read: ReadEntries, restaurant?: Restaurant): Promise<void> {
  const season = seasonNow(restaurant, await heroSeasons(read));
  if (!season) return;
  const [card] = await heroCards(read, season.apiReferenceId);
  fetchPicture(card?.desktopDefaultImage, card?.mobileDefaultImage);
}

export function fetchPicture(wide: string | undefined, narrow: string | undefined): void {
  const src = innerWidth >= 1024 ? wide : narrow;
  if (src) fetchNow(src);
}

export function fetchNow(src: string): void {
  Object.assign(new Image(), { fetchPriority: 'high', src });
}
