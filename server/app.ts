import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import cors from '@fastify/cors';
import { TypeBoxValidatorCompiler, type TypeBoxTypeProvider } from '@fastify/type-provider-typebox';
import Fastify from 'fastify';
import { basketRoutes } from './baskets/basket.routes.ts';
import { lineRoutes } from './baskets/line.routes.ts';
import { contentRoutes } from './content/content.routes.ts';
import { devRoutes } from './dev/dev.routes.ts';
import { requestEntry } from './dev/request-log.ts';
import { groupOrderRoutes } from './group-orders/group-order.routes.ts';
import { imageRoutes } from './images/image.routes.ts';
import { logRoutes } from './logging/log.routes.ts';
import { mapRoutes } from './map/map.routes.ts';
import { menuRoutes } from './menu/menu.routes.ts';
import { offerRoutes } from './offers/offer.routes.ts';
import { orderRoutes } from './orders/order.routes.ts';
import { outsideRoutes } from './outside/outside.routes.ts';
import { paymentRoutes } from './payment/payment.routes.ts';
import { rewriteOlderUrl } from './platform/older-urls.ts';
import { sendError, PlatformError } from './platform/platform-error.ts';
import { Platform } from './platform/platform.ts';
import { stubRoutes } from './platform/stub.routes.ts';
import type { Server } from './platform/server.ts';
import { placeRoutes } from './restaurants/place.routes.ts';
import { regionRoutes } from './restaurants/region.routes.ts';
import { restaurantRoutes } from './restaurants/restaurant.routes.ts';
import { savedRoutes } from './saved/saved.routes.ts';
import { olderUserRoutes } from './users/older-users.routes.ts';
import { profileRoutes } from './users/profile.routes.ts';
import { signInRoutes } from './users/sign-in.routes.ts';
import { waitlistRoutes } from './waitlist/waitlist.routes.ts';

const compress = promisify(gzip);

/** Routes under `{origin}/api`. Those of the ordering service itself start with "/olo". */
const apiRoutes = [
  restaurantRoutes,
  placeRoutes,
  regionRoutes,
  menuRoutes,
  basketRoutes,
  lineRoutes,
  signInRoutes,
  olderUserRoutes,
  profileRoutes,
  paymentRoutes,
  orderRoutes,
  savedRoutes,
  groupOrderRoutes,
  offerRoutes,
  contentRoutes,
  waitlistRoutes,
  logRoutes,
  stubRoutes,
];

/** Routes at the server's root. The app also writes its logs to `/webhook/log` there. */
const rootRoutes = [imageRoutes, mapRoutes, outsideRoutes, devRoutes, logRoutes];

/** Builds the HTTP server for the whole platform. Tests call it with `inject` and need no port. */
export function buildServer(platform = new Platform()): Server {
  const server = Fastify({
    exposeHeadRoutes: false,
    // Otherwise, closing would wait for requests in flight and unused connections.
    forceCloseConnections: true,
    rewriteUrl: rewriteOlderUrl,
    routerOptions: { ignoreTrailingSlash: true, maxParamLength: 1000 },
  }).withTypeProvider<TypeBoxTypeProvider>();

  server.setValidatorCompiler(TypeBoxValidatorCompiler);
  server.setErrorHandler(sendError);
  server.setNotFoundHandler(async (request) => {
    throw new PlatformError(404, `There is nothing at ${request.url}.`);
  });
  readBodies(server);

  server.register(cors, {
    origin: true,
    credentials: true,
    methods: ['GET', 'HEAD', 'POST', 'PUT', 'PATCH', 'DELETE'],
    exposedHeaders: ['cf-mitigated', 'date', 'age'],
    strictPreflight: false,
  });

  server.addHook('onRequest', async (_request, reply) => {
    reply.header('date', new Date(platform.clock.now()).toUTCString());
  });
  server.addHook('onRequest', (request, reply) => platform.faults.injectFault(request, reply));
  server.addHook('onResponse', async (request, reply) => {
    if (request.method === 'OPTIONS' || /^\/(dev|images)\//.test(request.url)) return;
    platform.journal.addRequest(requestEntry(request, reply.statusCode));
  });

  server.addHook('onSend', async (request, reply, payload) => {
    const accepted = request.headers['accept-encoding'] ?? '';
    if (typeof payload !== 'string' || payload.length < 1000 || !/\bgzip\b/.test(accepted)) {
      return payload;
    }
    reply.header('content-encoding', 'gzip').removeHeader('content-length');
    return compress(payload);
  });

  const ownerOf = (token: string) => {
    const owner = platform.users.findByAccessToken(token);
    if (!owner) throw new PlatformError(401, 'Please sign in again.');
    return owner;
  };
  server.decorateRequest('user', undefined);
  server.addHook('onRequest', async (request) => {
    const [, token] = /^Bearer (.+)$/.exec(request.headers.authorization ?? '') ?? [];
    if (token && !request.routeOptions.config.readsOwnToken) request.user = ownerOf(token);
  });
  // App builds before version 5 of the platform's API send the access token in the body.
  server.addHook('preValidation', async (request) => {
    const { authtoken } = Object(request.body) as { authtoken?: unknown };
    if (authtoken && !request.user) request.user = ownerOf(`${authtoken}`);
  });

  server.register(
    async (api) => {
      for (const addRoutes of apiRoutes) addRoutes(api, platform);
    },
    { prefix: '/api' },
  );
  for (const addRoutes of rootRoutes) {
    // Each one has its own scope, so the hook that closes `/dev` to other machines affects only
    // `/dev`.
    server.register(async (root) => addRoutes(root, platform));
  }
  // The app sends a HEAD request for the page's URL after each navigation.
  server.register(async (root) => root.head('*', async () => ''));
  return server;
}

/**
 * Accepts an empty body, because callers send `content-type: application/json` even without one.
 */
function readBodies(server: Server): void {
  const parse = server.getDefaultJsonParser('error', 'error');
  server.addContentTypeParser('application/json', { parseAs: 'string' }, (request, text, done) => {
    if (text === '') return done(null, undefined);
    return parse(request, `${text}`, (failure, body) =>
      done(
        failure ?? (isDeep(body) ? new PlatformError(400, 'This is nested too deeply.') : null),
        body,
      ),
    );
  });
}

/** Limits the nesting of a body, because recursive code would overflow the stack. */
function isDeep(body: unknown): boolean {
  let level = [body];
  for (let depth = 0; depth < 100; depth++) {
    level = level.flatMap((value) => (value instanceof Object ? Object.values(value) : []));
    if (level.length === 0) return false;
  }
  return true;
}
