import { computed, inject, Injectable, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { CmsService } from '../../api/content/cms.service';
import { seasonAt, SeasonalMenu } from '../../core/content/seasonal-menu';
import { LoggerService } from '../../core/logger/logger.service';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';

const logger = new LoggerService('SeasonalContent');

/** The texts, colours and pictures of the season, for as long as the menu page lives. */
@Injectable()
export class SeasonalContent {
  private readonly cmsService = inject(CmsService);
  private readonly selectedLocation = toSignal(inject(AppStateSelectors).selectedLocation);
  private readonly seasons = signal<SeasonalMenu[] | undefined>(undefined);

  /** Undefined until it has come. */
  readonly season = computed(() => {
    const seasons = this.seasons();
    return seasons && seasonAt(this.selectedLocation(), seasons);
  });

  constructor() {
    void this.load();
  }

  private async load(): Promise<void> {
    try {
      this.seasons.set(await this.cmsService.getCMSSeasonalMenus());
    } catch (failure) {
      logger.error('getCMSSeasonalMenus err: ', failure);
      this.seasons.set([]);
    }
  }
}
