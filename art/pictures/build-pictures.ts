// Draws the pictures of the menu and writes them as WebP.
import { mkdir, writeFile } from 'node:fs/promises';
import sharp from 'sharp';
import { drinks } from './dishes/drinks.ts';
import { eggs } from './dishes/eggs.ts';
import { griddle } from './dishes/griddle.ts';
import { lunch } from './dishes/lunch.ts';
import { picture } from './kit/svg.ts';

const folder = new URL('../../src/assets/images/menu/', import.meta.url);
const dishes = { ...griddle, ...eggs, ...lunch, ...drinks };
const only = process.argv.slice(2);

await mkdir(folder, { recursive: true });
let total = 0;
await Promise.all(
  Object.entries(dishes)
    .filter(([number]) => !only.length || only.includes(number))
    .map(async ([number, draw]) => {
      const svg = picture(480, 360, ...draw());
      // Drawn at twice the size, which keeps fine lines even.
      const webp = await sharp(Buffer.from(svg), { density: 144 })
        .resize(480, 360)
        .webp({ quality: 62, effort: 6, smartSubsample: true })
        .toBuffer();
      total += webp.length;
      await writeFile(new URL(`${number}.webp`, folder), webp);
    }),
);
console.log(`menu pictures: ${(total / 1000).toFixed(0)} kB`);
