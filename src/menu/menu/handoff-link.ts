import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { BasketSettingsActions } from '../../api/store-actions/basket-settings-actions';
import { Basket } from '../../core/basket/basket';
import { unavailabilityOfLine } from '../../core/basket/unavailable-lines';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { LoggerService } from '../../core/logger/logger.service';
import { StoreHandle } from '../../core/state/root-state';
import { loadBeginOrder } from '../../shared/order/lazy-loaders';

const logger = new LoggerService('HandoffLink');

/** Applies the handoff mode of a menu link, such as `?mode=curbside`. */
@Injectable({ providedIn: 'root' })
export class HandoffLink {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly environment = inject(ENVIRONMENT);
  private readonly basketSettingsActions = inject(BasketSettingsActions);
  private readonly beginOrder = lazy(loadBeginOrder);

  async apply({ mode, handoff }: { mode?: string; handoff?: string }): Promise<void> {
    const requestedMode =
      mode === 'curbside'
        ? mode
        : this.environment.canCheckForHandoffParam && handoff?.toLowerCase();
    if (!requestedMode) return;
    const { url } = this.router;
    try {
      await this.setMode(requestedMode);
    } catch (failure) {
      // The menu still works, and the bag shows its actual handoff mode.
      logger.error('handoff mode of the link: ', failure);
    }
    if (this.router.url === url) await this.removeFromUrl();
  }

  private async setMode(mode: string): Promise<void> {
    await this.ensureBag();
    const { basket, selectedLocation } = this.store.getValue().appState;
    // The link doesn't apply to a bag at another restaurant or to a delivery with products.
    const isElsewhere = basket?.vendorid !== selectedLocation?.id;
    if (!basket || isElsewhere || (basket.isDelivery() && !basket.isEmpty())) return;
    if (mode === 'curbside' && selectedLocation?.supportscurbside && !basket.isCurbside()) {
      // After a reload, only the restaurant of this page has a menu.
      const planned = new Basket({
        ...basket,
        restaurant: selectedLocation,
        deliverymode: 'curbside',
      });
      const hasPickupOnlyDish = planned.products.some(
        (line) => unavailabilityOfLine(line, planned)?.because === 'handoff',
      );
      if (!hasPickupOnlyDish) await this.basketSettingsActions.makeCurbside();
    }
    if (mode === 'pickup' && !basket.isInStorePickup()) {
      await this.basketSettingsActions.makePickup();
    }
    if (/^(delivery|dispatch)$/.test(mode) && !basket.isDelivery()) {
      await this.router.navigateByUrl('/order/actions/delivery');
    }
  }

  /**
   * Starts a bag for a guest who has only read this restaurant's menu so far. If the restaurant takes
   * orders on another site, the menu has opened that one already.
   */
  private async ensureBag(): Promise<void> {
    const { basket, selectedLocation } = this.store.getValue().appState;
    if (basket || !selectedLocation || selectedLocation.cuvel?.redirect) return;
    await (await this.beginOrder()).moveBagIfPossible(selectedLocation);
  }

  /**
   * Removes the mode from the URL, so that returning to the page doesn't override a later choice.
   */
  private async removeFromUrl(): Promise<void> {
    const address = this.router.parseUrl(this.router.url);
    const { mode: _mode, handoff: _handoff, ...others } = address.queryParams;
    address.queryParams = others;
    await this.router.navigateByUrl(address, { replaceUrl: true });
  }
}
