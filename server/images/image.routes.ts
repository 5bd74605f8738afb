import { readFile } from 'node:fs/promises';
import { extname } from 'node:path';
import { Type } from 'typebox';
import type { Server } from '../platform/server.ts';

const folders = [
  '../../src/assets/images/menu/',
  '../../src/assets/images/default/',
  '../content/pictures/',
];
const types: Record<string, string> = {
  webp: 'image/webp',
  jpg: 'image/jpeg',
  svg: 'image/svg+xml',
  webm: 'video/webm',
};
const FileName = Type.Object({ file: Type.String() });

/** Shown when a picture is missing. */
const placeholder = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 240">
  <rect width="320" height="240" fill="#f1f0eb"/>
  <circle cx="160" cy="120" r="58" fill="#fdfdfb" stroke="#d9d7cf" stroke-width="4"/>
  <circle cx="160" cy="120" r="38" fill="none" stroke="#d9d7cf" stroke-width="2"/>
</svg>`;

/** Serves menu pictures from the app's assets, and the pictures of the content. */
export function imageRoutes(server: Server): void {
  server.get('/images/:file', { schema: { params: FileName } }, async ({ params }, reply) => {
    reply.header('cache-control', 'public, max-age=300');
    const picture = await readPicture(params.file);
    return reply
      .type(picture ? (types[extname(params.file).slice(1)] ?? '') : 'image/svg+xml')
      .send(picture ?? placeholder);
  });
}

/** Accepts only plain file names, so that no other files can be read. */
async function readPicture(file: string): Promise<Buffer | undefined> {
  if (!/^[\w-]+\.(webp|jpg|svg|webm)$/.test(file)) return undefined;
  const tries = folders.map((folder) => readFile(new URL(folder + file, import.meta.url)));
  return Promise.any(tries).catch(() => undefined);
}
