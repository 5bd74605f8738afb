import { readFile } from 'node:fs/promises';
import { Type } from '@fastify/type-provider-typebox';
import type { Server } from '../platform/server.ts';

const folder = new URL('../../src/assets/images/menu/', import.meta.url);
const FileName = Type.Object({ file: Type.String({ pattern: '^[\\w-]+\\.(webp|png|jpg)$' }) });

const types: Record<string, string> = { webp: 'image/webp', png: 'image/png', jpg: 'image/jpeg' };

/** Stands in for a picture that nobody has taken yet. */
const placeholder = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 240">
  <rect width="320" height="240" fill="#f1f0eb"/>
  <circle cx="160" cy="120" r="58" fill="#fdfdfb" stroke="#d9d7cf" stroke-width="4"/>
  <circle cx="160" cy="120" r="38" fill="none" stroke="#d9d7cf" stroke-width="2"/>
</svg>`;

/** Pictures of the menu and of the content, out of the app's own assets. */
export function imageRoutes(server: Server): void {
  server.get('/images/:file', { schema: { params: FileName } }, async ({ params }, reply) => {
    reply.header('cache-control', 'public, max-age=300');
    try {
      const picture = await readFile(new URL(params.file, folder));
      return reply.type(types[params.file.split('.')[1] ?? ''] ?? '').send(picture);
    } catch {
      return reply.type('image/svg+xml').send(placeholder);
    }
  });
}
