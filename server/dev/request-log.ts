import type { FastifyRequest } from 'fastify';

/** The app's own headers, which the request log includes. */
const loggedHeaders = [
  'clientid',
  'cuvel-platform',
  'perimeterx',
  'x-app-version',
  'x-cvapi-session-id',
  'x-cvapi-trace-id',
  'x-device-id',
];
const secrets = [
  'cardnumber',
  'cvv',
  'number',
  'password',
  'currentpassword',
  'newpassword',
  'pin',
];

/** Returns the log entry of a request, without card numbers and passwords. */
export function requestEntry({ method, url, headers, body }: FastifyRequest, status: number) {
  const logged = Object.entries(headers).filter(([name]) => loggedHeaders.includes(name));
  return { method, url, status, headers: Object.fromEntries(logged), body: withoutSecrets(body) };
}

function withoutSecrets(body: unknown): unknown {
  if (body === undefined) return undefined;
  const text = JSON.stringify(body, (key, value: unknown) => {
    if (secrets.includes(key.toLowerCase())) return '***';
    // Gift card fields arrive as `{ name, value }` pairs.
    const { name } = Object(value) as { name?: unknown };
    return secrets.includes(`${name}`) ? { name, value: '***' } : value;
  });
  return JSON.parse(text);
}
