/** Values of `ui-transformer`, which names the record to build from the response body. */
export type TransformerName =
  | 'menu'
  | 'restaurantByRef'
  | 'restaurants'
  | 'restaurant'
  | 'locationExtra'
  | 'basket'
  | 'recent'
  | 'order'
  | 'favorite'
  | 'cmsData';

/** Values of `ui-response-transformer`, which changes the structure of the response body first. */
export type ResponseTransformerName = 'addToBasket' | 'transferBasket' | 'manualFire';

/** Request headers that control how a response is cached and converted. */
export type CacheHeaders = {
  /**
   * How many seconds identical requests get this response. Without it, the response isn't cached.
   */
  'ui-cache-ttl'?: string;
  /** The name by which later requests can clear this response. */
  'ui-cache-key'?: string;
  /** "1" skips the cache and clears the responses with the same key. */
  'ui-update-cache'?: string;
  /** Clears the whole cache ("1"), or the responses with these keys ("a,b"). */
  'ui-cache-clear'?: string;
  'ui-transformer'?: TransformerName;
  'ui-response-transformer'?: ResponseTransformerName;
};

/**
 * Returns the headers that cache a response under a key. `refresh` skips the cached response and
 * replaces it.
 */
export function cacheAs(
  key: string,
  seconds: number,
  { refresh }: { refresh?: boolean } = {},
): CacheHeaders {
  return {
    'ui-cache-ttl': `${seconds}`,
    'ui-cache-key': key,
    ...(refresh && { 'ui-update-cache': '1' }),
  };
}
