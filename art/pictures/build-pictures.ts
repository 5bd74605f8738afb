// Draws the pictures of dishes, tables and places. With names behind the command, only those:
// `npm run art -- 1101 blank_product`.
import { mkdir, writeFile } from 'node:fs/promises';
import sharp, { type Sharp } from 'sharp';
import { drinks } from './dishes/drinks.ts';
import { eggs } from './dishes/eggs.ts';
import { griddle } from './dishes/griddle.ts';
import { lunch } from './dishes/lunch.ts';
import { picture } from './kit/svg.ts';
import { cream, plate, served, table } from './kit/tableware.ts';
import { textures } from './textures.ts';

const images = new URL('../../src/assets/images/', import.meta.url);

/** Draws at twice the size, which keeps fine lines even, and brings it down to the given width. */
async function drawn(parts: string[], width = 480): Promise<Sharp> {
  const svg = Buffer.from(picture(480, 360, ...parts));
  const large = await sharp(svg, { density: (72 * width * 2) / 480 })
    .png({ compressionLevel: 1 })
    .toBuffer();
  return sharp(large).resize(width);
}

const exports: Record<string, () => Promise<Buffer>> = {
  'default/blank_product.jpg': async () =>
    (await drawn([table(), plate([240, 180], 170, cream)], 800))
      .jpeg({ quality: 70, mozjpeg: true })
      .toBuffer(),
  ...textures,
};
for (const [number, draw] of Object.entries({ ...griddle, ...eggs, ...lunch, ...drinks })) {
  exports[`menu/${number}.webp`] = async () =>
    (await drawn(served(draw()))).webp({ quality: 62, effort: 6, smartSubsample: true }).toBuffer();
}

const wanted = process.argv.slice(2);
const files = Object.entries(exports).filter(
  ([file]) => !wanted.length || wanted.some((name) => file.includes(name)),
);
for (const folder of ['default', 'menu']) await mkdir(new URL(folder, images), { recursive: true });
await Promise.all(
  files.map(async ([file, draw]) => {
    const data = await draw();
    await writeFile(new URL(file, images), data);
    console.log(`${file} ${(data.length / 1000).toFixed(1)} kB`);
  }),
);
