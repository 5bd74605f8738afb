import type { Platform } from '../platform/platform.ts';
import type { User } from './user.ts';

export class Users {
  constructor(protected readonly platform: Platform) {}

  /** Undefined when the token is unknown or has run out. */
  withAccessToken(_token: string): User | undefined {
    return undefined;
  }
}
