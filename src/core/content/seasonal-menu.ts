import type { Restaurant } from '../restaurant/restaurant';
import { filledIn } from './content-defaults';

/** How the menu page presents the products of the season. */
export class SeasonalMenu {
  declare seasonalMenuName?: string;
  /** For restaurants with the trial menu. */
  declare tampaTestMenu?: boolean;
  menuBannerText = 'Our Latest Seasonal Menu';
  declare menuBannerTextColor?: string;
  declare menuBannerTextBackgroundColor?: string;
  heroBackgroundImageDesktop = '/assets/images/default/seasonal_hero_desktop.jpg';
  heroBackgroundImageMobile = '/assets/images/default/seasonal_hero_mobile.jpg';
  heroBackgroundImageDesktopAlt = 'Seasonal Menu Image';
  heroBackgroundImageMobileAlt = 'Seasonal Menu Image';
  heroHeaderText = 'Adventure Awaits';
  heroBodyText = 'Taste what the season has brought to our kitchen, for a short time only.';
  copyBackgroundColor = 'var(--color-midnight)';
  copyTextColor = 'var(--color-cloud)';
  carouselBackgroundGradientStartColor = '#b44049';
  carouselBackgroundGradientEndColor = '#3c3d4f';
  productCardBadgeText = 'Limited Time Only';
  productCardBadgeTextColor = 'var(--color-midnight)';
  productCardBadgeBackgroundColor = '#eaa31e';
  declare createdAt?: string;
  declare updatedAt?: string;
  declare cv_hash?: string;
  declare id?: number | string;

  constructor(entry?: Partial<SeasonalMenu> | null) {
    Object.assign(this, filledIn(entry));
  }
}

/** Restaurants that try out a menu have a season of their own. */
export function seasonAt(
  restaurant: Restaurant | null | undefined,
  seasons: SeasonalMenu[],
): SeasonalMenu {
  const isTrial = !!restaurant?.cuvel?.menuVersion?.endsWith('-tampa');
  return seasons.find(({ tampaTestMenu }) => !!tampaTestMenu === isTrial) ?? new SeasonalMenu();
}
