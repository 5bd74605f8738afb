// Engraves the woodcuts and writes them as WebP. Names as arguments limit it to these.
import { mkdir, writeFile } from 'node:fs/promises';
import { avocadoPin } from './avocado.ts';
import { citrus } from './citrus.ts';
import { gooseEgg } from './egg.ts';
import { engrave, type Layer } from './engrave.ts';
import { heartAmongLeaves } from './heart.ts';
import { emptyPlate } from './plate.ts';
import { emptyRoad } from './road.ts';
import { risingSun } from './sun.ts';
import { truck } from './truck.ts';
import { watchOnMap } from './watch.ts';

const folder = new URL('../../src/assets/images/', import.meta.url);
const only = process.argv.slice(2);

interface Woodcut {
  size: readonly [width: number, height: number];
  draw: () => Layer[];
}

const woodcuts: Record<string, Woodcut> = {
  'woodcuts/delivery_default': { size: [480, 320], draw: truck },
  'woodcuts/nearby_default': { size: [480, 320], draw: emptyRoad },
  'woodcuts/recents_default': { size: [480, 320], draw: watchOnMap },
  'woodcuts/favorites_default': { size: [480, 320], draw: heartAmongLeaves },
  'woodcuts/recent_orders_default': { size: [640, 320], draw: () => emptyPlate(640, 134, 192) },
  'woodcuts/recent_orders_default_mobile': {
    size: [400, 320],
    draw: () => emptyPlate(400, 118, 158),
  },
  'woodcuts/flyout': { size: [640, 240], draw: citrus },
  'woodcuts/flyout_header': { size: [640, 240], draw: risingSun },
  'woodcuts/goose_egg': { size: [320, 400], draw: gooseEgg },
  'woodcut_illustrations/avocado_pin': { size: [320, 400], draw: avocadoPin },
};

await mkdir(new URL('woodcuts/', folder), { recursive: true });
await mkdir(new URL('woodcut_illustrations/', folder), { recursive: true });
for (const [name, { size, draw }] of Object.entries(woodcuts)) {
  if (only.length && !only.some((part) => name.includes(part))) continue;
  const webp = await engrave(...size, draw());
  await writeFile(new URL(`${name}.webp`, folder), webp);
  console.log(`${name}.webp ${(webp.length / 1000).toFixed(1)} kB`);
}
