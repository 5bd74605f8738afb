/*
 * Defines which profile fields a request may set and how a profile is returned. Incoming bodies
 * pass through `readChanges`, which keeps known fields and checks email and phone before anything
 * is stored. Input that fails becomes a 422 error that names the field, so a form can show the
 * message beside it.
 */
import { Type } from 'typebox';
import { MaybeText } from '../platform/maybe-text.ts';
import { PlatformError } from '../platform/platform-error.ts';
import { type Session, tokensOf } from './tokens.ts';
import { toPhone, type User } from './user.ts';

/**
 * May be missing or null, and `readChanges` treats both as unchanged.
 */
export const Flag = Type.Optional(Type.Union([Type.Boolean(), Type.Null()]));

/** Fields that users can change. */
export const profileFields = {
  firstName: MaybeText,
  lastName: MaybeText,
  email: MaybeText,
  phone: MaybeText,
  zipCode: MaybeText,
  birthday: MaybeText,
  anniversary: MaybeText,
  emailOptIn: Flag,
  smsOptIn: Flag,
  marketingSms: Flag,
  pushOptIn: Flag,
  termsAndConditions: Flag,
  favouriteLocationExtrefs: MaybeText,
  favouriteLocationIds: MaybeText,
  mfaOptIn: Flag,
  mfaDeliveryPreference: MaybeText,
  cuvel: Type.Optional(Type.Object({})),
};

/**
 * Returns the profile with tokens, because the app uses those of the latest profile it has read.
 */
export function showProfile(user: User, session: Session) {
  const authToken = tokensOf(session);
  // `hasNestedProfile` only chooses the shape of the answer and isn't sent. If it's set, the
  // fields are under `profile`; otherwise they are beside `authToken`.
  const { hasNestedProfile, ...fields } = user;
  const profile = { ...fields, loyaltyId: null };
  return hasNestedProfile ? { profile, authToken } : { ...profile, authToken };
}

/** Returns the profile fields that a request sets. Null leaves a field unchanged. */
export function readChanges(body: Record<string, unknown>): Partial<User> {
  // Goes through the known fields rather than the body, so a `userId` in the body is ignored.
  // False and empty texts count as changes.
  const changes = Object.keys(profileFields)
    .filter((field) => body[field] !== undefined && body[field] !== null)
    .map((field) => [field, body[field]]);
  const { phone, ...rest }: Partial<User> = Object.fromEntries(changes);
  if (rest.email !== undefined && !/^\S+@\S+\.\S+$/.test(rest.email)) {
    throw invalidFieldsError({ email: ['This is not an e-mail address.'] });
  }
  // The phone is stored in one format: '(217) 555-0166' becomes '+12175550166'.
  return phone === undefined ? rest : { ...rest, phone: parsePhone(phone) };
}

/**
 * Missing and null count as empty text and are rejected, so callers get a phone number or an
 * exception.
 */
export function parsePhone(text: string | null | undefined): string {
  const phone = toPhone(text ?? '');
  if (!phone) throw invalidFieldsError({ phone: ['A phone number has ten digits.'] });
  return phone;
}

/**
 * `errors` maps a field's name to its list of messages.
 */
export function invalidFieldsError(errors: Record<string, unknown>): PlatformError {
  return new PlatformError(422, 'Please check what you have entered.', { errors });
}
