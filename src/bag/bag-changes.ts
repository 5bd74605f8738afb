import { computed, Injectable, signal } from '@angular/core';

/** Knows whether the bag is being changed: its sums are then about to change, too. */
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

  /** For a discount, which may need the dish that the guest has just added. */
  async settled(): Promise<void> {
    await Promise.allSettled(this.running());
  }
}
