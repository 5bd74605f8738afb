import { Type } from 'typebox';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { asOf, entriesOf } from './content.ts';

export function contentRoutes(server: Server, platform: Platform): void {
  server.get(
    '/content/type/:type/list',
    { schema: { params: Type.Object({ type: Type.String() }) } },
    async ({ params, protocol, host }) => ({
      content: entriesOf(params.type).map((entry) =>
        asOf(platform.clock.now(), `${protocol}://${host}`, entry),
      ),
    }),
  );

  server.get(
    '/content/type/:type/:field/:value',
    {
      schema: {
        params: Type.Object({ type: Type.String(), field: Type.String(), value: Type.String() }),
      },
    },
    async ({ params, protocol, host }) => ({
      content: entriesOf(params.type)
        .filter((entry) => String(entry[params.field]) === params.value)
        .map((entry) => asOf(platform.clock.now(), `${protocol}://${host}`, entry)),
    }),
  );
}
