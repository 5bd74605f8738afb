import type { Restaurant } from '../restaurant/restaurant';
import { isNowWithin } from './validity';

// CMS entries for the home dashboard. Any text can be empty.

/** The period and the menus for which seasonal content is valid. */
export interface HeroAndCountdownTimer {
  apiReferenceId?: string;
  startDate?: string;
  endDate?: string;
  tampaTestMenu?: boolean;
  nroCoreMenu?: boolean;
  nroPBBMenu?: boolean;
  /** Set between two seasons: the dashboard has no seasonal section. */
  gapWeek?: boolean;
  countdownTimerHeaderText?: string;
  countdownTimerHeaderFontColor?: string;
  countdownTimerBackgroundColor?: string;
}

/** A slide of the hero carousel, with a video or an image. */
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

/** Texts, colors and decoration of the seasonal section. */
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

/** A product in the seasonal section. */
export interface DashboardSeasonalCarouselCard {
  seasonalHeroAPIReferenceId?: string;
  cardPosition?: number;
  /** The product's id in all restaurants. */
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

/** Returns the season that the dashboard shows for this restaurant. */
export function seasonNow(
  restaurant: Restaurant | undefined,
  seasons: HeroAndCountdownTimer[],
): HeroAndCountdownTimer | undefined {
  const menuTest = menuTestOf(restaurant?.cuvel?.menuVersion);
  return seasons.find(
    (season) => isNowWithin(season.startDate, season.endDate) && matchesMenuTest(menuTest, season),
  );
}

const menuTests = ['tampaTestMenu', 'nroCoreMenu', 'nroPBBMenu'] as const;
type MenuTest = (typeof menuTests)[number];

/** Returns the menu test that a restaurant takes part in. Each test has its own content. */
function menuTestOf(menuVersion?: string | null): MenuTest | undefined {
  if (menuVersion?.endsWith('-tampa')) return 'tampaTestMenu';
  if (menuVersion === 'nrocoremenu') return 'nroCoreMenu';
  return menuVersion === 'nropbbmenu' ? 'nroPBBMenu' : undefined;
}

function matchesMenuTest(menuTest: MenuTest | undefined, season: HeroAndCountdownTimer): boolean {
  return menuTest ? !!season[menuTest] : !menuTests.some((other) => season[other]);
}
