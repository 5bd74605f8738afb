import { createHmac, randomUUID, timingSafeEqual } from 'node:crypto';
import { HOUR } from '../platform/local-time.ts';

/** One sign-in on one device, and when its tokens were given out. */
export interface Session {
  userId: string;
  id: string;
  issuedAt: number;
}

/** The pair of tokens as the app keeps it. */
export interface AuthToken {
  token: string;
  refreshToken: string;
  expiresAt: number;
}

// Whoever moves the clock by months is still signed in.
const lifetimes = { at: HOUR, rt: Infinity };
type Kind = keyof typeof lifetimes;

/** Fixed, so that a restart signs nobody out: the tokens say themselves whose they are. */
const key = process.env['PLATFORM_TOKEN_KEY'] ?? 'local platform';

export function startSession(userId: string, now: number): Session {
  return { userId, id: randomUUID(), issuedAt: now };
}

export function tokensOf(session: Session): AuthToken {
  return {
    token: write('at', session),
    refreshToken: write('rt', session),
    expiresAt: session.issuedAt + lifetimes.at,
  };
}

/** Undefined when the token is of another kind, was not made here or has run out. */
export function readToken(kind: Kind, token: string, now: number): Session | undefined {
  const [, userId = '', id = '', issuedAt = ''] = token.split('~');
  const session = { userId, id, issuedAt: Number(issuedAt) };
  const genuine = Buffer.from(write(kind, session));
  const given = Buffer.from(token);
  if (genuine.length !== given.length || !timingSafeEqual(genuine, given)) return undefined;
  return now < session.issuedAt + lifetimes[kind] ? session : undefined;
}

function write(kind: Kind, { userId, id, issuedAt }: Session): string {
  const text = [kind, userId, id, issuedAt].join('~');
  return `${text}~${createHmac('sha256', key).update(text).digest('base64url')}`;
}
