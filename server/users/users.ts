import { randomUUID } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import type { Clock } from '../platform/clock.ts';
import type { Journal } from '../platform/journal.ts';
import { PlatformError } from '../platform/platform-error.ts';
import { seed } from '../platform/seed.ts';
import { findBrokenRules, hashPassword, isPassword } from './passwords.ts';
import { invalidFieldsError } from './profile.ts';
import { TextedCodes } from './texted-codes.ts';
import { type AuthToken, readToken, type Session, startSession, tokensOf } from './tokens.ts';
import { type Details, toPhone, type User } from './user.ts';
import { userTable } from './user-table.ts';

/** User accounts, passwords and sessions. */
export class Users {
  readonly codes: TextedCodes;
  private readonly byId = new Map<string, User>();
  private readonly passwords = new Map<string, string>();
  private readonly endedSessions = new Set<string>();
  private readonly loginCodes = new Map<string, User>();

  constructor(private readonly platform: { clock: Clock; journal: Journal }) {
    this.codes = new TextedCodes(platform);
    for (const { password, ...details } of userTable) {
      seed('users/user-table.ts', details.userId, () => this.add(details, password));
    }
  }

  all(): User[] {
    return [...this.byId.values()];
  }

  get(userId: string): User | undefined {
    return this.byId.get(userId);
  }

  findByPhone(phone: string): User | undefined {
    return this.all().find((user) => user.phone === toPhone(phone));
  }

  findByEmail(email: string): User | undefined {
    return this.all().find((user) => user.email.toLowerCase() === email.toLowerCase());
  }

  findByLogin(email: string, password: string): User {
    const user = this.findByEmail(email);
    if (user && this.hasPassword(user, password)) return user;
    throw new PlatformError(401, 'The e-mail address or the password is wrong.');
  }

  /** Returns undefined if the token is invalid or has expired. */
  findByAccessToken(token: string): User | undefined {
    const session = this.session('at', token);
    return session && this.byId.get(session.userId);
  }

  session(kind: 'at' | 'rt', token: string): Session | undefined {
    const session = readToken(kind, token, this.platform.clock.now());
    const isOver = !session || this.endedSessions.has(session.id);
    return isOver || !this.byId.has(session.userId) ? undefined : session;
  }

  /** Returns the request's session. Throws 401 without a valid token of this kind. */
  requireSession({ headers }: FastifyRequest, kind: 'at' | 'rt' = 'at'): Session {
    const session = this.session(kind, headers.authorization?.replace('Bearer ', '') ?? '');
    if (!session) throw new PlatformError(401, 'Please sign in again.');
    return session;
  }

  signIn(user: User): Session {
    return startSession(user.userId, this.platform.clock.now());
  }

  /** Creates new tokens. The old ones stay valid for requests in progress. */
  refreshTokens(session: Session): AuthToken {
    return tokensOf({ ...session, issuedAt: this.platform.clock.now() });
  }

  signOut(session: Session): void {
    this.endedSessions.add(session.id);
  }

  /** Creates the code that the sign-in page of Apple or Google, or a link in an email, returns. */
  createLoginCode(user: User): string {
    const code = randomUUID();
    this.loginCodes.set(code, user);
    return code;
  }

  /** Returns the user of a code, which works only once. */
  redeemLoginCode(code: string): User {
    const user = this.loginCodes.get(code);
    if (!user) throw new PlatformError(400, 'This link has run out. Please try again.');
    this.loginCodes.delete(code);
    return user;
  }

  add(details: Details, password?: string | null): User {
    this.checkNotTaken(details);
    const user: User = {
      userId: `us-${randomUUID()}`,
      zipCode: null,
      birthday: null,
      anniversary: null,
      emailOptIn: false,
      smsOptIn: false,
      marketingSms: null,
      pushOptIn: false,
      termsAndConditions: true,
      favouriteLocationExtrefs: null,
      favouriteLocationIds: null,
      mfaOptIn: false,
      mfaDeliveryPreference: null,
      ...details,
    };
    if (password) this.setPassword(user, password);
    this.byId.set(user.userId, user);
    return user;
  }

  change(user: User, changes: Partial<User>): void {
    this.checkNotTaken(changes, user);
    // Guests get a gift on their birthday, so it can be set only once.
    const birthday = user.birthday ?? changes.birthday ?? null;
    Object.assign(user, changes, { birthday });
  }

  remove(user: User): void {
    this.byId.delete(user.userId);
  }

  hasPassword(user: User, password: string): boolean {
    return isPassword(password, this.passwords.get(user.userId));
  }

  changePassword(user: User, current: string, next: string): void {
    if (!this.hasPassword(user, current)) {
      throw invalidFieldsError({ current_password: 'The current password is wrong.' });
    }
    if (next === current) {
      throw invalidFieldsError({
        user: { password: 'The new password cannot be same as the old one.' },
      });
    }
    this.setPassword(user, next);
  }

  /** Throws if the password is too simple. */
  setPassword(user: User, password: string): void {
    const brokenRules = findBrokenRules(password);
    if (brokenRules.length) throw invalidFieldsError({ password: brokenRules });
    this.passwords.set(user.userId, hashPassword(password));
  }

  /** Throws if another account has this phone or email, because either one opens an account. */
  checkNotTaken({ phone, email }: Partial<User>, except?: User): void {
    const owners = [phone && this.findByPhone(phone), email && this.findByEmail(email)];
    if (owners.some((owner) => owner && owner !== except)) {
      throw new PlatformError(409, 'An account with these details exists already.');
    }
  }
}
