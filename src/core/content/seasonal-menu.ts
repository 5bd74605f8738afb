/*
 * Picks the seasonal section for a restaurant and fills the gaps in its content. The lookup
 * chooses an entry by whether the restaurant uses the test menu, and a season without any entry
 * still gets our default texts, images and colors. Dates play no part in the choice.
 */
import type { Restaurant } from '../restaurant/restaurant';
import { translate } from '../texts/translate';
import { filledIn } from './content-defaults';

/** Texts, images and colors of the seasonal section on the menu page. */
export class SeasonalMenu {
  /**
   * Fields with `declare` have no default, so they stay absent unless the entry fills them.
   */
  declare seasonalMenuName?: string;
  /** Set if the entry is for restaurants with the test menu. */
  declare tampaTestMenu?: boolean;
  menuBannerText = translate('Menu.season.banner');
  declare menuBannerTextColor?: string;
  declare menuBannerTextBackgroundColor?: string;
  heroBackgroundImageDesktop = '/assets/images/default/seasonal_hero_desktop.jpg';
  heroBackgroundImageMobile = '/assets/images/default/seasonal_hero_mobile.jpg';
  heroBackgroundImageDesktopAlt = translate('Menu.season.picture');
  heroBackgroundImageMobileAlt = translate('Menu.season.picture');
  heroHeaderText = translate('Menu.season.title');
  heroBodyText = translate('Menu.season.description');
  copyBackgroundColor = 'var(--color-midnight)';
  copyTextColor = 'var(--color-cloud)';
  carouselBackgroundGradientStartColor = '#b44049';
  carouselBackgroundGradientEndColor = '#3c3d4f';
  productCardBadgeText = translate('Menu.season.badge');
  productCardBadgeTextColor = 'var(--color-midnight)';
  productCardBadgeBackgroundColor = '#eaa31e';
  declare createdAt?: string;
  declare updatedAt?: string;
  declare cv_hash?: string;
  declare id?: number | string;

  constructor(entry?: Partial<SeasonalMenu> | null) {
    // Runs after the defaults above are set, so only usable values replace them. Null, empty texts
    // and colors that the browser can't parse are dropped: with `copyTextColor: 'blurple'`, the
    // text stays `var(--color-cloud)`.
    Object.assign(this, filledIn(entry));
  }
}

export function seasonAt(
  restaurant: Restaurant | null | undefined,
  seasons: SeasonalMenu[],
): SeasonalMenu {
  return brandsSeasonAt(restaurant, seasons) ?? new SeasonalMenu();
}

/** Returns the seasonal menu for the restaurant. Restaurants with a test menu have their own. */
export function brandsSeasonAt<Season extends Pick<SeasonalMenu, 'tampaTestMenu'>>(
  restaurant: Restaurant | null | undefined,
  seasons: Season[],
): Season | undefined {
  // Without a restaurant or a menu version, this is false, which selects the regular season.
  const usesTestMenu = !!restaurant?.cuvel?.menuVersion?.endsWith('-tampa');
  // `!!` makes a missing flag equal to false. If several entries match, the first in the list
  // wins.
  return seasons.find(({ tampaTestMenu }) => !!tampaTestMenu === usesTestMenu);
}
