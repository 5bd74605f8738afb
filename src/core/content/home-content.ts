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
