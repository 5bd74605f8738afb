import { inject, Injectable } from '@angular/core';
import { readStored, writeStored } from '../../core/browser-storage';
import { ENVIRONMENT } from '../../core/config/environment';
import { clock } from '../../core/time/clock';
import type { User } from '../../core/user/user';

/** One call of Segment's public interface. */
export type SegmentCall =
  { type: 'track'; event: string; properties: object } | { type: 'identify'; traits: object };

/** The most that waits for a connection. */
const longestQueue = 50;
/** Browsers send no more, once the page has gone. */
const mostAfterwards = 60_000;

/** Sends calls to Segment. What got lost goes along with the next; Segment knows each by its id. */
@Injectable({ providedIn: 'root' })
export class SegmentClient {
  private readonly environment = inject(ENVIRONMENT);
  private readonly anonymousId = this.recallAnonymousId();
  private unsent: object[] = [];

  async send(writeKey: string, calls: SegmentCall[], user: User | undefined): Promise<void> {
    const batch = [...this.unsent.splice(0), ...calls.map((call) => this.signed(call, user))];
    const sentAt = new Date(clock.now()).toISOString();
    const body = JSON.stringify({ writeKey, batch, sentAt });
    try {
      // As plain text, so that the browser need not ask first whether it may.
      const keepalive = body.length < mostAfterwards;
      await fetch(`${this.environment.segmentApi}/batch`, { method: 'POST', body, keepalive });
    } catch {
      this.unsent = [...batch, ...this.unsent].slice(-longestQueue);
    }
  }

  private signed(call: SegmentCall, user: User | undefined): object {
    return {
      ...call,
      messageId: randomId(),
      timestamp: new Date(clock.now()).toISOString(),
      anonymousId: this.anonymousId,
      userId: user?.userguid ?? user?.providerUserId ?? null,
    };
  }

  /** Under the name that Segment's own scripts use, so that the site around the app knows it, too. */
  private recallAnonymousId(): string {
    const id = readStored('localStorage', 'ajs_anonymous_id') ?? randomId();
    writeStored('localStorage', 'ajs_anonymous_id', id);
    return id;
  }
}

function randomId(): string {
  const numbers = crypto.getRandomValues(new Uint32Array(4));
  return [...numbers].map((number) => number.toString(36)).join('-');
}
