// Draws the ornaments and category pictures of the menu.
import { mkdir, writeFile } from 'node:fs/promises';
import { optimize } from 'svgo';
import { egg, glass, leaf, pancake, slice, straw, strawberry } from './things.mjs';
import { at, blade, body, cut, ink, range } from './woodcut.mjs';

const folder = new URL('../../src/assets/svgs/non-sprite-icons/menu/', import.meta.url);

/**
 * Parts are painted in order: the back rim, the outer eggs, the larger middle egg, then the front
 * rim over their lower ends. The negative sag arches the back rim upwards and the positive one
 * lowers the front, which opens the nest.
 */
const eggs = [
  at([120, 84], {}, straw(7, 30, -10, 6)),
  at([86, 70], { turn: -15, scale: 1.12 }, egg()),
  at([154, 71], { turn: 17, scale: 1.08 }, egg()),
  at([120, 76], { turn: 3, scale: 1.3 }, egg()),
  at([120, 92], {}, straw(11, 70, 30, 13)),
];

const plate = [
  at(
    [120, 128],
    {},
    body(
      'M-104 0C-104 -26 104 -26 104 0C104 30 -104 30 -104 0Z',
      'M-102 -1C-102 -24 102 -24 102 -1C102 25 -102 25 -102 -1Z',
    ),
  ),
  at(
    [120, 0],
    {},
    ink(
      range(24).map((i) =>
        cut([20 + i * 3.3, 148 - i * i * 0.034], [24 + i * 3.2, 141 - i * i * 0.03], 1.6),
      ),
    ),
  ),
];
const syrup = at(
  [119, 66],
  {},
  body(
    'M-44 -2C-40 -14 30 -17 46 -6C56 1 50 8 49 14C48 20 50 30 46 30C41 30 43 21 41 16C38 12 30 13 27 16C24 20 27 40 22 40C16 40 19 22 15 17C10 13 -8 15 -12 17C-16 20 -13 30 -18 30C-23 30 -20 20 -23 15C-27 9 -48 8 -44 -2Z',
    'M-42 -2C-38 -12 30 -15 45 -5C53 1 48 8 47 14C46.5 20 47.5 28 46 28C43.5 28 45 20 42 14.5C38 10 29 11 25 15C22 20 24.5 38 22 38C19 38 21 21 16 15.5C10 11 -9 13 -13.5 15.5C-18 19 -15.5 28 -18 28C-21 28 -18 19 -21.5 13.5C-26 8 -46 7 -42 -2Z',
  ),
  ink(
    range(9)
      .map((i) => cut([42 - i * 3.2, 6 + i * 0.5], [20 - i * 4.5, 7.5 - i * 0.1], 1.1))
      .slice(0, 5),
  ),
);
/**
 * The second path consists of three separate faces, front, top and right side. The gaps between
 * them form the edges of the block.
 */
const butter = at(
  [116, 54],
  { turn: -4 },
  body(
    'M-17 -3L-2 -11L19 -5L19 4L4 13L-17 6Z',
    'M-15 -1.5L3 4.2L3 11L-15 4.8ZM-13.5 -3L-2 -9.3L16 -4.5L4 2.5ZM5 4.2L17.5 -2.8L17.5 3.2L5 10.5Z',
  ),
  ink(
    range(5).map((i) => cut([6.5 + i * 2.5, 9.5 - i * 1.5], [6.5 + i * 2.5, 4.5 - i * 1.3], 1.3)),
  ),
);
/**
 * Two blades with opposite bends meet at height 20 and make an S. The first wisp runs from 96, 34
 * over 100, 20 to 96, 6.
 */
const steam = ink(
  range(3).map((i) => [
    blade([96 + i * 22, 34], [100 + i * 22, 20], 2, -3),
    blade([100 + i * 22, 20], [96 + i * 22, 6], 2, 3),
  ]),
);
/**
 * The stack is painted from the bottom up, with pancakes 15 apart, so each covers the back of the
 * one below. Syrup and butter are placed for the top pancake at 67 and have to move with it.
 */
