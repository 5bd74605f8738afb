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
import {
  urlOfEntries,
  belongingTo,
  heroCards,
  heroSeasons,
  type ReadEntries,
  seasonalMenus,
  signInImages,
  sortedBy,
} from './entries';

/** Reads the brand's own types of content, without a cache. */
@Injectable({ providedIn: 'root' })
export class CmsService extends CuvelCMSService {
  /**
   * Reads content that the start of the app prefetches: the page that shows it shares the request.
   */
  readonly readShared: ReadEntries = (path) => this.entries(path, { share: true });

  getCMSOptions(): Promise<CmsOption[]> {
    return this.entries('MornvaleOptions:%20View%20All/isActive/true');
  }

  async getCMSImages(): Promise<CmsImage[]> {
    return recordsOf(CmsImage, await signInImages(this.readShared));
  }

  getCMSDashboardHeroAndCountdownTimers(): Promise<HeroAndCountdownTimer[]> {
    return heroSeasons(this.readShared);
  }

  getCMSDashboardHeroCarouselCards(ref?: string): Promise<DashboardHeroCarouselCard[]> {
    return heroCards(this.readShared, ref);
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
    return recordsOf(SeasonalMenu, await seasonalMenus(this.readShared));
  }

  async getCMSOnboardingScreens(): Promise<OnboardingScreen[]> {
    const screens = await this.entries<OnboardingScreen>(
      'MornvaleContentOnboardingScreens/isActive/true',
    );
    return sortedBy('position', screens);
  }

  private async entries<Entry>(path: string, options = {}): Promise<Entry[]> {
    const url = urlOfEntries(this.environment.apiBaseUrl, path);
    const { content } = await this.direct<{ content: Entry[] }>('get', url, options);
    // This fails if the list is missing, which is an error and not an empty list.
    return [...content];
  }
}
