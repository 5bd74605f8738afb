import type { Image } from '../restaurants/restaurant.ts';

/** Image groups. The app looks up a picture by group name, one for each place that shows it. */
const groups = {
  product: [
    'marketplace-product',
    'desktop-customize',
    'responsive-large',
    'mobile-webapp-customize',
    'mobile-webapp-menu',
  ],
  category: ['responsive-large', 'mobile-webapp-customize'],
  option: ['mobileweb-modifier-choice', 'mobileapp-modifier-choice'],
};

/** The product page shows a larger file. */
const large = 'desktop-customize';

export function imagesOf(kind: keyof typeof groups, number: number): Image[] {
  return groups[kind].map((groupname) => ({
    groupname,
    filename: `${number}${groupname === large ? '-large' : ''}.webp`,
  }));
}
