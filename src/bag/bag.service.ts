/*
 * Moves the bag between curbside and normal pickup and opens the modal for the vehicle details.
 * The basket is read from the store on each access, so code after an awaited change sees the bag
 * which that change left behind. A failed switch is shown to the guest and ends the flow, while a
 * failed deletion of vehicle details is only logged.
 */
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { BasketSettingsActions } from '../api/store-actions/basket-settings-actions';
import { curbsideFieldsOf } from '../core/basket/curbside-fields';
import { LoggerService } from '../core/logger/logger.service';
import { StoreHandle } from '../core/state/root-state';
import { SharedComponentService } from '../handoff/shared-component.service';
import { OverlayService } from '../shared/overlays/overlay.service';

const logger = new LoggerService('BagService');

/**
 * The dynamic import loads the modal's code on first use.
 */
const loadCurbsideInfo = () =>
  import('./curbside/custom-curbside-info.component').then(
    (file) => file.CustomCurbsideInfoComponent,
  );

/** Switches the bag between curbside and pickup, and manages the vehicle details. */
@Injectable({ providedIn: 'root' })
export class BagService {
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly basketSettings = inject(BasketSettingsActions);
  private readonly sharedComponentService = inject(SharedComponentService);

  /** Asks for the vehicle details. Can open checkout once they are saved. */
  async openCurbsideModal({ thenCheckout = false } = {}): Promise<void> {
    try {
      // A bag that is already curbside skips the request, so the modal can also be opened just to
      // edit the details.
      if (!this.basket?.isCurbside()) await this.basketSettings.makeCurbside();
    } catch (failure) {
      await this.overlays.alertFailure(failure);
      return;
    }
    const opening = { cssClass: 'global-alert', backdropDismiss: false };
    const saved = await this.overlays.show(loadCurbsideInfo(), {}, opening);
    if (saved && thenCheckout) await this.router.navigateByUrl('/order/checkout');
  }

  /**
   * Offers curbside guests normal pickup, if possible. Others switch between pickup and delivery.
   */
  async changeHandoff(): Promise<void> {
    const { basket } = this;
    // A missing bag or restaurant also takes this way, as does a restaurant without normal pickup.
    if (!basket?.isCurbside() || !basket.restaurant?.canpickup) {
      await this.sharedComponentService.switchHandoff();
      return;
    }
    const confirmed = await this.overlays.confirm({
      title: 'Alert_Action.curbside_pickup.title_to_pickup',
      description: 'Alert_Action.curbside_pickup.message_to_pickup',
      okButtonText: 'Alert_Action.curbside_pickup.confirm_pickup',
      cancelButtonText: 'Alert_Action.curbside_pickup.decline_pickup',
    });
    if (confirmed) await this.setToPickup();
  }

  /** Switches to normal pickup and deletes the vehicle details. */
  private async setToPickup(): Promise<void> {
    try {
      await this.basketSettings.makePickup();
    } catch (failure) {
      await this.overlays.alertFailure(failure);
      return;
    }
    // Runs after the switch, so a refused switch leaves the details in place. Fields go one at a
    // time, and one failure doesn't keep the next from being deleted.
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
