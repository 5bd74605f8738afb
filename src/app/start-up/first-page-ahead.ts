import { inject, Injectable } from '@angular/core';
import { CmsService } from '../../api/content/cms.service';
import { readFirstPage } from '../../api/first-pages';
import { CuvelLocationService } from '../../api/locations/cuvel-location.service';
import { StoreHandle } from '../../core/state/root-state';
import { UtilitiesService } from '../../shared/platform/utilities.service';

/** Asks for the first page through the clients, so that the page shares their answers. */
@Injectable({ providedIn: 'root' })
export class FirstPageAhead {
  private readonly cmsService = inject(CmsService);
  private readonly cuvelLocationService = inject(CuvelLocationService);
  private readonly utilities = inject(UtilitiesService);
  private readonly store = inject(StoreHandle);

  async read(address: string): Promise<void> {
    // A kiosk begins with a page of its own.
    if (!this.utilities.isPersonalDevice()) return;
    await readFirstPage(address, {
      entries: this.cmsService.readAhead,
      restaurant: (slug) => this.cuvelLocationService.location(slug),
      selectedLocation: this.store.getValue().appState.selectedLocation,
      isMobile: this.utilities.isMobilePlatform(),
    });
  }
}
