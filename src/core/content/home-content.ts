import type { Restaurant } from '../restaurant/restaurant';
import { isNowWithin } from './validity';

// The entries from which the home dashboard is put together. Any text of theirs may be empty.

/** Which content is valid from when to when, and on which menus. */
export interface HeroAndCountdownTimer {
  apiReferenceId?: string;
  startDate?: string;
  endDate?: string;
  tampaTestMenu?: boolean;
  nroCoreMenu?: boolean;
  nroPBBMenu?: boolean;
  /** Between two seasons: there is no seasonal block. */
  gapWeek?: boolean;
  countdownTimerHeaderText?: string;
  countdownTimerHeaderFontColor?: string;
  countdownTimerBackgroundColor?: string;
}

/** One slide of the hero carousel, with a video or a picture. */
export interface DashboardHeroCarouselCard {
  apiReferenceId?: string;
  cardPosition?: number;
  desktopVideoUrl?: string;
  mobileVideoUrl?: string;
  desktopVideoAltText?: string;
  mobileVideoAltText?: string;
  desktopDefaultImage?: string;
  mobileDefaultImage?: string;
  desktopDefaultImageAltText?: string;
  mobileDefaultImageAltText?: string;
}

/** Texts, colours and ornaments of the seasonal block. */
export interface DashboardSeasonalCarouselStyling {
  dashboardHeroApiReferenceId?: string;
  isActive?: boolean;
  headerCopy?: string;
  headerCopyColor?: string;
  subHeaderCopy?: string;
  subHeaderCopyColor?: string;
  desktopWatermarkImage?: string;
  dividerImage?: string;
  carouselPattern?: string;
  carouselBackgroundGradientStartColor?: string;
  carouselBackgroundGradientEndColor?: string;
  detailViewBackgroundGradientStartColor?: string;
  detailViewBackgroundGradientEndColor?: string;
  /** "dark" or "Light" */
  ctaColorMode?: string;
}

/** One product of the seasonal block. */
export interface DashboardSeasonalCarouselCard {
  seasonalHeroAPIReferenceId?: string;
  cardPosition?: number;
  /** The product's brand-wide number. */
  oloChainId?: number;
  image1?: string;
  image1Alt?: string;
  image2?: string;
  image2Alt?: string;
  image3?: string;
  image3Alt?: string;
  detailViewVideoUrl?: string;
  videoAlt?: string;
  productNameTextColor?: string;
}

/** The season that the home page shows at this restaurant. */
export function seasonNow(
  restaurant: Restaurant | undefined,
  seasons: HeroAndCountdownTimer[],
): HeroAndCountdownTimer | undefined {
  const trial = trialAt(restaurant?.cuvel?.menuVersion);
  return seasons.find(
    (season) => isNowWithin(season.startDate, season.endDate) && isFor(trial, season),
  );
}

const trials = ['tampaTestMenu', 'nroCoreMenu', 'nroPBBMenu'] as const;
type Trial = (typeof trials)[number];

/** The trial that a restaurant takes part in has content of its own. */
function trialAt(menuVersion = ''): Trial | undefined {
  if (menuVersion.endsWith('-tampa')) return 'tampaTestMenu';
  if (menuVersion === 'nrocoremenu') return 'nroCoreMenu';
  return menuVersion === 'nropbbmenu' ? 'nroPBBMenu' : undefined;
}

function isFor(trial: Trial | undefined, season: HeroAndCountdownTimer): boolean {
  return trial ? !!season[trial] : !trials.some((other) => season[other]);
}
