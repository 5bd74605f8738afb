import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { BasketSettingsActions } from '../api/store-actions/basket-settings-actions';
import { OverlayService } from '../app/overlays/overlay.service';
import { LoggerService } from '../core/logger/logger.service';
import { StoreHandle } from '../core/state/root-state';

const logger = new LoggerService('BagService');

const loadCurbsideInfo = () =>
  import('./curbside/custom-curbside-info.component').then(
    (file) => file.CustomCurbsideInfoComponent,
  );

/** What the basket asks of guests who wait in their car. */
export const curbsideScope = 'curbsidepickupordersonly';

/** Switches the bag between curbside and pickup, with what the restaurant wants to know for that. */
@Injectable({ providedIn: 'root' })
export class BagService {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly basketSettings = inject(BasketSettingsActions);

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

  /** Nobody looks for a car then. */
  async setToPickup(): Promise<void> {
    try {
      await this.basketSettings.makePickup();
    } catch (failure) {
      await this.overlays.alertFailure(failure);
      return;
    }
    const basket = this.basket;
    for (const field of basket?.customfields ?? []) {
      if (field.scope !== curbsideScope || !field.value) continue;
      await this.basketSettings
        .deleteCustomField(field, basket!.id)
        .catch((failure) => logger.error('err deleting custom field... ', failure));
    }
  }

  private get basket() {
    return this.store.getValue().appState.basket;
  }
}
