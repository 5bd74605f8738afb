import type { User } from '../../core/user/user';

/** What is known of a guest on the way into an account. */
export interface SignInFacts {
  user?: Pick<User, 'phone'>;
  /** The number that the guest has given, and the id of what the platform last said of it. */
  phone?: string | null;
  requestId?: string | null;
  /** Whether the platform knows an account for the number; before there is one, what the guest wants. */
  mode?: 'login' | 'signup' | null;
  /** What a new guest has told of themselves: the platform has texted them a code since. */
  details?: object;
  /** Whether guests of this build sign in with a password, and need no phone for it. */
  hasPasswords?: boolean;
}

/**
 * How far a guest has come:
 *
 * nothing ─ phone ─┬─ known ─────────── code-sent ─ code ─ signed-in
 *                  └─ unknown ─ new ─ details ─┘             │
 * nothing ─ Apple or Google ─┬─ with a phone ────────────────┤
 *                            └─ without ─ incomplete ─ phone ┘
 * nothing ─ password ────────────────────────────────────────┘
 */
export type SignInState = 'nothing' | 'new' | 'code-sent' | 'incomplete' | 'signed-in';

export function signInState(facts: SignInFacts): SignInState {
  const { user, phone, requestId, mode, details, hasPasswords } = facts;
  if (user) return user.phone || hasPasswords ? 'signed-in' : 'incomplete';
  if (!phone || !requestId) return 'nothing';
  return mode === 'login' || details ? 'code-sent' : 'new';
}

/** The form that leads on from a state. It is the last part of its page's address, too. */
export type SignInForm = 'get-started' | 'login' | 'signup';

/** None for who is signed in. */
export function signInForm(facts: SignInFacts): SignInForm | undefined {
  switch (signInState(facts)) {
    case 'nothing':
      if (!facts.hasPasswords) return 'get-started';
      return facts.mode ?? 'login';
    case 'code-sent':
      return facts.mode === 'login' ? 'login' : 'signup';
    case 'new':
    case 'incomplete':
      return 'signup';
    case 'signed-in':
      return undefined;
  }
}
