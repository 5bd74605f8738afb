/** Turns the body of an answer into a record: the values of `ui-transformer`. */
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

/** Reshapes the body of an answer first: the values of `ui-response-transformer`. */
export type ResponseTransformerName = 'addToBasket' | 'transferBasket' | 'manualFire';

/** The request headers by which a client says what becomes of the answer. */
export type CacheHeaders = {
  /** Seconds for which the answer serves the same request again; without it never. */
  'ui-cache-ttl'?: string;
  /** The name by which later requests can declare the answer stale. */
  'ui-cache-key'?: string;
  /** "1" sends the request in any case and declares stale what is kept under the same key. */
  'ui-update-cache'?: string;
  /** Declares stale all that is kept ("1"), or what is kept under these keys ("a,b"). */
  'ui-cache-clear'?: string;
  'ui-transformer'?: TransformerName;
  'ui-response-transformer'?: ResponseTransformerName;
};

/** Keeps an answer under a name for later requests; a renewed one is asked for in any case. */
export function cacheAs(
  key: string,
  seconds: number,
  { renewed }: { renewed?: boolean } = {},
): CacheHeaders {
  return {
    'ui-cache-ttl': `${seconds}`,
    'ui-cache-key': key,
    ...(renewed && { 'ui-update-cache': '1' }),
  };
}
