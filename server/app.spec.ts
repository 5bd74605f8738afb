import { once } from 'node:events';
import { describe, expect, it } from 'vitest';
import { buildServer } from './app.ts';
import { Platform } from './platform/platform.ts';

describe('every request', () => {
  it.each([
    { method: 'GET', url: '/api/nothing', status: 404 },
    { method: 'GET', url: '/api/nothing', headers: { authorization: 'Bearer x' }, status: 401 },
    {
      method: 'POST',
      url: '/api/olo/baskets/create',
      headers: { 'content-type': 'application/json' },
      payload: '{broken',
      status: 400,
    },
    {
      method: 'POST',
      url: '/webhook/log',
      headers: { 'content-type': 'application/json' },
      payload: '['.repeat(1000) + ']'.repeat(1000),
      status: 400,
    },
  ] as const)('returns errors that any origin can read: $method $url', async (call) => {
    const { status, ...request } = call;
    const headers = { ...('headers' in call ? call.headers : {}), origin: 'http://localhost:4200' };

    const answer = await buildServer().inject({ ...request, headers });

    expect(answer.statusCode).toBe(status);
    expect(answer.json().message).toBeTruthy();
    expect(answer.json().error.message).toBe(answer.json().message);
    expect(answer.headers['access-control-allow-origin']).toBe('http://localhost:4200');
    expect(answer.headers['access-control-allow-credentials']).toBe('true');
  });

  it('allows any header in a preflight', async () => {
    const answer = await buildServer().inject({
      method: 'OPTIONS',
      url: '/api/anything',
      headers: {
        origin: 'http://localhost:4200',
        'access-control-request-method': 'PUT',
        'access-control-request-headers': 'clientid, x-cvapi-trace-id',
      },
    });

    expect(answer.statusCode).toBe(204);
    expect(answer.headers['access-control-allow-headers']).toBe('clientid, x-cvapi-trace-id');
    expect(answer.headers['access-control-allow-methods']).toContain('PUT');
  });

  it.each([
    { url: '/images/0000.webp', status: 200 },
    { url: '/outside/map/style.json', status: 200 },
    { url: '/menu/x', method: 'HEAD', status: 200 },
    { url: '/webhook/log', method: 'POST', payload: {}, status: 200 },
    { url: '/dev/codes', status: 404 },
  ] as const)('from another machine returns $status: $url', async ({ status, ...request }) => {
    const answer = await buildServer().inject({ ...request, remoteAddress: '192.168.0.7' });
    expect(answer.statusCode).toBe(status);
  });

  it('accepts HEAD for any page', async () => {
    expect((await buildServer().inject({ method: 'HEAD', url: '/menu/x' })).statusCode).toBe(200);
  });

  it.each(['/images/0000.webp', '/images/..%2f..%2f..%2f..%2fpackage.json'])(
    'for a missing picture returns a placeholder: %s',
    async (url) => {
      const answer = await buildServer().inject(url);
      expect(answer.headers['content-type']).toContain('image/svg+xml');
    },
  );

  it('to an app link redirects to its page, but never to a script', async () => {
    const follow = (address: string) =>
      buildServer().inject(`/outside/link/grouporder?order_id=7&$fallback_url=${address}`);
    const page = 'http://localhost:4200/order/group-order/7';
    expect((await follow(page)).headers.location).toBe(page);
    expect((await follow('javascript:alert(1)')).statusCode).toBe(400);
  });

  it('for the map needs no external source', async () => {
    const server = buildServer();
    const style = (await server.inject('/outside/map/style.json')).json();
    const town = await server.inject(new URL(style.sources.town.data).pathname);
    expect(town.json().features.length).toBeGreaterThan(100);
    expect(style).not.toHaveProperty('glyphs');
  });

  it('is aborted when the server closes', async () => {
    const platform = new Platform();
    platform.faults.add({ path: '/menu', delayMs: 2000 });
    const server = buildServer(platform);
    const response = fetch(`${await server.listen({ port: 0 })}/menu`);
    await once(server.server, 'request');

    await Promise.all([server.close(), expect(response).rejects.toThrow()]);
  });
});
