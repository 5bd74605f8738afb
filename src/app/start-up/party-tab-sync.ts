import { inject, Injectable } from '@angular/core';
import { concatMap, filter, fromEvent, Observable } from 'rxjs';
import {
  changesParty,
  prepareSavedState,
  savedParty,
} from '../../core/state/persistence/saved-state';
import { StoreHandle } from '../../core/state/root-state';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';

/**
 * Takes over changes that other tabs of the browser make to the waitlist party, which all of them
 * share.
 */
@Injectable({ providedIn: 'root' })
export class PartyTabSync {
  private readonly store = inject(StoreHandle);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  /**
   * Updates the party at once, because this tab could otherwise save its old one over the new one.
   * Works for as long as this is subscribed to.
   */
  readonly watch: Observable<void> = fromEvent<StorageEvent>(window, 'storage').pipe(
    filter(changesParty),
    concatMap(() => this.updateParty().catch(() => undefined)),
  );

  private async updateParty(): Promise<void> {
    await prepareSavedState();
    const party = savedParty();
    // If the party is the same, each tab requests its status itself.
    if (party?.id === this.store.getValue().localAppState.waitlistDetails?.id) return;
    this.localAppStateActions.setWaitlistDetails(party ?? null);
  }
}
