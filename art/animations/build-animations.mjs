// Writes the vector animations of the app.
import { mkdir, writeFile } from 'node:fs/promises';
import { sunburst } from './sunburst.mjs';
import { textOf } from './lottie.mjs';
import { loaderEgg } from './loader-egg.mjs';
import { avocadoSearch } from './avocado.mjs';
import { bacon } from './bacon.mjs';
import { eggset } from './eggset.mjs';

const folder = new URL('../../src/assets/lottie/', import.meta.url);

const animations = {
  'loader-egg': loaderEgg,
  'avocado-lottie': avocadoSearch,
  'bacon.lottie': bacon,
  'sunburst-lottie': sunburst,
  ...Object.fromEntries(Object.entries(eggset).map(([name, value]) => [`eggset/${name}`, value])),
};

for (const [name, animation] of Object.entries(animations)) {
  const file = new URL(`${name}.json`, folder);
  await mkdir(new URL('.', file), { recursive: true });
  const text = textOf(animation);
  await writeFile(file, text);
  console.log(`${name}.json ${(text.length / 1000).toFixed(1)} kB`);
}
