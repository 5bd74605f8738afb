import { inject, Injectable } from '@angular/core';
import { OverlayService } from '../app/overlays/overlay.service';
import type { CustomModeSelectionComponent } from './mode-selection/custom-mode-selection.component';

/** What the window for handoff mode and order time shows; see its component for the defaults. */
export interface ModeSelectionSettings {
  /** The slide that it opens on. */
  currentMode?: 'handoff' | 'time';
  /** Why the guest has to choose again. */
  errMessage?: string | null;
  hideHandOffSelection?: boolean;
  showCloseBtn?: boolean;
  showBackBtn?: boolean;
  showChangeLink?: boolean;
}

/** Opens the window for handoff mode and order time. */
@Injectable({ providedIn: 'root' })
export class SharedComponentService {
  private readonly overlays = inject(OverlayService);

  /** Answers whether the guest has saved a time. */
  async showTimeModeSelection(settings: ModeSelectionSettings = {}): Promise<boolean> {
    const window = await import('./mode-selection/custom-mode-selection.component');
    const modal = this.overlays.openModal<CustomModeSelectionComponent, boolean>(
      window.CustomModeSelectionComponent,
      {
        cssClass: 'time-modal',
        dismissible: false,
        inputs: { currentMode: 'time', ...settings, close: (saved) => void modal.close(saved) },
      },
    );
    return (await modal.closed) ?? false;
  }
}
