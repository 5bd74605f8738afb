import { inject, Injectable } from '@angular/core';
import type { BasketProduct } from '../core/basket/basket-product';
import { isHost } from '../core/group-order/group-order';
import { isAmong } from '../core/group-order/own-lines';
import { StoreHandle } from '../core/state/root-state';
import { OverlayService } from '../shared/overlays/overlay.service';

const loadNameSheet = () =>
  import('./group-order/group-order-name-sheet.component').then(
    (file) => file.GroupOrderNameSheetComponent,
  );

/** The guest's name and rights in a group order. */
@Injectable({ providedIn: 'root' })
export class Participant {
  private readonly store = inject(StoreHandle);
  private readonly overlays = inject(OverlayService);
  private readonly user = this.store.appState.authentication;
  private readonly groupOrder = this.store.localAppState.groupOrder;
  private readonly ownLines = this.store.localAppState.ownLines;

  /** Participants can change their own products, the host all of them. */
  canChange(line: BasketProduct): boolean {
    const groupOrder = this.groupOrder();
    return !groupOrder || isHost(this.user(), groupOrder) || isAmong(this.ownLines(), line);
  }

  /** Asks once for a name before something is added to a group order. Returns false without one. */
  async ensureNamed(): Promise<boolean> {
    const { groupOrder } = this.store.getValue().localAppState;
    return !groupOrder || !!this.name || !!(await this.overlays.show(loadNameSheet()));
  }

  /** Undefined outside of group orders. */
  get name(): string | undefined {
    const { groupOrder, groupOrderParticipantName } = this.store.getValue().localAppState;
    return groupOrder && groupOrderParticipantName;
  }
}
