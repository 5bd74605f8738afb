import { effect, inject, Injectable, untracked } from '@angular/core';
import { CmsService } from '../../api/content/cms.service';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';
import { presentTime } from '../../core/time/present';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';

/** Loads the switches that the brand sets in its CMS. */
@Injectable({ providedIn: 'root' })
export class CmsOptions {
  private readonly cmsService = inject(CmsService);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private readonly guestOnly = inject(ENVIRONMENT).guestOnly;
  private readonly logger = new LoggerService('CmsOptions');

  constructor() {
    const { cmsOptions } = inject(StoreHandle).localAppState;
    effect(() => {
      // If loading fails, try again every minute.
      presentTime();
      if (!cmsOptions()) void untracked(() => this.load());
    });
  }

  private async load(): Promise<void> {
    try {
      const options = await this.cmsService.getCMSOptions();
      this.localAppStateActions.setCmsOptions(options);
      // Hosting a group order takes an account.
      this.localAppStateActions.setCmsGroupOrder(
        !this.guestOnly &&
          options.some(
            ({ name, value }) =>
              name === 'Allow Group Ordering' && String(value).toLowerCase() === 'true',
          ),
      );
    } catch (failure) {
      this.logger.error('Failed to load CMS Options:', failure);
    }
  }
}
