import { readFile } from 'node:fs/promises';
import { Type } from 'typebox';
import { cardOf } from '../payment/cards.ts';
import { originOf } from '../platform/origin.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { PlaceQuery } from '../restaurants/place.routes.ts';
import { findPlaces, nearestAddress } from '../restaurants/places.ts';
import { userTable } from '../users/user-table.ts';
import { renderPage } from './pages.ts';

/**
 * The slash at the end matters: without it, a script's name would replace `scripts` in the address
 * instead of being added to it.
 */
const scripts = new URL('./scripts/', import.meta.url);

/** Fakes of the external services that the app's pages use. */
export function outsideRoutes(server: Server, platform: Platform): void {
  // The pattern allows neither dots nor slashes, so a name cannot lead out of the scripts folder.
  server.get(
    '/outside/:name.js',
    { schema: { params: Type.Object({ name: Type.String({ pattern: '^[\\w-]+$' }) }) } },
    async ({ params }, reply) => {
      reply.type('text/javascript');
      // Analytics scripts have no fake, so they get an empty script.
      return readFile(new URL(`${params.name}.js`, scripts), 'utf8').catch(() => '');
    },
  );

  server.post(
    '/outside/vault',
    { schema: { body: Type.Object({ cardNumber: Type.String(), cvv: Type.String() }) } },
    async ({ body }) => {
      const card = cardOf(body.cardNumber);
      const hasCvv = /^\d{3,4}$/.test(body.cvv);
      // The card is stored only if both fields are valid. With a good number and the CVV "12", the
      // answer marks `cvv` as invalid and has no `transactionId`.
      return {
        fields: { cardNumber: { valid: card !== undefined }, cvv: { valid: hasCvv } },
        ...(card &&
          hasCvv && {
            transactionId: platform.payments.storeInVault(card),
            cardInfo: { brand: card.cardtype },
          }),
      };
    },
  );

  // Segment analytics. The request log shows the events.
  server.post('/outside/segment/batch', async () => ({ success: true }));

  // Sign-in page of Apple and Google. Choosing a person returns to the app with a code.
  server.get(
    '/outside/signin',
    {
      schema: {
        querystring: Type.Object({
          redirect_uri: Type.String(),
          state: Type.Optional(Type.String()),
        }),
      },
    },
    async ({ query }, reply) => {
      // Parses the address anew for each link, so one person's code does not end up in another's
      // link. Existing query parameters stay, and `state` goes back unchanged for the app to
      // compare. An unusable address ends the request with status 400.
      const linkBack = (text: string, answer: Record<string, string>) => {
        const back = parseRedirectUrl(query.redirect_uri);
        for (const [key, value] of Object.entries(answer)) back.searchParams.set(key, value);
        if (query.state) back.searchParams.set('state', query.state);
        return { text, href: back.href };
      };
      const people = userTable.flatMap(({ userId }) => platform.users.get(userId) ?? []);
      // Codes are created when the page is rendered, one for each person, not when a link is
      // clicked.
      const links = people.map((user) =>
        linkBack(`${user.firstName} ${user.lastName}`, {
          code: platform.users.createLoginCode(user),
        }),
      );
      // This link carries no code, which the sign-in scripts take as a closed dialog.
      links.push(linkBack('Cancel', { error: 'user_cancelled_authorize' }));
      return reply.type('text/html').send(renderPage('Who are you?', links));
    },
  );

  for (const path of ['/outside/elsewhere', '/outside/elsewhere/*']) {
    server.get(path, async (_request, reply) =>
      reply.type('text/html').send(renderPage('You have left the app.', [])),
    );
  }

  // A link into the phone app. Without the app, it redirects to the page in `$fallback_url`.
  server.get(
    '/outside/link/*',
    { schema: { querystring: Type.Object({ $fallback_url: Type.Optional(Type.String()) }) } },
    async ({ query }, reply) =>
      query.$fallback_url
        ? reply.redirect(parseRedirectUrl(query.$fallback_url).href)
        : reply.type('text/html').send(renderPage('Get the app to open this link.', [])),
  );

  server.get(
    '/managed-challenge-redirect',
    { schema: { querystring: Type.Object({ url: Type.String() }) } },
    async (request, reply) => {
      // `url` holds the return address in Base64. Text that does not decode to an absolute URL is
      // rejected by `parseRedirectUrl`.
      const back = parseRedirectUrl(Buffer.from(request.query.url, 'base64').toString());
      // The browser keeps what follows the `#` to itself, so the `/hello` route does not receive
      // these values.
      const phone = `${originOf(request)}/hello#cf=1&user-agent=x&extra-headers={}`;
      const links = [
        { text: 'I am a person', href: back.href },
        { text: 'I am a person with the phone app', href: phone },
      ];
      return reply.type('text/html').send(renderPage('Are you a robot?', links));
    },
  );
  server.get('/hello', async (_request, reply) =>
    reply.type('text/html').send(renderPage('Hello.', [])),
  );

  for (const path of ['geocode/forward', 'search/autocomplete']) {
    server.get(
      `/outside/radar/v1/${path}`,
      { schema: { querystring: PlaceQuery } },
      async ({ query }) => ({ addresses: findPlaces(query.query, query.layers) }),
    );
  }
  server.get(
    '/outside/radar/v1/geocode/reverse',
    { schema: { querystring: Type.Object({ coordinates: Type.String() }) } },
    async ({ query }) => {
      // Expects "latitude,longitude": "41.9,-87.6" gives 41.9 and -87.6. If the second part is
      // missing, the longitude is 0.
      const [latitude = 0, longitude = 0] = query.coordinates.split(',').map(Number);
      return { addresses: [nearestAddress(latitude, longitude)] };
    },
  );
}

/** Parses a URL to redirect to. Rejects those that would run a script. */
function parseRedirectUrl(text: string): URL {
  // Without a base, only absolute URLs can be parsed, so "/menu" is rejected. Parsing also
  // lowercases the protocol, which the comparison below relies on.
  const address = URL.canParse(text) ? new URL(text) : undefined;
  if (!address || ['javascript:', 'data:', 'vbscript:'].includes(address.protocol)) {
    throw new PlatformError(400, 'This is no address to come back to.');
  }
  return address;
}
