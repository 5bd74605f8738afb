import { createHmac, randomUUID, timingSafeEqual } from 'node:crypto';
import { HOUR } from '../platform/local-time.ts';

/** A session on one device, and when its current tokens were created. */
export interface Session {
  userId: string;
  id: string;
  issuedAt: number;
}

export interface AuthToken {
  token: string;
  refreshToken: string;
  expiresAt: number;
}

// Refresh tokens never expire, so that changing the clock doesn't sign anyone out.
const lifetimes = { at: HOUR, rt: Infinity };
type Kind = keyof typeof lifetimes;

/** A fixed key, so that tokens stay valid after a restart. They include the user's id. */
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

/** Returns undefined if the token has another kind, is forged or has expired. */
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
