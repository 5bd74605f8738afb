// Draws the pictures of dishes and places, and the woodcuts. To draw only some of them, add their
// names: `npm run art -- 1101 blank_product`.
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { scenes } from '../scenes/scenes.ts';
import { woodcuts } from '../woodcuts/woodcuts.ts';
import { drinks } from './dishes/drinks.ts';
import { eggs } from './dishes/eggs.ts';
import { griddle } from './dishes/griddle.ts';
import { lunch } from './dishes/lunch.ts';
import { jpeg, webp, type Export } from './kit/export.ts';
import { picture } from './kit/svg.ts';
import { cream, plate, served, table } from './kit/tableware.ts';
import { options } from './options.ts';
import { textures } from './textures.ts';
import { waitlist } from './waitlist.ts';

/**
 * The trailing slash matters: without it, resolving a file name against this URL would replace
 * `images` instead of going inside it. The base is this module, so the working directory plays no
 * part.
 */
const images = new URL('../../src/assets/images/', import.meta.url);

/**
 * If two groups held the same number, the later spread would win. The values are functions, so
 * merging them draws nothing yet.
 */
const dishes: Record<number, () => string[]> = { ...griddle, ...eggs, ...lunch, ...drinks };
const dish = (number: number): string => picture(480, 360, ...served(dishes[number]?.() ?? []));

/** The dish that each category shows. */
const categories: Record<number, number> = {
  11: 1101,
  12: 1202,
  13: 1301,
  14: 1403,
  15: 1503,
  16: 1601,
  17: 1701,
  18: 1811,
  19: 1901,
  20: 2001,
  21: 2101,
  22: 2201,
  23: 2301,
  25: 1813,
  26: 1822,
  29: 2901,
};

/**
 * Dish 1101 gives the names 1101 and 1101-large, and category 11 draws that same dish again under
 * its own name. Object.keys returns strings, hence `+number` for the lookup.
 */
const menu: [string, Export][] = [
  // Menus and bags show a small picture, the product page a large one.
  ...Object.keys(dishes).flatMap((number): [string, Export][] => [
    [number, webp(() => dish(+number), 480)],
    [`${number}-large`, webp(() => dish(+number), 960, 50, 1)],
  ]),
  ...Object.entries(categories).map(([number, shown]): [string, Export] => [
    number,
    webp(() => dish(shown), 320),
  ]),
  ...Object.entries(options).map(([number, draw]): [string, Export] => [
    number,
    webp(() => picture(100, 100, draw()), 100, 60),
  ]),
];

const exports: Record<string, Export> = {
  'default/blank_product.jpg': jpeg(
    () => picture(480, 360, table(), plate([240, 180], 170, cream)),
    800,
  ),
  ...textures,
  ...woodcuts,
  ...scenes,
  ...waitlist,
  ...Object.fromEntries(menu.map(([number, draw]) => [`menu/${number}.webp`, draw])),
};

const wanted = process.argv.slice(2);
/**
 * Names match as parts of the path, so `1101` picks menu/1101.webp and menu/1101-large.webp, while
 * `11` also picks menu/1811.webp. With no names, everything is drawn.
 */
const files = Object.entries(exports).filter(
  ([file]) => !wanted.length || wanted.some((name) => file.includes(name)),
);
// The exports run side by side, so the log follows the order of finishing. One failure rejects the
// await, though other files may already be written.
await Promise.all(
  files.map(async ([file, draw]) => {
    const data = await draw();
    const target = fileURLToPath(new URL(file, images));
    // Several files share a folder and may get here together; `recursive` keeps an existing folder
    // from being an error.
    await mkdir(dirname(target), { recursive: true });
    await writeFile(target, data);
    console.log(`${file} ${(data.length / 1000).toFixed(1)} kB`);
  }),
);
