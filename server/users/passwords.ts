/*
 * Hashes and checks passwords with scrypt, and tells which rules a new one breaks.
 */
import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

export function hashPassword(password: string, salt = randomBytes(16)): string {
  // The cost and length aren't stored with the hash, so changing them invalidates existing hashes.
  const hash = scryptSync(password, salt, 32, { N: 1024 });
  return `${salt.toString('hex')}:${hash.toString('hex')}`;
}

export function isPassword(password: string, hashed: string | undefined): boolean {
  const [salt = ''] = hashed?.split(':') ?? [];
  // Hashes even without a stored hash, so that this case takes about as long as a wrong password.
  const given = hashPassword(password, Buffer.from(salt, 'hex'));
  return hashed !== undefined && timingSafeEqual(Buffer.from(given), Buffer.from(hashed));
}

/** Returns the rules that a new password breaks, as texts for the guest. */
export function findBrokenRules(password: string): string[] {
  return [
    ...(password.length < 8 ? ['Use at least 8 characters.'] : []),
    ...(/\d/.test(password) ? [] : ['Use at least one digit.']),
  ];
}