const griddle = [
  ...plate,
  at([120, 0], {}, pancake(112, 1), pancake(97, -2), pancake(82, 2), pancake(67, -1)),
  syrup,
  butter,
  steam,
];

/** The leaves of a twig, in pairs. */
function twig(count) {
  // Pairs are 19 apart and shrink towards the tip: four pairs have scales 0.86, 0.78, 0.7 and
  // 0.62. Beyond 11 pairs the scale would become negative and flip the leaves.
  return range(count)
    .map((i) => {
      const x = i * 19;
      const size = 0.86 - i * 0.08;
      return (
        at([x, -2 - i * 0.6], { turn: -38 + i * 3, scale: size }, leaf()) +
        at([x + 8, i * -0.6], { turn: 36 - i * 3, scale: size }, leaf())
      );
    })
    .join('');
}
/**
 * The twig is built once and used twice, the second time mirrored around x. With x 160 and gap 44,
 * the right one starts at 204 and the left one at 116. Stem and end leaf follow from count, so
 * they fit any number of pairs.
 */
const twigs = (x, y, gap, count) => {
  const one =
    ink(cut([-8, 2], [count * 19 + 8, -4], 2.4, 2)) +
    twig(count) +
    at([count * 19 + 2, -3], { turn: -4, scale: 0.6 }, leaf());
  return `<g transform="translate(${x + gap} ${y})">${one}</g><g transform="translate(${x - gap} ${y}) scale(-1 1)">${one}</g>`;
};

const categoryHeader = [
  twigs(160, 46, 44, 4),
  at([138, 42], { turn: -20, scale: 0.78 }, egg()),
  at([182, 42], { turn: 20, scale: 0.78 }, egg()),
  at([160, 40], { scale: 0.92 }, egg()),
];

/**
 * Drawn for the right half, with x measured from the middle of the header. secondaryHeader places
 * it a second time with x negated, so its point 46 appears at 206 and at 114.
 */
const sideOfTable = () =>
  ink(cut([46, 50], [128, 44], 2.2, 3)) +
  at([120, 46], { turn: -10, scale: 0.72 }, leaf()) +
  at([104, 45], { turn: -42, scale: 0.7 }, leaf()) +
  at([106, 47], { turn: 30, scale: 0.66 }, leaf()) +
  at([86, 46], { turn: -50, scale: 0.74 }, leaf()) +
  at([84, 52], { turn: 14, scale: 0.7 }, leaf()) +
  at([66, 56], { turn: -16, scale: 0.86 }, strawberry()) +
  at([38, 53], {}, slice());

const secondaryHeader = [
  `<g transform="translate(160 0)">${sideOfTable()}</g>`,
  `<g transform="matrix(-1 0 0 1 160 0)">${sideOfTable()}</g>`,
  at([146, 74], { turn: -5, scale: 1.08 }, glass()),
  at([175, 75], { turn: 5, scale: 1.08 }, glass()),
  at([160, 60], { turn: 10, scale: 0.82 }, slice()),
];

const drawings = {
  eggs: { size: [240, 160], parts: eggs },
  griddle: { size: [240, 160], parts: griddle },
  'category-header': { size: [320, 80], parts: categoryHeader },
  'secondary-category-header': { size: [320, 80], parts: secondaryHeader },
};

await mkdir(folder, { recursive: true });
for (const [name, { size, parts }] of Object.entries(drawings)) {
  // Paths without a fill of their own, such as the segments of slice(), inherit this color.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${size[0]}" height="${size[1]}" viewBox="0 0 ${size.join(' ')}" fill="#2c4b5f">${parts.join('')}</svg>`;
  // Rounding to one decimal suits drawings of this size in pixels; a much smaller viewBox would
  // lose its shape.
  const { data } = optimize(svg, { floatPrecision: 1, multipass: true });
  await writeFile(new URL(`${name}.svg`, folder), data);
  console.log(`${name}.svg ${(data.length / 1000).toFixed(1)} kB`);
}
