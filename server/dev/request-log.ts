import type { FastifyRequest } from 'fastify';

/** What the app tells of itself with each call. */
const noted = [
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

/** A call as it arrived, without what nobody should read over a shoulder. */
export function requestEntry({ method, url, headers, body }: FastifyRequest, status: number) {
  const told = Object.entries(headers).filter(([name]) => noted.includes(name));
  return { method, url, status, headers: Object.fromEntries(told), body: withoutSecrets(body) };
}

function withoutSecrets(body: unknown): unknown {
  if (body === undefined) return undefined;
  const text = JSON.stringify(body, (key, value: unknown) => {
    if (secrets.includes(key.toLowerCase())) return '***';
    // Fields of a gift card stand as pairs of name and value.
    const { name } = Object(value) as { name?: unknown };
    return secrets.includes(`${name}`) ? { name, value: '***' } : value;
  });
  return JSON.parse(text);
}
