import { inject, Injectable } from '@angular/core';
import { CmsService } from '../../api/content/cms.service';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { seasonAt } from '../../core/content/seasonal-menu';

/** Asks for what a menu shows while its page is still being built: equal requests share one answer. */
@Injectable({ providedIn: 'root' })
export class MenuAhead {
  private readonly cmsService = inject(CmsService);
  private readonly cuvelLocationService = inject(CuvelLocationService);

  async read(slug: string, isLandingPage: boolean): Promise<void> {
    await Promise.all([
      // Its menu comes with it.
      this.cuvelLocationService.location(slug),
      isLandingPage && this.readSeason(),
    ]);
  }

  /** With its picture, the largest of the page. Few restaurants have a season of their own. */
  private async readSeason(): Promise<void> {
    const season = seasonAt(undefined, await this.cmsService.getCMSSeasonalMenus());
    const isWide = matchMedia('(min-width: 1024px)').matches;
    const src = isWide ? season.heroBackgroundImageDesktop : season.heroBackgroundImageMobile;
    Object.assign(new Image(), { fetchPriority: 'high', src });
  }
}
