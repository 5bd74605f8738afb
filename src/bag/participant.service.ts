import { inject, Injectable } from '@angular/core';
import { OloOrderingService } from '../api/ordering/olo-ordering.service';
import { BasketActions } from '../api/store-actions/basket-actions';
import { CurrentBasket } from '../api/store-actions/current-basket';
import { SharedRuns } from '../api/store-actions/shared-runs';
import { BasketProduct } from '../core/basket/basket-product';
import { isHost, isNameTaken } from '../core/group-order/group-order';
import { isAmong } from '../core/group-order/own-lines';
import { LoggerService } from '../core/logger/logger.service';
import { StoreHandle } from '../core/state/root-state';
import { BusyScreen } from '../shared/busy/busy-screen';
import { OverlayService } from '../shared/overlays/overlay.service';

const logger = new LoggerService('Participant');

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
  private readonly basketActions = inject(BasketActions);
  private readonly currentBasket = inject(CurrentBasket);
  private readonly oloOrderingService = inject(OloOrderingService);
  private readonly user = this.store.appState.authentication;
  private readonly groupOrder = this.store.localAppState.groupOrder;
  private readonly ownLines = this.store.localAppState.ownLines;
  private readonly runs = new SharedRuns();

  /** Everybody changes their own food, the host all of it. */
  mayChange(line: BasketProduct): boolean {
    const groupOrder = this.groupOrder();
    return !groupOrder || isHost(this.user(), groupOrder) || isAmong(this.ownLines(), line);
  }

  /**
   * Asks for a name before something is added, and again once somebody else has it. Answers false when the
   * guest gives none: then nothing is. For several dishes at once, it asks once.
   */
  ensureNamed(): Promise<boolean> {
    return this.runs.share(['name'], () => this.askForName());
  }

  private async askForName(): Promise<boolean> {
    const { groupOrder, groupOrderParticipantName: old } = this.store.getValue().localAppState;
    if (!groupOrder || (old && !(await this.busyScreen.covered(() => this.hasLost(old)))))
      return true;
    const name = await this.overlays.show(loadNameSheet());
    if (name && old) await this.busyScreen.covered(() => this.rename(old, name));
    return !!name;
  }

  /** While no food of the guest is there, anybody can take their name. */
  private async hasLost(name: string): Promise<boolean> {
    if (!this.ownLines()?.length) {
      const read = this.currentBasket.change((basket) =>
        this.oloOrderingService.getBasket(basket, true),
      );
      // Whoever adds something learns why it can't be read.
      await read.catch(() => undefined);
    }
    return isNameTaken(name, this.store.getValue());
  }

  private async rename(old: string, name: string): Promise<void> {
    const { basket } = this.store.getValue().appState;
    const lines = basket?.products.filter(
      (line) => line.recipient === old && isAmong(this.ownLines(), line),
    );
    if (!lines?.length) return;
    await this.basketActions
      .updateInBasket(lines.map((line) => new BasketProduct({ ...line, recipient: name })))
      .catch((failure) => logger.error('the new name: ', failure));
  }

  /** None in a bag of one's own. */
  get name(): string | undefined {
    const { groupOrder, groupOrderParticipantName } = this.store.getValue().localAppState;
    return groupOrder && groupOrderParticipantName;
  }
}
