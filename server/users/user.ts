import type { FastifyRequest } from 'fastify';
import { PlatformError } from '../platform/platform-error.ts';

/** A person with an account, as the platform remembers them. */
export interface User {
  userId: string;
  firstName: string;
  lastName: string;
  email: string;
  /** "+1" and ten digits; only who has just come through Apple or Google has none yet. */
  phone?: string;
  zipCode: string | null;
  /** "1990-02-14" */
  birthday: string | null;
  anniversary: string | null;
  emailOptIn: boolean;
  smsOptIn: boolean;
  marketingSms: boolean;
  pushOptIn: boolean;
  termsAndConditions: boolean;
  favouriteLocationExtrefs: string | null;
  favouriteLocationIds: string | null;
  mfaOptIn: boolean;
  mfaDeliveryPreference: string | null;
  /** What the CRM of a brand wants to know. */
  cuvel?: object;
}

/** What a person tells of themselves; everything else has a plain start value. */
export type Details = Pick<User, 'firstName' | 'lastName' | 'email'> & Partial<User>;

/** Whose access token came along; refuses a guest. */
export function signedIn(request: FastifyRequest): User {
  if (!request.user) throw new PlatformError(401, 'Please sign in first.');
  return request.user;
}

/** "+12175550143" for "(217) 555-0143"; undefined when the digits are no phone number. */
export function toPhone(text: string): string | undefined {
  const [, digits] = /^1?(\d{10})$/.exec(text.replace(/\D/g, '')) ?? [];
  return digits && `+1${digits}`;
}

/**
 * What belongs to the signed-in guest lies below these paths. Callers may write anything for the
 * user: the access token says who it is.
 */
export const userPaths = ['/olo/users', '/olo/users/:anyone'];
