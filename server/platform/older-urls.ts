import type { IncomingMessage } from 'node:http';

const ordering = 'baskets|billingschemes|grouporders|migration|orders|products|apple-pay';
const saved =
  'billingaccounts|favelocations|faves|qualifyingrewards|recentorders|savedproducts|userdeliveryaddresses';

const today: [older: RegExp, newer: string][] = [
  [RegExp(`^/api/(${ordering})\\b`), '/api/olo/$1'],
  [/^\/api\/(restaurants\/\d+\/(calendars|disclaimers|menu))\b/, '/api/olo/$1'],
  [/^\/api\/restaurants\/(\d+)/, '/api/stores/by-id-ref-or-slug/$1'],
  [/^\/api\/restaurants\b/, '/api/stores'],
  [RegExp(`^/api/(users/[^/]+/(${saved}))\\b`), '/api/olo/$1'],
];

/**
 * Rewrites the URL of a request from an app build before version 5 of the platform's API. Moves the
 * access token from the URL to the header.
 */
export function rewriteOlderUrl({ url = '', headers }: IncomingMessage): string {
  const [, token] = /(?:\/users\/|authtoken=)(at~[^/?&]+)/i.exec(url) ?? [];
  if (token) headers.authorization ??= `Bearer ${decodeURIComponent(token)}`;
  const [older, newer] = today.find(([older]) => older.test(url)) ?? [];
  return older ? url.replace(older, newer!) : url;
}
