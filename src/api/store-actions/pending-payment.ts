import { inject, Injectable } from '@angular/core';
import { setUnansweredPayment } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';

/**
 * The payment that is on its way for the guest's basket. It stays noted, also over a reload, until the
 * platform has said what became of it: meanwhile the basket may be an order already.
 */
@Injectable({ providedIn: 'root' })
export class PendingPayment {
  private readonly store = inject(StoreHandle);

  get isNoted(): boolean {
    const { basket, unansweredPayment } = this.store.getValue().appState;
    return !!basket && basket.id === unansweredPayment?.basketId;
  }

  /** `contact` says whose it is where nobody is signed in. */
  note(contact?: string[]): void {
    const { basket, authentication } = this.store.getValue().appState;
    if (!basket) return;
    const userId = authentication?.userguid;
    this.store.dispatch(setUnansweredPayment({ basketId: basket.id, userId, contact }));
  }

  forget(): void {
    this.store.dispatch(setUnansweredPayment());
  }
}
