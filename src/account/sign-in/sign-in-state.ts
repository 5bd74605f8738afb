import type { User } from '../../core/user/user';

/** The data that determines the state of a sign-in. */
export interface SignInData {
  user?: Pick<User, 'phone'>;
  /** The phone number, and the ID of the platform's latest response about it. */
  phone?: string;
  requestId?: string;
  /** Whether the phone number has an account. Before it's entered, what the guest chose. */
  mode?: 'login' | 'signup';
  /** The details of a new guest. They are set once the platform has texted a code. */
  details?: object;
  /** Whether this build signs in with passwords, which requires no phone number. */
  hasPasswords?: boolean;
}

/**
 * The steps of a sign-in and the states between them:
 *
 * nothing ─ phone ─┬─ known ─────────── code-sent ─ code ─ signed-in
 *                  └─ unknown ─ new ─ details ─┘             │
 * nothing ─ Apple or Google ─┬─ with a phone ────────────────┤
 *                            └─ without ─ incomplete ─ phone ┘
 * nothing ─ password ────────────────────────────────────────┘
 */
export type SignInState = 'nothing' | 'new' | 'code-sent' | 'incomplete' | 'signed-in';

export function signInState(data: SignInData): SignInState {
  const { user, phone, requestId, mode, details, hasPasswords } = data;
  if (user) return user.phone || hasPasswords ? 'signed-in' : 'incomplete';
  if (!phone || !requestId) return 'nothing';
  return mode === 'login' || details ? 'code-sent' : 'new';
}

/** The form that a state shows. It's also the last part of the page's URL. */
export type SignInForm = 'get-started' | 'login' | 'signup';

/** Returns undefined if the guest is signed in. */
export function signInForm(data: SignInData): SignInForm | undefined {
  switch (signInState(data)) {
    case 'nothing':
      if (!data.hasPasswords) return 'get-started';
      return data.mode ?? 'login';
    case 'code-sent':
      return data.mode === 'login' ? 'login' : 'signup';
    case 'new':
    case 'incomplete':
      return 'signup';
    case 'signed-in':
      return undefined;
  }
}
