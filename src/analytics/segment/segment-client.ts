import { inject, Injectable } from '@angular/core';
import { readStored, writeStored } from '../../core/browser-storage';
import { ENVIRONMENT } from '../../core/config/environment';
import { clock } from '../../core/time/clock';
import type { User } from '../../core/user/user';

/** A call of Segment's public API. */
export type SegmentCall =
  { type: 'track'; event: string; properties: object } | { type: 'identify'; traits: object };

/** The maximum number of calls that are kept for a retry. */
const maxUnsentCalls = 50;
/** The size limit for requests that continue after the page closes. */
const maxKeepaliveSize = 60_000;

/**
 * Sends calls to Segment. Failed calls are retried with the next ones; Segment ignores duplicates
 * by their id.
 */
@Injectable({ providedIn: 'root' })
export class SegmentClient {
  private readonly environment = inject(ENVIRONMENT);
  private readonly anonymousId = this.getAnonymousId();
  private unsent: object[] = [];

  async send(writeKey: string, calls: SegmentCall[], user: User | undefined): Promise<void> {
    const batch = [...this.unsent.splice(0), ...calls.map((call) => this.createCall(call, user))];
    const sentAt = new Date(clock.now()).toISOString();
    const body = JSON.stringify({ writeKey, batch, sentAt });
    try {
      // A plain text body avoids a CORS preflight request.
      const keepalive = body.length < maxKeepaliveSize;
      await fetch(`${this.environment.segmentApi}/batch`, { method: 'POST', body, keepalive });
    } catch {
      this.unsent = [...batch, ...this.unsent].slice(-maxUnsentCalls);
    }
  }

  private createCall(call: SegmentCall, user: User | undefined): object {
    return {
      ...call,
      messageId: randomId(),
      timestamp: new Date(clock.now()).toISOString(),
      anonymousId: this.anonymousId,
      userId: user?.userguid ?? user?.providerUserId ?? null,
    };
  }

  /** Uses the storage key of Segment's own scripts, so the rest of the web site has the same id. */
  private getAnonymousId(): string {
    // Those scripts save it in quotes.
    const id = readStored('localStorage', 'ajs_anonymous_id')?.replaceAll('"', '') ?? randomId();
    writeStored('localStorage', 'ajs_anonymous_id', id);
    return id;
  }
}

function randomId(): string {
  const numbers = crypto.getRandomValues(new Uint32Array(4));
  return [...numbers].map((number) => number.toString(36)).join('-');
}
