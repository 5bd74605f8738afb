import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { Unavailability } from '../core/menu/unavailability';
import { StoreHandle } from '../core/state/root-state';
import { translate } from '../core/texts/translate';
import { OverlayService } from '../shared/overlays/overlay.service';

const loadModeSelection = () =>
  import('./mode-selection/custom-mode-selection.component').then(
    (file) => file.CustomModeSelectionComponent,
  );

/** What the window for handoff mode and order time shows; its component has the defaults. */
export interface ModeSelectionSettings {
  /** The step that it opens on. */
  currentMode?: 'handoff' | 'time';
  /** Why the guest has to choose again. */
  errMessage?: string | null;
  hideHandOffSelection?: boolean;
  showCloseBtn?: boolean;
  showBackBtn?: boolean;
  showChangeLink?: boolean;
  insideStandaloneModal?: boolean;
  /** The guest has wished for a group order. */
  groupOrderChecked?: boolean;
}

/** Opens the windows in which a guest says how and when to have the food. */
@Injectable({ providedIn: 'root' })
export class SharedComponentService {
  private readonly overlays = inject(OverlayService);
  private readonly store = inject(StoreHandle);
  private readonly router = inject(Router);

  /** The window will soon be needed. */
  readAhead(): void {
    loadModeSelection().catch(() => undefined);
  }

  /** Asks how and when, or only when; answers whether the guest has saved a time. */
  async showTimeModeSelection(settings: ModeSelectionSettings = {}): Promise<boolean> {
    const saved = await this.overlays.show(loadModeSelection(), settings, {
      cssClass: 'time-modal',
      backdropDismiss: false,
    });
    return saved ?? false;
  }

  /** Changes the time of an order that is under way. */
  changeOrderTime(errMessage?: string): Promise<boolean> {
    return this.showTimeModeSelection({
      insideStandaloneModal: true,
      hideHandOffSelection: true,
      errMessage,
    });
  }

  /** For a dish that can't be had as the order is; answers whether the guest has changed it. */
  changeFor({ because }: Unavailability): Promise<boolean> {
    return because === 'time'
      ? this.changeOrderTime()
      : this.showTimeModeSelection({ currentMode: 'handoff' });
  }

  /** Switches between pickup and delivery: where the food comes from has to be chosen anew. */
  async switchHandoff(): Promise<void> {
    const isDelivery = this.store.getValue().appState.basket?.isDelivery();
    const name = translate(isDelivery ? 'Common.Labels.Pickup' : 'Common.Labels.Delivery');
    const mode = isDelivery ? 'pickup' : 'delivery';
    const confirmed = await this.overlays.ask({
      title: translate('Alert_Action.switch_handoff.title', { name }),
      description: translate('Alert_Action.switch_handoff.description', { mode }),
      okButtonText: translate('Alert_Action.switch_handoff.buttonLabel', { mode }),
      cancelButtonText: 'Alert_Action.switch_handoff.closeButton',
    });
    if (confirmed) await this.router.navigate(['/order/actions', mode]);
  }
}
