import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { GivenUp } from '../../api/failure';
import { WaitingGuest } from '../../api/waiting-guest';
import { LocalAppStateActions } from '../state/local-app-state-actions';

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
  private readonly localAppStateActions = inject(LocalAppStateActions);
  /** What the guest waits for. */
  private readonly works = new Set<object>();
  /** How many windows flows are waiting for. */
  private awaitedWindows = 0;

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
    const work = {};
    this.works.add(work);
    this.follow();
    return () => {
      if (this.works.delete(work)) this.follow();
    };
  }

  /** Waits for a window that a flow has opened, without the busy screen over it. */
  async uncovered<Answer>(window: Promise<Answer>): Promise<Answer> {
    this.awaitedWindows += 1;
    this.follow();
    try {
      return await window;
    } finally {
      this.awaitedWindows -= 1;
      this.follow();
    }
  }

  stopWaiting(): void {
    this.works.clear();
    this.waitingGuest.stopWaiting();
    // While the app is covered, nobody else can have asked for another page.
    this.router.currentNavigation()?.abort();
    this.follow();
  }

  /** A tap while a window opens joins the flow that waits for it, and must not bury it. */
  private follow(): void {
    this.localAppStateActions.setLoading(this.works.size > 0 && !this.awaitedWindows);
  }
}
