import { randomInt, randomUUID } from 'node:crypto';
import type { Clock } from '../platform/clock.ts';
import type { Journal } from '../platform/journal.ts';
import { MINUTE } from '../platform/local-time.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { User } from './user.ts';

const LIFETIME = 10 * MINUTE;
/** Works for every phone, so developers don't need the console. */
const ALWAYS_VALID = '123456';
const ALWAYS_FAILS = '000000';

interface Sent {
  requestId: string;
  code: string;
  endsAt: number;
  signIn: () => User;
}

/** Codes that were texted and not used yet. A new code replaces the phone's previous one. */
export class TextedCodes {
  private readonly byPhone = new Map<string, Sent>();

  constructor(private readonly platform: { clock: Clock; journal: Journal }) {}

  /** Texts a code. When it's redeemed, `signIn` returns the user. */
  send(phone: string, signIn: () => User): { requestId: string } {
    const requestId = `rq-${randomUUID()}`;
    const code = String(randomInt(1_000_000)).padStart(6, '0');
    const endsAt = this.platform.clock.now() + LIFETIME;
    this.byPhone.set(phone, { requestId, code, endsAt, signIn });
    this.platform.journal.addCode({ phone, code, requestId });
    return { requestId };
  }

  /** Returns the user of a code, which works only once. */
  redeem(requestId: string, code: string): User {
    if (code === ALWAYS_FAILS) throw new PlatformError(500, 'Service is resting');
    const [phone, sent] = [...this.byPhone].find(([, sent]) => sent.requestId === requestId) ?? [];
    const good =
      sent !== undefined &&
      this.platform.clock.now() < sent.endsAt &&
      (code === sent.code || code === ALWAYS_VALID);
    if (!phone || !good) throw new PlatformError(422, 'Please enter a valid code');
    this.byPhone.delete(phone);
    return sent.signIn();
  }
}
