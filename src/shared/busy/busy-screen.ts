import { inject, Injectable } from '@angular/core';
import { setLoading } from '../../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../../core/state/root-state';

/**
 * Covers the app while a guest has to wait, so that a second tap does nothing. Stays until the work
 * is done, so all work has to end by itself: requests, plug-ins and scripts all time out.
 */
@Injectable({ providedIn: 'root' })
export class BusyScreen {
  private readonly store = inject(StoreHandle);
  /** Pending work and open modals, the latest on top. */
  private readonly layers = new Set<{ isModal: boolean }>();

  /** Shows the busy screen until the work is done. */
  async showDuring<Result>(work: () => Promise<Result>): Promise<Result> {
    const uncover = this.show();
    try {
      return await work();
    } finally {
      uncover();
    }
  }

  /** Shows the busy screen until the returned function is called. */
  show(): () => void {
    return this.addLayer({ isModal: false });
  }

  /**
   * Hides the busy screen of earlier work while a modal is open. Work that starts in the modal
   * shows it again.
   */
  async hideDuring<Result>(modal: Promise<Result>): Promise<Result> {
    const remove = this.addLayer({ isModal: true });
    try {
      return await modal;
    } finally {
      remove();
    }
  }

  private addLayer(layer: { isModal: boolean }): () => void {
    this.layers.add(layer);
    this.update();
    return () => {
      this.layers.delete(layer);
      this.update();
    };
  }

  private update(): void {
    const top = [...this.layers].at(-1);
    this.store.dispatch(setLoading(top?.isModal === false));
  }
}
