// Three eggs that hop one after another while the app is busy.
import { coffee, cream, shade } from './colors.mjs';
import { animation, group, keys, shape } from './lottie.mjs';

const outline =
  'M0 -22C9 -22 16.5 -7 16.5 4.5C16.5 14.5 9.5 21 0 21C-9.5 21 -16.5 14.5 -16.5 4.5C-16.5 -7 -9 -22 0 -22Z';
/**
 * Its outer edge follows the right side and bottom of `outline`, so the shade doesn't stick out of
 * the egg.
 */
const shadow =
  'M11 -10C14 -5 16.5 0 16.5 4.5C16.5 14.5 9.5 21 0 21C-3.5 21 -6.5 20.2 -9 18.6C3 18.5 12 9 11 -10Z';

const [ground, top] = [108.878, 64.857];

/**
 * `start` is the frame of takeoff. The egg crouches from three frames before it and settles until
 * 27 frames after it.
 */
function egg(x, start) {
  const f = (frame) => start + frame;
  const hop = keys([f(0), [x, ground], 'rise'], [f(10), [x, top], 'fall'], [f(20), [x, ground]]);
  const tilt = keys([f(0), 0], [f(5), 9], [f(15), -6], [f(21), 0]);
  // Scaled about y 21, the lowest point of the outline, so the egg's bottom stays in place when it
  // is squashed at 0 and 21.
  const squash = keys(
    [f(-3), [100, 100]],
    [f(0), [106, 92], 'rise'],
    [f(4), [96, 105]],
    [f(17), [98, 103], 'fall'],
    [f(21), [109, 89], 'rise'],
    [f(24), [98, 102]],
    [f(27), [100, 100]],
  );
  return group(
    { at: hop, turn: tilt },
    group(
      { at: [0, 21], about: [0, 21], scale: squash },
      shape(outline, { fill: cream }),
      shape(shadow, { fill: shade }),
      shape(outline, { line: coffee, width: 3 }),
    ),
  );
}

/**
 * The first start of 3 puts the earliest key at frame 0. The last egg starts at 11.36 and rests at
 * 38.36, just before the loop ends at 39, so a later start needs a larger `to`.
 */
export const loaderEgg = animation('Loader Egg', {
  size: [167, 136],
  rate: 30,
  to: 39,
  parts: [egg(41.75, 3), egg(83.75, 3 + 3.8), egg(126.25, 3 + 8.36)],
});
