import type { Image } from '../restaurants/restaurant.ts';

/** The app picks a picture by the name of its group, one for each place where it is shown. */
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

/** Only the page of a product has the room for it. */
const large = 'desktop-customize';

export function imagesOf(kind: keyof typeof groups, number: number): Image[] {
  return groups[kind].map((groupname) => ({
    groupname,
    filename: `${number}${groupname === large ? '-large' : ''}.webp`,
  }));
}
