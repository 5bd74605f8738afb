import { inject, Injectable } from '@angular/core';
import { StoreHandle } from '../../core/state/root-state';
import { LocalAppStateActions } from '../state/local-app-state-actions';

/** Covers the app while a guest has to wait, so that a second tap does nothing. */
@Injectable({ providedIn: 'root' })
export class BusyScreen {
  private readonly store = inject(StoreHandle);
  private readonly localAppStateActions = inject(LocalAppStateActions);
  private works = 0;
  /** How many windows flows are waiting for. */
  private awaitedWindows = 0;

  /** Shows it until the work is done. */
  async covered<Answer>(work: () => Promise<Answer>): Promise<Answer> {
    // A tap while a window opens joins the flow that waits for it, and must not bury it.
    if (!this.awaitedWindows) this.show(true);
    this.works += 1;
    try {
      return await work();
    } finally {
      this.works -= 1;
      this.show(false);
    }
  }

  /** Waits for a window that a flow has opened, without the busy screen over it. */
  async uncovered<Answer>(window: Promise<Answer>): Promise<Answer> {
    const { loading } = this.store.getValue().localAppState;
    this.awaitedWindows += 1;
    if (loading) this.show(false);
    try {
      return await window;
    } finally {
      this.awaitedWindows -= 1;
      // The work may be done by then: news of one flow can open over another.
      if (loading && this.works && !this.awaitedWindows) this.show(true);
    }
  }

  private show(isBusy: boolean): void {
    this.localAppStateActions.setLoading(isBusy);
  }
}
