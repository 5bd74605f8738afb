import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { HandoffMode } from '../core/basket/handoff-mode';
import type { Unavailability } from '../core/menu/unavailability';
import { StoreHandle } from '../core/state/root-state';
import { translate } from '../core/texts/translate';
import { OverlayService } from '../shared/overlays/overlay.service';

const loadModeSelection = () =>
  import('./mode-selection/custom-mode-selection.component').then(
    (file) => file.CustomModeSelectionComponent,
  );

/** Options of the modal for handoff mode and order time. Its component has the defaults. */
export interface ModeSelectionSettings {
  /** The step that the modal starts with. */
  currentMode?: 'handoff' | 'time';
  /** Explains why the guest has to choose again. */
  errMessage?: string | null;
  /** By default, the URL decides: pages below /order and the finder only ask for the time. */
  hideHandOffSelection?: boolean;
  /** Selected at first, instead of the order's current handoff mode. */
  suggestedHandoff?: HandoffMode;
  showCloseBtn?: boolean;
  showBackBtn?: boolean;
  showChangeLink?: boolean;
  insideStandaloneModal?: boolean;
  /** The guest has already chosen to make this a group order. */
  groupOrderChecked?: boolean;
  /** Checkout opens as soon as the guest has saved the time. */
  thenCheckout?: boolean;
}

/** Opens the modals for handoff mode and order time. */
@Injectable({ providedIn: 'root' })
export class SharedComponentService {
  private readonly overlays = inject(OverlayService);
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);

  /** Loads the modal's code, because the modal will soon be needed. */
  preload(): void {
    loadModeSelection().catch(() => undefined);
  }

  /**
   * Asks for the handoff mode and order time, or only for the time. Returns whether the guest
   * saved them.
   */
  async showTimeModeSelection(settings: ModeSelectionSettings = {}): Promise<boolean> {
    const saved = await this.overlays.show(loadModeSelection(), settings, {
      cssClass: 'time-modal',
      backdropDismiss: false,
    });
    return saved ?? false;
  }

  /** Asks for another time for the current order. */
  changeOrderTime(errMessage?: string): Promise<boolean> {
    return this.showTimeModeSelection({
      insideStandaloneModal: true,
      hideHandOffSelection: true,
      errMessage,
    });
  }

  /**
   * Asks the guest to change what makes a product unavailable: order time or handoff mode. Returns
   * whether they did.
   */
  resolveUnavailability({ because }: Unavailability): Promise<boolean> {
    if (because === 'time') return this.changeOrderTime();
    const { basket } = this.store.getValue().appState;
    const suggestsPickup = !basket?.isDelivery() && basket?.restaurant?.canpickup;
    return this.showTimeModeSelection({
      currentMode: 'handoff',
      // The phone app's menu is below /order, where the modal would otherwise only ask for the time.
      hideHandOffSelection: false,
      // "Pickup" is highlighted for curbside orders, too. Here, "Continue" has to choose it.
      suggestedHandoff: suggestsPickup ? 'pickup' : undefined,
    });
  }

  /**
   * Asks whether to switch between pickup and delivery, then opens the finder, because the
   * restaurant may change too.
   */
  async switchHandoff(): Promise<void> {
    const isDelivery = this.store.getValue().appState.basket?.isDelivery();
    const name = translate(isDelivery ? 'Common.Labels.Pickup' : 'Common.Labels.Delivery');
    const mode = isDelivery ? 'pickup' : 'delivery';
    const confirmed = await this.overlays.confirm({
      title: translate('Alert_Action.switch_handoff.title', { name }),
      description: translate('Alert_Action.switch_handoff.description', { mode }),
      okButtonText: translate('Alert_Action.switch_handoff.buttonLabel', { mode }),
      cancelButtonText: 'Alert_Action.switch_handoff.closeButton',
    });
    if (confirmed) await this.router.navigate(['/order/actions', mode]);
  }
}
