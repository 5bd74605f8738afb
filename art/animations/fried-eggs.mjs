// The eggs of the egg selector in the pan, centered at 0, 0.
import { coffee, cream, ember, shade, toast, white, yolk, yolkDark } from './colors.mjs';
import { ellipse, group, shape } from './lottie.mjs';

/**
 * Also used by the egg that falls and by the stirred egg, so a change to this outline shows in
 * those animations too.
 */
export const puddle =
  'M-60 1C-62 -8 -47 -12 -38 -16C-25 -23 -8 -19 7 -21C25 -24 42 -20 50 -12C62 -8 66 2 58 9C51 17 37 15 24 19C8 24 -10 19 -25 19C-44 20 -58 14 -60 1Z';

/** The egg white, with a visible lower edge. */
export const eggWhite = (rim = shade, top = white) => [
  shape(puddle, { fill: rim, line: coffee, at: [0, 4] }),
  shape(puddle, { fill: rim, line: coffee }),
  shape(puddle, { fill: rim, at: [0, 3] }),
  shape(puddle, { fill: top, at: [0, -1], scale: 97 }),
];

/**
 * Shared by the plain and the veiled yolk. It reaches down to y 12.
 */
const dome = 'M-21 1C-21 -12 -11 -18 0 -18C11 -18 21 -12 21 1C21 8 11 12 0 12C-11 12 -21 8 -21 1Z';

/**
 * The lighter top ends near y 7 while the dome reaches 12, so a rim in the color `low` remains
 * visible below. The first shape also carries the line, which the top must not cover.
 */
export const yolkDome = (fill = yolk, low = yolkDark) => [
  shape(dome, { fill: low, line: coffee, width: 2.5 }),
  shape('M-19 0C-19 -11 -10 -16.5 0 -16.5C10 -16.5 19 -11 19 -1C17 5 9 7 -1 7C-10 7 -18 5 -19 0Z', {
    fill,
  }),
  shape('M-12 -4C-11 -8 -8 -11 -4 -12', { line: white, width: 3.5 }),
];

/** A yolk under a thin layer of egg white. */
const veiled = (fill, edge) => [
  shape(dome, { fill: edge, at: [2, -3], scale: [106, 100] }),
  shape(dome, { fill, at: [1, -4], scale: [92, 84] }),
  shape('M-13 -7C-12 -10 -9 -13 -5 -14', { line: white, width: 3 }),
];

/**
 * Each spot is x, y and width. It is half as high as wide, to lie flat in the pan: width 14 gives
 * a height of 7.
 */
const freckle = (color, ...spots) =>
  spots.map(([x, y, size]) => shape(ellipse(size, size * 0.5, [x, y]), { fill: color }));

/**
 * The longer the egg is fried, the darker the rim and the more freckles. The names must keep the
 * prefix "over", by which the egg selector's animations recognize eggs that are turned. Later
 * entries are drawn over earlier ones, so the freckles come last.
 */
const flipped = {
  'over-easy': [
    ...eggWhite(),
    shape('M8 2C9 9 8 16 14 17C21 18 21 10 19 1Z', { fill: yolk }),
    ...veiled('#f8e76b', '#fbf1b4'),
  ],
  'over-medium': [
    ...eggWhite('#f3d9ac'),
    ...veiled('#fbefa6', '#fdf6d2'),
    ...freckle('#f3d9ac', [-38, -3, 12], [-30, 8, 8], [36, -8, 11], [42, 3, 8], [6, 14, 9]),
  ],
  'over-well': [
    ...eggWhite(toast),
    ...veiled('#fdf4cf', '#f9ead0'),
    ...freckle(
      toast,
      [-42, -4, 14],
      [-31, 8, 11],
      [-24, -12, 9],
      [34, -10, 13],
      [43, 2, 12],
      [26, 10, 9],
      [2, 14, 12],
    ),
  ],
  'over-hard': [
    ...eggWhite(ember, cream),
    shape('M-27 -2C-25 -12 -10 -13 3 -13C17 -14 30 -9 29 0C28 8 14 7 4 10C-9 12 -29 8 -27 -2Z', {
      fill: '#f3df7c',
    }),
    ...freckle(
      toast,
      [-44, -2, 14],
      [-34, 9, 12],
      [-32, -11, 10],
      [38, -10, 13],
      [46, 2, 13],
      [28, 12, 11],
      [0, 15, 13],
      [-8, -5, 12],
      [12, 1, 10],
    ),
  ],
};

/**
 * Centered near 0, 0, so that a curd grows and turns in place.
 */
const curd =
  'M-14 2C-17 -6 -10 -12 -4 -10C-1 -15 9 -14 10 -8C16 -8 18 0 13 4C12 9 4 10 0 8C-5 11 -13 9 -14 2Z';

/** Positions of the curds of scrambled eggs, from back to front: x, y, size, rotation. */
const heap = [
  [-22, -12, 96, 10],
  [4, -15, 104, -20],
  [26, -11, 92, 35],
  [-42, -2, 92, -15],
  [-14, -5, 112, 25],
  [14, -6, 112, 0],
  [42, -2, 94, -30],
  [-30, 8, 106, 5],
  [-2, 9, 118, -12],
  [28, 8, 108, 20],
];

/**
 * Draws the curds with one common outline: first all lines, then the fills, which cover the lines
 * inside. `grow` can animate the size of each curd.
 */
export function scrambled(fill, low, grow = (size) => size) {
  // `grow` gets the index too, so it can give each curd its own delay. It returns a plain size or
  // `keys`.
  const curds = heap.map(([x, y, size, turn], index) => ({
    at: [x, y],
    turn,
    scale: grow(size, index),
  }));
  // Both passes use the same placing, so lines and fills move together. Half of the line's width
  // of 6 lies outside a curd and remains visible, unless a neighbor's fill covers it. Drawing each
  // curd complete in a single pass would leave lines between them.
  return [
    ...curds.map((place) => group(place, shape(curd, { fill: low, line: coffee, width: 6 }))),
    ...curds.map((place) =>
      group(
        place,
        shape(curd, { fill: low }),
        shape(curd, { fill, at: [-1, -2], scale: [90, 84] }),
      ),
    ),
  ];
}

/**
 * Main color and lower edge, in the order in which `scrambled` takes them. The keys also mark the
 * styles that are stirred in the pan, so each needs an egg of the same name in `friedEggs`.
 */
export const curdColors = {
  scrambled: ['#f6e358', yolkDark],
  'scrambled-egg-whites': [white, shade],
};

/**
 * The keys become names of animations. The yolk sits at -2, -3 as in the raw egg, so it doesn't
 * shift when one fades into the other.
 */
export const friedEggs = {
  'sunny-side-up': [...eggWhite(), group({ at: [-2, -3] }, yolkDome())],
  basted: [
    ...eggWhite(),
    group({ at: [-2, -3] }, yolkDome('#f9ec8e', '#f0dc6a')),
    shape('M20 -12C26 -11 32 -9 36 -6M-40 4C-36 8 -30 11 -24 12', { line: yolk, width: 3 }),
  ],
  ...flipped,
  scrambled: scrambled(...curdColors.scrambled),
  'scrambled-egg-whites': scrambled(...curdColors['scrambled-egg-whites']),
};
