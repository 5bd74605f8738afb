import { inject, Injectable } from '@angular/core';
import { concatMap, filter, fromEvent, Observable } from 'rxjs';
import {
  changesParty,
  prepareSavedState,
  savedParty,
} from '../../core/state/persistence/saved-state';
import { StoreHandle } from '../../core/state/root-state';
import { LocalAppStateActions } from '../../shared/state/local-app-state-actions';

/** The tabs of a browser share one party: who joins the line or leaves it in one does so in all. */
@Injectable({ providedIn: 'root' })
export class PartyTabSync {
  private readonly store = inject(StoreHandle);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  /** Catches up at once, for as long as it is subscribed to: what this tab writes replaces the party. */
  readonly watch: Observable<void> = fromEvent<StorageEvent>(window, 'storage').pipe(
    filter(changesParty),
    concatMap(() => this.catchUp().catch(() => undefined)),
  );

  private async catchUp(): Promise<void> {
    await prepareSavedState();
    const party = savedParty();
    // How the same party fares, each tab asks for itself.
    if (party?.id === this.store.getValue().localAppState.waitlistDetails?.id) return;
    this.localAppStateActions.setWaitlistDetails(party ?? null);
  }
}
