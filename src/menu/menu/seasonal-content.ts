import { computed, inject, Injectable, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { CmsService } from '../../api/content/cms.service';
import { seasonAt } from '../../core/content/seasonal-menu';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';

/** The texts, colours and pictures of the season, for as long as the menu page lives. */
@Injectable()
export class SeasonalContent {
  private readonly cmsService = inject(CmsService);
  private readonly selectedLocation = toSignal(inject(AppStateSelectors).selectedLocation);
  private readonly seasons = resource({ loader: () => this.cmsService.getCMSSeasonalMenus() });

  /** Undefined until it has come. */
  readonly season = computed(() => {
    if (this.seasons.isLoading()) return undefined;
    return seasonAt(this.selectedLocation(), this.seasons.hasValue() ? this.seasons.value() : []);
  });
}
