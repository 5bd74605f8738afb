// Fails when what a first visit loads before the app can start has grown too heavy.
import { readFile } from 'node:fs/promises';
import path from 'node:path';
import zlib from 'node:zlib';

/** Compressed scripts and styles, in kB. Raise it only with a reason in the commit. */
const budget = 200;

const folder = process.argv[2] ?? 'dist/local';
const page = await readFile(path.join(folder, 'index.html'), 'utf8');
const files = new Set(
  [...page.matchAll(/(?:src|href)="([\w-]+\.(?:js|css))"/g)].map(([, file]) => file),
);

let weight = 0;
for (const file of files) {
  weight += zlib.brotliCompressSync(await readFile(path.join(folder, file))).length / 1000;
}
console.log(`${weight.toFixed(1)} kB of ${budget} kB`);
if (weight > budget) process.exit(1);
