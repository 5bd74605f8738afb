import { inject, Injectable } from '@angular/core';
import { StoreHandle } from '../core/state/root-state';
import { BusyScreen } from '../shared/busy/busy-screen';
import { OverlayService } from '../shared/overlays/overlay.service';

const loadNameSheet = () =>
  import('./group-order/group-order-name-sheet.component').then(
    (file) => file.GroupOrderNameSheetComponent,
  );

/** Whose food it is that goes into a shared bag. */
@Injectable({ providedIn: 'root' })
export class Participant {
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);

  /** Asks for a name before something is added. Answers false when the guest gives none: then nothing is. */
  async ensureNamed(): Promise<boolean> {
    const { groupOrder, groupOrderParticipantName } = this.store.getValue().localAppState;
    if (!groupOrder || groupOrderParticipantName) return true;
    return !!(await this.busyScreen.uncovered(this.overlays.show(loadNameSheet())));
  }

  /** None in a bag of one's own. */
  get name(): string | undefined {
    const { groupOrder, groupOrderParticipantName } = this.store.getValue().localAppState;
    return groupOrder && groupOrderParticipantName;
  }
}
