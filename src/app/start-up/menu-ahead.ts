import { inject, Injectable } from '@angular/core';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { OloOrderingService } from '../../api/ordering/olo-ordering.service';
import { lazy } from '../../core/lazy';

/** Asks for what a menu shows while its page is still being loaded: equal requests share one answer. */
@Injectable({ providedIn: 'root' })
export class MenuAhead {
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly cmsService = lazy(() =>
    import('../../api/content/cms.service').then((file) => file.CmsService),
  );

  async read(address: string): Promise<void> {
    const [, slug, category] = /^\/location\/([^/]+)\/menu(\/.)?/.exec(address) ?? [];
    const restaurant = slug && (await this.cuvelLocationService.location(slug));
    if (!restaurant) return;
    await Promise.all([
      this.oloOrderingService.menu(restaurant),
      !category && this.cmsService().then((service) => service.getCMSSeasonalMenus()),
    ]);
  }
}
