import { computed, Injectable, signal } from '@angular/core';

/** Tracks pending changes of the bag, during which its totals are outdated. */
@Injectable({ providedIn: 'root' })
export class BagChanges {
  private readonly running = signal<Promise<unknown>[]>([]);
  readonly underWay = computed(() => this.running().length > 0);

  async during<Result>(change: Promise<Result>): Promise<Result> {
    this.running.update((running) => [...running, change]);
    try {
      return await change;
    } finally {
      this.running.update((running) => running.filter((other) => other !== change));
    }
  }

  /** Call before applying a discount: it may require a product that is still being added. */
  async waitUntilDone(): Promise<void> {
    await Promise.allSettled(this.running());
  }
}
