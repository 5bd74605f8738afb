import { computed, inject, Injectable, resource } from '@angular/core';
import { CmsService } from '../../api/content/cms.service';
import { seasonAt } from '../../core/content/seasonal-menu';
import { StoreHandle } from '../../core/state/root-state';

/** The season's texts, colors and images, loaded once for each menu page. */
@Injectable()
export class SeasonalContent {
  private readonly cmsService = inject(CmsService);
  private readonly selectedLocation = inject(StoreHandle).appState.selectedLocation;
  private readonly seasons = resource({ loader: () => this.cmsService.getCMSSeasonalMenus() });

  /** Undefined until it has loaded. */
  readonly season = computed(() => {
    if (this.seasons.isLoading()) return undefined;
    return seasonAt(this.selectedLocation(), this.seasons.hasValue() ? this.seasons.value() : []);
  });
}
