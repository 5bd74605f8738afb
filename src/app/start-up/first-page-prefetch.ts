import { inject, Injectable } from '@angular/core';
import { CmsService } from '../../api/content/cms.service';
import { readFirstPage } from '../../api/first-pages';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { StoreHandle } from '../../core/state/root-state';
import { UtilitiesService } from '../../shared/platform/utilities.service';

/** Prefetches the data of the first page. The page then shares the pending requests. */
@Injectable({ providedIn: 'root' })
export class FirstPagePrefetch {
  private readonly cmsService = inject(CmsService);
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly utilities = inject(UtilitiesService);
  private readonly store = inject(StoreHandle);

  async start(url: string): Promise<void> {
    // A kiosk starts with a page that needs none of this data.
    if (!this.utilities.isPersonalDevice()) return;
    await readFirstPage(url, {
      entries: this.cmsService.readShared,
      restaurant: (slug) => this.cuvelLocationService.location(slug),
      selectedLocation: this.store.getValue().appState.selectedLocation,
      isMobile: this.utilities.isMobilePlatform(),
    });
  }
}
