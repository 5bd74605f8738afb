import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { GivenUp } from '../../api/failure';
import { WaitingGuest } from '../../api/waiting-guest';
import { setLoading } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';

/**
 * Covers the app while a guest has to wait, so that a second tap does nothing. Nobody has to wait for
 * ever: who stops waiting has given up all that would have come next.
 *
 * So a flow covers each step for which the guest waits, and nothing else. What the guest sees of it, a
 * window or another page, comes after the step. The step itself goes on without them, and what it
 * changes in the state shows where it belongs.
 */
@Injectable({ providedIn: 'root' })
export class BusyScreen {
  private readonly router = inject(Router);
  private readonly waitingGuest = inject(WaitingGuest);
  private readonly store = inject(StoreHandle);
  /** What the guest waits for, and the windows that are open, each over those before it. */
  private readonly layers = new Set<{ isWindow: boolean }>();

  constructor() {
    // It ends a flow, and nobody has to catch it.
    addEventListener('unhandledrejection', (event) => {
      if (event.reason instanceof GivenUp) event.preventDefault();
    });
  }

  /** Shows it until the work is done. Fails with `GivenUp` once the guest has stopped waiting. */
  covered<Answer>(work: () => Promise<Answer>): Promise<Answer> {
    return this.coveredToTheEnd(() => this.waitingGuest.waitFor(work()));
  }

  /** For payments: who stops waiting for one can look around, and still hears what has come of it. */
  async coveredToTheEnd<Answer>(work: () => Promise<Answer>): Promise<Answer> {
    const uncover = this.cover();
    try {
      return await work();
    } finally {
      uncover();
    }
  }

  /** Shows it until the function that this answers is called. */
  cover(): () => void {
    return this.lay({ isWindow: false });
  }

  /** Waits for a window, which lies over what was begun before it, and under what is begun in it. */
  async uncovered<Answer>(window: Promise<Answer>): Promise<Answer> {
    const uncover = this.lay({ isWindow: true });
    try {
      return await window;
    } finally {
      uncover();
    }
  }

  stopWaiting(): void {
    for (const layer of this.layers) if (!layer.isWindow) this.layers.delete(layer);
    this.waitingGuest.stopWaiting();
    // While the app is covered, nobody else can have asked for another page.
    this.router.currentNavigation()?.abort();
    this.follow();
  }

  private lay(layer: { isWindow: boolean }): () => void {
    this.layers.add(layer);
    this.follow();
    return () => {
      if (this.layers.delete(layer)) this.follow();
    };
  }

  private follow(): void {
    const top = [...this.layers].at(-1);
    this.store.dispatch(setLoading(top?.isWindow === false));
  }
}
