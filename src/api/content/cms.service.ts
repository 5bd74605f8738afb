import { Injectable } from '@angular/core';
import { CmsImage } from '../../core/content/cms-image';
import {
  DashboardHeroCarouselCard,
  DashboardSeasonalCarouselCard,
  DashboardSeasonalCarouselStyling,
  HeroAndCountdownTimer,
} from '../../core/content/home-content';
import { OnboardingScreen } from '../../core/content/onboarding-screen';
import { SeasonalMenu } from '../../core/content/seasonal-menu';
import { CmsOption } from '../../core/state/local-app-state/local-app-state';
import { recordsOf } from '../api-client';
import { CuvelCMSService } from './cuvel-cms.service';

/** The start of the app asks ahead of the page that shows it: both share one answer. */
const shownFirst = { share: true };

/** Reads the brand's own kinds of content, each time anew. */
@Injectable({ providedIn: 'root' })
export class CmsService extends CuvelCMSService {
  getCMSOptions(): Promise<CmsOption[]> {
    return this.entries('MornvaleOptions:%20View%20All/isActive/true');
  }

  async getCMSImages(): Promise<CmsImage[]> {
    return recordsOf(CmsImage, await this.entries('MornvaleContentImages/list', shownFirst));
  }

  getCMSDashboardHeroAndCountdownTimers(): Promise<HeroAndCountdownTimer[]> {
    return this.entries(
      'MornvaleContentDashboardHeroCarouselAndCountdownTimer/isActive/true',
      shownFirst,
    );
  }

  async getCMSDashboardHeroCarouselCards(ref?: string): Promise<DashboardHeroCarouselCard[]> {
    const selector = belongingTo('apiReferenceId', ref);
    const cards = await this.entries<DashboardHeroCarouselCard>(
      `MornvaleContentDashboardHeroCarouselCard/${selector}`,
      shownFirst,
    );
    return sortedBy('cardPosition', cards);
  }

  getCMSDashboardSeasonalMenu(ref?: string): Promise<DashboardSeasonalCarouselStyling[]> {
    const selector = belongingTo('dashboardHeroApiReferenceId', ref);
    return this.entries(`MornvaleContentDashboardSeasonalCarouselAndDetailViewStyling/${selector}`);
  }

  async getCMSDashboardSeasonalMenuCarouselCards(
    ref?: string,
  ): Promise<DashboardSeasonalCarouselCard[]> {
    const selector = belongingTo('seasonalHeroAPIReferenceId', ref);
    const cards = await this.entries<DashboardSeasonalCarouselCard>(
      `MornvaleContentDashboardSeasonalCarouselCard/${selector}`,
    );
    return sortedBy('cardPosition', cards);
  }

  async getCMSSeasonalMenus(): Promise<SeasonalMenu[]> {
    return recordsOf(
      SeasonalMenu,
      await this.entries('MornvaleContentSeasonalMenu/isActive/true', shownFirst),
    );
  }

  async getCMSOnboardingScreens(): Promise<OnboardingScreen[]> {
    const screens = await this.entries<OnboardingScreen>(
      'MornvaleContentOnboardingScreens/isActive/true',
    );
    return sortedBy('position', screens);
  }

  private async entries<Entry>(path: string, options = {}): Promise<Entry[]> {
    const url = `${this.environment.apiBaseUrl}/content/type/${path}`;
    const { content } = await this.direct<{ content: Entry[] }>('get', url, options);
    // An answer without a list is a failure, not an empty list.
    return [...content];
  }
}

/** Selects the entries that belong to one of another type, or all. */
function belongingTo(field: string, ref?: string): string {
  return ref ? `${field}/${encodeURIComponent(ref)}` : 'list';
}

/** Equal places keep the server's order; what has no place comes last. */
function sortedBy<Field extends string, Entry extends Partial<Record<Field, number>>>(
  place: Field,
  entries: Entry[],
): Entry[] {
  const placeOf = (entry: Entry) => entry[place] ?? Number.MAX_VALUE;
  return entries.sort((first, second) => placeOf(first) - placeOf(second));
}
