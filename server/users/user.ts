import type { FastifyRequest } from 'fastify';
import { PlatformError } from '../platform/platform-error.ts';

export interface User {
  userId: string;
  firstName: string;
  lastName: string;
  email: string;
  /** "+1" and ten digits. Absent only right after the first sign-in with Apple or Google. */
  phone?: string;
  zipCode: string | null;
  /** Such as "1990-02-14". */
  birthday: string | null;
  anniversary: string | null;
  emailOptIn: boolean;
  smsOptIn: boolean;
  /** Null until the marketing service or the user sets it. */
  marketingSms: boolean | null;
  pushOptIn: boolean;
  termsAndConditions: boolean;
  favouriteLocationExtrefs: string | null;
  favouriteLocationIds: string | null;
  mfaOptIn: boolean;
  mfaDeliveryPreference: string | null;
  /** Fields for the brand's CRM. */
  cuvel?: object;
  /** The platform sends the profile inside another record. */
  hasNestedProfile?: true;
}

/** The data for a new account. All other fields have defaults. */
export type Details = Pick<User, 'firstName' | 'lastName' | 'email'> & Partial<User>;

/** Returns the signed-in user. Throws 401 if the guest is signed out. */
export function requireUser(request: FastifyRequest): User {
  if (!request.user) throw new PlatformError(401, 'Please sign in first.');
  return request.user;
}

/** Turns "(217) 555-0143" into "+12175550143". Returns undefined if it isn't a phone number. */
export function toPhone(text: string): string | undefined {
  const [, digits] = /^1?(\d{10})$/.exec(text.replace(/\D/g, '')) ?? [];
  return digits && `+1${digits}`;
}

/**
 * URLs for the signed-in user's data. The id in the second one is ignored, because the access token
 * identifies the user.
 */
export const userPaths = ['/olo/users', '/olo/users/:anyone'];
