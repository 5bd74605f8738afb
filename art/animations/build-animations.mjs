// Writes the app's Lottie animations.
import { mkdir, writeFile } from 'node:fs/promises';
import { drawFirstFrame } from './first-frame.mjs';
import { sunburst } from './sunburst.mjs';
import { walkingEggs } from './walking-eggs.mjs';
import { textOf } from './lottie.mjs';
import { loaderEgg } from './loader-egg.mjs';
import { avocadoSearch } from './avocado.mjs';
import { bacon } from './bacon.mjs';
import { birthday } from './birthday.mjs';
import { eggFall } from './egg-fall.mjs';
import { eggset } from './eggset.mjs';

/** Animations whose first frame is also saved as an SVG. Pages show it while the player loads. */
const firstFrames = { 'avocado-still': avocadoSearch };

/**
 * Resolved from this module, so the script can be started in any directory. The slash at the end
 * is needed for names to resolve inside the folder.
 */
const folder = new URL('../../src/assets/lottie/', import.meta.url);

const named = (pattern, set) =>
  Object.fromEntries(Object.entries(set).map(([name, each]) => [pattern.replace('*', name), each]));

/**
 * The keys are paths below the folder without the ending, so `bacon.lottie` is written as
 * `bacon.lottie.json`.
 */
const animations = {
  'loader-egg': loaderEgg,
  'avocado-lottie': avocadoSearch,
  'bacon.lottie': bacon,
  'sunburst-lottie': sunburst,
  'birthday-lottie': birthday,
  'egg-fall': eggFall,
  ...named('eggset/*', eggset),
  ...named('egg-walk-cycle/Egg_Walk_*', walkingEggs),
};

for (const [name, animation] of Object.entries(animations)) {
  const file = new URL(`${name}.json`, folder);
  // Names with a slash need their subfolder first. With `recursive`, an existing folder is no
  // error.
  await mkdir(new URL('.', file), { recursive: true });
  const text = textOf(animation);
  await writeFile(file, text);
  console.log(`${name}.json ${(text.length / 1000).toFixed(1)} kB`);
}

// Runs after the loop above, which has created the folder.
for (const [name, animation] of Object.entries(firstFrames)) {
  await writeFile(new URL(`${name}.svg`, folder), await drawFirstFrame(animation));
}
