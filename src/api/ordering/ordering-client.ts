import { User } from '../../core/user/user';
import { ApiClient } from '../api-client';
import { cacheAs } from '../cache/cache-headers';
import { orderingUrls } from '../restaurant-request';

/** Base class of the clients for the ordering API. */
export abstract class OrderingClient extends ApiClient {
  protected readonly ordering = orderingUrls(this.environment);

  /**
   * Returns the user's token for the query of a request. Since version 5, a header identifies the
   * user instead.
   */
  protected tokenBeforeV5(user?: User | string | null): string | undefined {
    return this.environment.supportsAPIv5 || !user ? undefined : (tokenOf(user) ?? undefined);
  }
}

/** Returns the ordering platform's token of a user, or the token itself. */
export function tokenOf(user: User | string): string | null {
  return typeof user === 'string' ? user : user.authtoken;
}

/** For requests that read a basket and may use the cache. */
export const basketReadOptions = {
  observe: 'response',
  headers: { ...cacheAs('basket', 600), 'ui-transformer': 'basket' },
} as const;

/** For requests that change a basket or need its latest state: skip the cache and update it. */
export const basketUpdateOptions = {
  observe: 'response',
  headers: { ...cacheAs('basket', 600, { refresh: true }), 'ui-transformer': 'basket' },
} as const;
