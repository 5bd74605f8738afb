import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { BasketSettingsActions } from '../../api/store-actions/basket-settings-actions';
import { ENVIRONMENT } from '../../core/config/environment';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';

const logger = new LoggerService('HandoffLink');

/** Links to a menu can say how the guest wants the food: `?mode=curbside`. */
@Injectable({ providedIn: 'root' })
export class HandoffLink {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly environment = inject(ENVIRONMENT);
  private readonly basketSettingsActions = inject(BasketSettingsActions);

  async follow({ mode, handoff }: { mode?: string; handoff?: string }): Promise<void> {
    const wanted =
      mode === 'curbside'
        ? mode
        : this.environment.canCheckForHandoffParam && handoff?.toLowerCase();
    if (!wanted) return;
    const { url } = this.router;
    try {
      await this.switchTo(wanted);
    } catch (failure) {
      // The menu can be read all the same, and the bag says how the food is handed over.
      logger.error('handoff mode of the link: ', failure);
    }
    if (this.router.url === url) await this.forget();
  }

  private async switchTo(mode: string): Promise<void> {
    const { basket, selectedLocation } = this.store.getValue().appState;
    // What is at another restaurant, or to be brought to somebody's home, was not meant by the link.
    const isElsewhere = basket?.vendorid !== selectedLocation?.id;
    if (!basket || isElsewhere || (basket.isDelivery() && !basket.isEmpty())) return;
    if (mode === 'curbside' && selectedLocation?.supportscurbside && !basket.isCurbside()) {
      await this.basketSettingsActions.makeCurbside();
    }
    if (mode === 'pickup' && !basket.isInStorePickup()) {
      await this.basketSettingsActions.makePickup();
    }
    if (/^(delivery|dispatch)$/.test(mode) && !basket.isDelivery()) {
      await this.router.navigateByUrl('/order/actions/delivery');
    }
  }

  /** Whoever comes back to the page may have chosen another mode meanwhile. */
  private async forget(): Promise<void> {
    const address = this.router.parseUrl(this.router.url);
    const { mode: _mode, handoff: _handoff, ...others } = address.queryParams;
    address.queryParams = others;
    await this.router.navigateByUrl(address, { replaceUrl: true });
  }
}
