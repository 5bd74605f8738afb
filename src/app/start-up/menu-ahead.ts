import { inject, Injectable } from '@angular/core';
import { CmsService } from '../../api/content/cms.service';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { seasonAt } from '../../core/content/seasonal-menu';
import { Restaurant } from '../../core/restaurant/restaurant';

/** Asks for what a menu shows while its page is still being built: equal requests share one answer. */
@Injectable({ providedIn: 'root' })
export class MenuAhead {
  private readonly cmsService = inject(CmsService);
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly oloOrderingService = inject(OloOrderingService);

  async read(slug: string, isLandingPage: boolean): Promise<void> {
    const location = this.cuvelLocationService.location(slug);
    await Promise.all([
      location.then((restaurant) => restaurant && this.oloOrderingService.menu(restaurant)),
      isLandingPage && this.readSeason(location),
    ]);
  }

  /** With its picture, the largest of the page. */
  private async readSeason(location: Promise<Restaurant | undefined>): Promise<void> {
    const [restaurant, seasons] = await Promise.all([
      location,
      this.cmsService.getCMSSeasonalMenus(),
    ]);
    const season = seasonAt(restaurant, seasons);
    const isWide = matchMedia('(min-width: 1024px)').matches;
    new Image().src = isWide ? season.heroBackgroundImageDesktop : season.heroBackgroundImageMobile;
  }
}
