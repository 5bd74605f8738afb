import { clock } from '../../core/time/clock';
import { AuthToken } from '../../core/user/auth-token';

/** Whether a token has to be renewed before it is used: it ends within a minute. */
export function expiresSoon({ expiresAt }: Pick<AuthToken, 'expiresAt'>): boolean {
  return Math.floor(clock.now() / 1000) + 60 >= expiresAt / 1000;
}
