import { User } from '../../core/user/user';
import { ApiClient } from '../api-client';
import { cacheAs } from '../cache/cache-headers';
import { orderingAt } from '../restaurant-request';

/** What all calls of the ordering API have in common. */
export abstract class OrderingClient extends ApiClient {
  protected readonly ordering = orderingAt(this.environment);

  /** Version 5 knows the user by the bearer token; before, the ordering token travels in the query. */
  protected tokenBeforeV5(user?: User | string | null): string | undefined {
    return this.environment.supportsAPIv5 || !user ? undefined : (tokenOf(user) ?? undefined);
  }
}

/** The ordering platform's token of a user, or the token itself. */
export function tokenOf(user: User | string): string | null {
  return typeof user === 'string' ? user : user.authtoken;
}

/** The answer is the basket as it was read. */
export const basketReadOptions = {
  observe: 'response',
  headers: { ...cacheAs('basket', 600), 'ui-transformer': 'basket' },
} as const;

/** The answer is a new state of the basket; what is kept of it is stale. */
export const basketUpdateOptions = {
  observe: 'response',
  headers: { ...cacheAs('basket', 600, { renewed: true }), 'ui-transformer': 'basket' },
} as const;
