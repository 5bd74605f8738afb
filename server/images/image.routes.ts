import { readFile } from 'node:fs/promises';
import { Type } from '@fastify/type-provider-typebox';
import type { Server } from '../platform/server.ts';

const folder = new URL('../../src/assets/images/menu/', import.meta.url);
const FileName = Type.Object({ file: Type.String() });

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
    const picture = await readPicture(params.file);
    return picture
      ? reply.type('image/webp').send(picture)
      : reply.type('image/svg+xml').send(placeholder);
  });
}

/** The name comes from outside, so nothing but a plain file name is looked for. */
async function readPicture(file: string): Promise<Buffer | undefined> {
  if (!/^[\w-]+\.webp$/.test(file)) return undefined;
  return readFile(new URL(file, folder)).catch(() => undefined);
}
