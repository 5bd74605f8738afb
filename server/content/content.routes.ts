import { Type } from 'typebox';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { Content } from './content.ts';

export function contentRoutes(server: Server, platform: Platform): void {
  const content = new Content();

  server.get(
    '/content/type/:type/:field/:value?',
    {
      schema: {
        params: Type.Object({
          type: Type.String(),
          field: Type.String(),
          value: Type.Optional(Type.String()),
        }),
      },
    },
    async ({ params, protocol, host }) => {
      const where = params.field === 'list' ? {} : params;
      return {
        content: content.list(params.type, where, platform.clock.now(), `${protocol}://${host}`),
      };
    },
  );
}
