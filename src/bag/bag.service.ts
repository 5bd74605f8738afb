import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { BasketSettingsActions } from '../api/store-actions/basket-settings-actions';
import { curbsideFieldsOf } from '../core/basket/curbside-fields';
import { LoggerService } from '../core/logger/logger.service';
import { StoreHandle } from '../core/state/root-state';
import { SharedComponentService } from '../handoff/shared-component.service';
import { OverlayService } from '../shared/overlays/overlay.service';

const logger = new LoggerService('BagService');

const loadCurbsideInfo = () =>
  import('./curbside/custom-curbside-info.component').then(
    (file) => file.CustomCurbsideInfoComponent,
  );

/** Switches the bag between curbside and pickup, with what the restaurant wants to know for that. */
@Injectable({ providedIn: 'root' })
export class BagService {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly basketSettings = inject(BasketSettingsActions);
  private readonly sharedComponentService = inject(SharedComponentService);

  /** Asks which car to look for, and can lead on to checkout once that is saved. */
  async openCurbsideModal({ thenCheckout = false } = {}): Promise<void> {
    try {
      if (!this.basket?.isCurbside()) await this.basketSettings.makeCurbside();
    } catch (failure) {
      await this.overlays.alertFailure(failure);
      return;
    }
    const saved = await this.overlays.show(loadCurbsideInfo(), {}, { cssClass: 'global-alert' });
    if (saved && thenCheckout) await this.router.navigateByUrl('/order/checkout');
  }

  /** Who waits in the car can come in instead, where that is possible; others switch to delivery or back. */
  async changeHandoff(): Promise<void> {
    const { basket } = this;
    if (!basket?.isCurbside() || !basket.restaurant?.canpickup) {
      await this.sharedComponentService.switchHandoff();
      return;
    }
    const confirmed = await this.overlays.ask({
      title: 'Alert_Action.curbside_pickup.title_to_pickup',
      description: 'Alert_Action.curbside_pickup.message_to_pickup',
      okButtonText: 'Alert_Action.curbside_pickup.confirm_pickup',
      cancelButtonText: 'Alert_Action.curbside_pickup.decline_pickup',
    });
    if (confirmed) await this.setToPickup();
  }

  /** Nobody looks for a car then. */
  private async setToPickup(): Promise<void> {
    try {
      await this.basketSettings.makePickup();
    } catch (failure) {
      await this.overlays.alertFailure(failure);
      return;
    }
    for (const field of curbsideFieldsOf(this.basket)) {
      if (!field.value) continue;
      await this.basketSettings
        .deleteCustomField(field)
        .catch((failure) => logger.error('err deleting custom field... ', failure));
    }
  }

  private get basket() {
    return this.store.getValue().appState.basket;
  }
}
