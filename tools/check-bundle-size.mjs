// Fails if the scripts and styles that load before the app starts exceed their budget.
import { readFile } from 'node:fs/promises';
import path from 'node:path';
import zlib from 'node:zlib';

/** Size in kB, compressed. Give the reason in the commit if you raise it. */
const budget = 200;

const folder = process.argv[2] ?? 'dist/local';
const read = (file) => readFile(path.join(folder, file));

const page = `${await read('index.html')}`;
const waiting = [...page.matchAll(/(?:src|href)="([\w-]+\.(?:js|css))"/g)].map(([, file]) => file);

// Follow the static imports of each script. Dynamic imports load later and don't count.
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
