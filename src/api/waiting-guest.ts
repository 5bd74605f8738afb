import { Injectable } from '@angular/core';
import { GivenUp } from './failure';

/** Who waits for an answer may stop waiting: then nothing that was to come of it happens. */
@Injectable({ providedIn: 'root' })
export class WaitingGuest {
  private readonly waits = new Set<() => void>();
  private timesGivenUp = 0;

  /** Fails with `GivenUp` at once when the guest stops waiting. The work itself goes on. */
  async waitFor<Answer>(work: Promise<Answer>): Promise<Answer> {
    let giveUp!: () => void;
    const givenUp = new Promise<never>((_, reject) => (giveUp = () => reject(new GivenUp())));
    this.waits.add(giveUp);
    try {
      return await Promise.race([work, givenUp]);
    } finally {
      this.waits.delete(giveUp);
    }
  }

  /** For a step that waits for its turn: gives what fails there if the guest has stopped waiting since. */
  watch(): () => void {
    const { timesGivenUp } = this;
    return () => {
      if (this.timesGivenUp > timesGivenUp) throw new GivenUp();
    };
  }

  stopWaiting(): void {
    this.timesGivenUp += 1;
    for (const giveUp of this.waits) giveUp();
  }
}
