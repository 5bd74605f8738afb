import type { ContentEntry, ContentTable } from './content-table.ts';

const picture = (file: string) => `{origin}/images/${file}`;

const schedule = {
  tampaTestMenu: false,
  nroCoreMenu: false,
  nroPBBMenu: false,
  gapWeek: false,
  countdownTimerHeaderText: 'Harvest menu ends in',
  countdownTimerHeaderFontColor: '#ffffff',
  countdownTimerBackgroundColor: '#3f5e71',
  isActive: true,
};

/** Three hero cards: one with a picture, one with a video and one with defaults only. */
function heroCards(
  apiReferenceId: string,
  file: string,
  shows: string,
  wideFile = file,
): ContentEntry[] {
  const withoutVideo = {
    apiReferenceId,
    desktopVideoUrl: '',
    mobileVideoUrl: '',
    desktopVideoAltText: '',
    mobileVideoAltText: '',
    desktopDefaultImage: picture(wideFile),
    mobileDefaultImage: picture(file),
    desktopDefaultImageAltText: shows,
    mobileDefaultImageAltText: shows,
    isActive: true,
  };
  const video = {
    desktopVideoUrl: picture('morning.webm'),
    mobileVideoUrl: picture('morning.webm'),
    desktopVideoAltText: 'An avocado looks for brunch in the morning sun',
    mobileVideoAltText: 'An avocado looks for brunch in the morning sun',
  };
  const nothing = {
    desktopDefaultImage: '',
    mobileDefaultImage: '',
    desktopDefaultImageAltText: '',
    mobileDefaultImageAltText: '',
  };
  return [
    { ...withoutVideo, cardPosition: 1 },
    { ...withoutVideo, cardPosition: 2, ...video },
    { ...withoutVideo, cardPosition: 3, ...nothing },
  ];
}

const seasonalStyle = {
  isActive: true,
  headerCopyColor: '#ffffff',
  subHeaderCopyColor: '#ffffff',
  desktopWatermarkImage: picture('leaves.svg'),
  dividerImage: picture('divider.svg'),
  carouselPattern: picture('pattern.svg'),
  carouselBackgroundGradientStartColor: '#b44049',
  carouselBackgroundGradientEndColor: '#3c3d4f',
};

const darkOnLight = {
  detailViewBackgroundGradientStartColor: '#f7f0e7',
  detailViewBackgroundGradientEndColor: '#ecaf61',
  ctaColorMode: 'dark',
};

const lightOnDark = {
  detailViewBackgroundGradientStartColor: '#b44049',
  detailViewBackgroundGradientEndColor: '#3c3d4f',
  ctaColorMode: 'Light',
};

/** The last product isn't on any menu, so the app has to skip it. */
const seasonalProducts: { oloChainId: number; shows: string; film?: string }[] = [
  { oloChainId: 2001, shows: 'Pumpkin griddle cakes' },
  { oloChainId: 2002, shows: 'Maple squash hash' },
  { oloChainId: 2003, shows: 'A spiced pear cooler', film: 'morning.webm' },
  { oloChainId: 9999, shows: 'A dish of last year' },
];

function seasonalCards(seasonalHeroAPIReferenceId: string): ContentEntry[] {
  return seasonalProducts.map(({ oloChainId, shows, film }, index) => ({
    seasonalHeroAPIReferenceId,
    cardPosition: index + 1,
    oloChainId,
    image1: picture(`${oloChainId}.webp`),
    image1Alt: shows,
    image2: picture(`${oloChainId}.webp`),
    image2Alt: shows,
    image3: picture(`${oloChainId}.webp`),
    image3Alt: shows,
    detailViewVideoUrl: film ? picture(film) : '',
    videoAlt: shows,
    productNameTextColor: '#ffffff',
    isActive: true,
  }));
}

/** The home page: schedules, hero cards and the seasonal block. */
export const homeContent: ContentTable = {
  MornvaleContentDashboardHeroCarouselAndCountdownTimer: [
    { ...schedule, apiReferenceId: 'summer', startDate: '-120 d', endDate: '-31 d' },
    { ...schedule, apiReferenceId: 'harvest', startDate: '-30 d', endDate: '+10 d' },
    {
      ...schedule,
      apiReferenceId: 'harvest-test',
      startDate: '-30 d',
      endDate: '+60 d',
      tampaTestMenu: true,
    },
    {
      ...schedule,
      apiReferenceId: 'core',
      startDate: '-30 d',
      endDate: '+60 d',
      nroCoreMenu: true,
    },
    {
      ...schedule,
      apiReferenceId: 'brunch-box',
      startDate: '-30 d',
      endDate: '+60 d',
      nroPBBMenu: true,
    },
  ],

  MornvaleContentDashboardHeroCarouselCard: [
    ...heroCards('summer', '1813.webp', 'Berry lemonade'),
    ...heroCards('harvest', '2001.webp', 'Pumpkin griddle cakes', 'harvest-table.webp'),
    // The page shows three cards and must skip this one.
    {
      apiReferenceId: 'harvest',
      cardPosition: 4,
      desktopDefaultImage: picture('2003.webp'),
      isActive: true,
    },
    ...heroCards('harvest-test', '2002.webp', 'Maple squash hash', 'harvest-table.webp'),
    ...heroCards('core', '1101.webp', 'A stack of buttermilk pancakes'),
    ...heroCards('brunch-box', '1601.webp', 'A basket of biscuits'),
  ],

  MornvaleContentDashboardSeasonalCarouselAndDetailViewStyling: [
    {
      ...seasonalStyle,
      ...darkOnLight,
      dashboardHeroApiReferenceId: 'harvest',
      headerCopy: "Last year's harvest",
      subHeaderCopy: 'Not active any more.',
      isActive: false,
    },
    {
      ...seasonalStyle,
      ...darkOnLight,
      dashboardHeroApiReferenceId: 'harvest',
      headerCopy: 'The harvest is in',
      subHeaderCopy: 'Pumpkin, squash and pear, for a few weeks only.',
    },
    {
      ...seasonalStyle,
      ...lightOnDark,
      dashboardHeroApiReferenceId: 'harvest-test',
      headerCopy: 'A first taste of harvest',
      subHeaderCopy: 'Tell us which one should stay.',
    },
    ...['core', 'brunch-box'].map((dashboardHeroApiReferenceId) => ({
      ...seasonalStyle,
      ...lightOnDark,
      dashboardHeroApiReferenceId,
      headerCopy: 'The harvest is here',
      subHeaderCopy: 'Pumpkin, squash and pear beside your favorites.',
    })),
  ],

  MornvaleContentDashboardSeasonalCarouselCard: [
    ...['harvest', 'harvest-test', 'core', 'brunch-box'].flatMap(seasonalCards),
  ],
};
