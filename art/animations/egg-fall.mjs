// Shown when the egg misses the paddle: it falls, breaks and opens its eyes.
import { coffee, cream, shade, white } from './colors.mjs';
import { puddle, yolkDome } from './fried-eggs.mjs';
import { animation, ellipse, group, keys, shape } from './lottie.mjs';

/**
 * The frame of the impact. The other parts count from it, so moving it shifts the break as a
 * whole, but not the blinks, which have fixed frames.
 */
const hit = 16;
const floor = [200, 300];

const outline =
  'M0 -58C25 -58 44 -19 44 12C44 40 25 56 0 56C-25 56 -44 40 -44 12C-44 -19 -25 -58 0 -58Z';
/**
 * Belongs to the whole egg only; the broken one gets its own eyes and mouth.
 */
const face = [
  shape(ellipse(9, 12, [-13, -4]), { fill: coffee }),
  shape(ellipse(9, 12, [13, -4]), { fill: coffee }),
  shape(ellipse(11, 14, [0, 18]), { fill: coffee }),
];

/**
 * The egg is squashed for two frames after the impact and vanishes at `hit + 2`, the frame at
 * which the puddle and the pieces of shell appear. These three keys must move together, or there
 * is a gap or a doubled egg.
 */
const falling = group(
  {
    at: keys([0, [200, -70], 'fall'], [hit, [200, 262], 'hold']),
    turn: keys([0, -40, 'line'], [hit, 0]),
    scale: keys([0, [94, 108]], [hit, [94, 108]], [hit + 2, [128, 62]]),
    show: keys([0, 100, 'hold'], [hit + 2, 0]),
  },
  shape(outline, { fill: cream, line: coffee, width: 5 }),
  shape('M24 -22C32 6 18 38 -8 42', { line: shade, width: 8 }),
  face,
);

/** Pieces of shell that fly up and land next to the puddle. */
const pieces = [
  [-150, 18, -160, 'M-22 10C-24 -8 -8 -20 8 -18L2 -8L12 -2L4 6L10 14C-2 20 -16 18 -22 10Z', 90],
  [146, 22, 170, 'M22 10C24 -8 10 -20 -8 -18L-2 -8L-12 -2L-4 6L-10 14C2 20 16 18 22 10Z', 110],
  [-92, 52, 120, 'M-10 6L0 -10L12 4L2 9Z', 130],
  [104, 56, -140, 'M-10 4L2 -10L10 6Z', 70],
  [-126, -24, 200, 'M-8 6L0 -8L9 5Z', 50],
].map(([dx, dy, turn, path, leap]) =>
  group(
    {
      at: keys(
        [hit + 2, floor, 'rise'],
        [hit + 9, [floor[0] + dx * 0.55, floor[1] - leap], 'fall'],
        [hit + 18, [floor[0] + dx, floor[1] + dy]],
      ),
      turn: keys([hit + 2, 0, 'line'], [hit + 18, turn]),
      show: keys([0, 0, 'hold'], [hit + 2, 100]),
    },
    shape(path, { fill: cream, line: coffee, width: 4 }),
  ),
);

/**
 * Both eyes sit at y -6, the line about which the blink squeezes them. With another y they would
 * slide while closing.
 */
const eyes = [-8, 8].map((x) => shape(ellipse(5, 6, [x, -6]), { fill: coffee }));

/**
 * The puddle is drawn at the size for the pan, so it settles at a scale of 200. It appears at
 * frame 18, overshoots in width, then in height, and rests at 33. The yolk has its own, later
 * bounce inside the group, and the eyes blink at frames 43 and 57.
 */
const broken = group(
  {
    at: [floor[0], floor[1] + 14],
    scale: keys(
      [hit + 2, [40, 30], 'rise'],
      [hit + 7, [222, 168]],
      [hit + 12, [192, 208]],
      [hit + 17, [200, 200]],
    ),
    show: keys([0, 0, 'hold'], [hit + 2, 100]),
  },
  shape(puddle, { fill: white, line: coffee, width: 2.5 }),
  shape('M-50 8C-34 16 -20 12 -6 15C10 18 30 10 48 8', { line: shade, width: 3 }),
  group(
    {
      at: [0, -2],
      scale: keys([hit + 5, [100, 80]], [hit + 12, [96, 112]], [hit + 18, [100, 100]]),
    },
    yolkDome(),
    group(
      {
        about: [0, -6],
        at: [0, -6],
        scale: keys(
          [40, [100, 100]],
          [43, [100, 10]],
          [46, [100, 100]],
          [54, [100, 100]],
          [57, [100, 10]],
          [60, [100, 100]],
        ),
      },
      eyes,
    ),
    shape('M-5 4C-3 1 3 1 5 4', { line: coffee, width: 2 }),
  ),
);

/**
 * Grows and darkens as the egg comes closer, with the same easing and end frame for its size as
 * the fall itself, then widens under the puddle.
 */
const shadow = shape(ellipse(190, 34), {
  fill: coffee,
  at: [floor[0], floor[1] + 40],
  scale: keys([0, [20, 20], 'fall'], [hit, [80, 80]], [hit + 7, [135, 120]]),
  show: keys([0, 0], [hit, 16]),
});

/**
 * The puddle lies above the shadow, the pieces of shell fly in front of the puddle, and the whole
 * egg covers them until it vanishes.
 */
export const eggFall = animation('Egg falls', {
  size: [400, 400],
  rate: 30,
  to: 72,
  parts: [shadow, broken, pieces, falling],
});
