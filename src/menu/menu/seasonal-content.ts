import { computed, inject, Injectable, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { CmsService } from '../../api/content/cms.service';
import { SeasonalMenu } from '../../core/content/seasonal-menu';
import { LoggerService } from '../../core/logger/logger.service';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';

const logger = new LoggerService('SeasonalContent');

/** The texts and colours of the season. The page asks for them before it has the menu. */
@Injectable()
export class SeasonalContent {
  private readonly cmsService = inject(CmsService);
  private readonly selectedLocation = toSignal(inject(AppStateSelectors).selectedLocation);
  private readonly entries = signal<SeasonalMenu[]>([]);

  /** Restaurants that try out a menu have a season of their own. */
  readonly menu = computed(() => {
    const isTrial = !!this.selectedLocation()?.cuvel?.menuVersion?.endsWith('-tampa');
    const own = this.entries().find(({ tampaTestMenu }) => !!tampaTestMenu === isTrial);
    return own ?? new SeasonalMenu();
  });

  constructor() {
    void this.load();
  }

  private async load(): Promise<void> {
    try {
      this.entries.set(await this.cmsService.getCMSSeasonalMenus());
    } catch (failure) {
      logger.error('getCMSSeasonalMenus err: ', failure);
    }
  }
}
