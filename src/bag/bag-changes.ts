import { computed, Injectable, signal } from '@angular/core';

/** Knows whether the bag is being changed: its sums are then about to change, too. */
@Injectable({ providedIn: 'root' })
export class BagChanges {
  private readonly count = signal(0);
  readonly underWay = computed(() => this.count() > 0);

  async during<Result>(change: Promise<Result>): Promise<Result> {
    this.count.update((count) => count + 1);
    try {
      return await change;
    } finally {
      this.count.update((count) => count - 1);
    }
  }
}
