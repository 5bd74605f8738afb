import { Type } from 'typebox';
import { originOf } from '../platform/origin.ts';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { resolveEntry, entriesOf } from './content.ts';

const ByType = Type.Object({ type: Type.String() });
const ByField = Type.Object({ type: Type.String(), field: Type.String(), value: Type.String() });

export function contentRoutes(server: Server, platform: Platform): void {
  server.get('/content/type/:type/list', { schema: { params: ByType } }, async (request) => ({
    content: entriesOf(request.params.type).map((entry) =>
      resolveEntry(platform.clock.now(), originOf(request), entry),
    ),
  }));

  server.get(
    '/content/type/:type/:field/:value',
    { schema: { params: ByField } },
    async (request) => {
      const { type, field, value } = request.params;
      const matching = entriesOf(type).filter((entry) => String(entry[field]) === value);
      return {
        content: matching.map((entry) =>
          resolveEntry(platform.clock.now(), originOf(request), entry),
        ),
      };
    },
  );
}
