import { computed, inject, Injectable, resource } from '@angular/core';
import { CmsService } from '../../api/content/cms.service';
import { seasonAt } from '../../core/content/seasonal-menu';
import { StoreHandle } from '../../core/state/root-state';

/** The texts, colours and pictures of the season, for as long as the menu page lives. */
@Injectable()
export class SeasonalContent {
  private readonly cmsService = inject(CmsService);
  private readonly selectedLocation = inject(StoreHandle).appState.selectedLocation;
  private readonly seasons = resource({ loader: () => this.cmsService.getCMSSeasonalMenus() });

  /** Undefined until it has come. */
  readonly season = computed(() => {
    if (this.seasons.isLoading()) return undefined;
    return seasonAt(this.selectedLocation(), this.seasons.hasValue() ? this.seasons.value() : []);
  });
}
