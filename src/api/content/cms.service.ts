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
  addressOfEntries,
  belongingTo,
  heroCards,
  heroSeasons,
  type ReadEntries,
  seasonalMenus,
  signInImages,
  sortedBy,
} from './entries';

/** Reads the brand's own kinds of content, each time anew. */
@Injectable({ providedIn: 'root' })
export class CmsService extends CuvelCMSService {
  /** For what the start of the app asks ahead of the page that shows it: both share one answer. */
  readonly readAhead: ReadEntries = (path) => this.entries(path, { share: true });

  getCMSOptions(): Promise<CmsOption[]> {
    return this.entries('MornvaleOptions:%20View%20All/isActive/true');
  }

  async getCMSImages(): Promise<CmsImage[]> {
    return recordsOf(CmsImage, await signInImages(this.readAhead));
  }

  getCMSDashboardHeroAndCountdownTimers(): Promise<HeroAndCountdownTimer[]> {
    return heroSeasons(this.readAhead);
  }

  getCMSDashboardHeroCarouselCards(ref?: string): Promise<DashboardHeroCarouselCard[]> {
    return heroCards(this.readAhead, ref);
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
    return recordsOf(SeasonalMenu, await seasonalMenus(this.readAhead));
  }

  async getCMSOnboardingScreens(): Promise<OnboardingScreen[]> {
    const screens = await this.entries<OnboardingScreen>(
      'MornvaleContentOnboardingScreens/isActive/true',
    );
    return sortedBy('position', screens);
  }

  private async entries<Entry>(path: string, options = {}): Promise<Entry[]> {
    const url = addressOfEntries(this.environment.apiBaseUrl, path);
    const { content } = await this.direct<{ content: Entry[] }>('get', url, options);
    // An answer without a list is a failure, not an empty list.
    return [...content];
  }
}
