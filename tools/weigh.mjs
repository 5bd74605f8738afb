// Fails when what a first visit loads before the app can start has grown too heavy.
import { readFile } from 'node:fs/promises';
import path from 'node:path';
import zlib from 'node:zlib';

/** Compressed scripts and styles, in kB. Raise it only with a reason in the commit. */
const budget = 200;

const folder = process.argv[2] ?? 'dist/local';
const read = (file) => readFile(path.join(folder, file));

const page = `${await read('index.html')}`;
const waiting = [...page.matchAll(/(?:src|href)="([\w-]+\.(?:js|css))"/g)].map(([, file]) => file);

// A script pulls in others; what it imports later, in parentheses, does not count.
const found = new Set();
let weight = 0;
for (let file = waiting.pop(); file; file = waiting.pop()) {
  if (found.has(file)) continue;
  found.add(file);
  const text = await read(file);
  weight += zlib.brotliCompressSync(text).length / 1000;
  const imports = `${text}`.matchAll(/(?:from|import)\s*"\.\/([\w-]+\.js)"/g);
  waiting.push(...[...imports].map(([, name]) => name));
}
console.log(`${weight.toFixed(1)} kB of ${budget} kB`);
if (weight > budget) process.exit(1);
