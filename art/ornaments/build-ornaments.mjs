// Draws the ornaments and category pictures of the menu.
import { mkdir, writeFile } from 'node:fs/promises';
import { optimize } from 'svgo';
import { at, blade, body, carved, cut, dice, egg, ink, leaf, range } from './woodcut.mjs';

const folder = new URL('../../src/assets/svgs/non-sprite-icons/menu/', import.meta.url);

/** Straws of a nest, laid one over the other along a rim that sags in its middle. */
function straw(seed, count, sag, thickness) {
  const roll = dice(seed);
  return range(count)
    .map(() => {
      const x = roll(-78, 78);
      const y = (1 - (x / 86) ** 2) * sag + roll(-thickness, thickness);
      const half = roll(16, 30);
      const slope = (-x / 86 ** 2) * 2 * sag * half + roll(-5, 5);
      const ends = [
        [x - half, y - slope],
        [x + half, y + slope],
      ];
      const bend = roll(0, 3);
      return ink(blade(...ends, 4, bend)) + carved(blade(...ends, 2.1, bend));
    })
    .join('');
}

const eggs = [
  at(120, 84, 0, 1, straw(7, 30, -10, 6)),
  at(86, 70, -15, 1.12, egg()),
  at(154, 71, 17, 1.08, egg()),
  at(120, 76, 3, 1.3, egg()),
  at(120, 92, 0, 1, straw(11, 70, 30, 13)),
];

function pancake(y, wobble) {
  const shape = (w, h, d) =>
    `M${-w} ${y}C${-w} ${y - h} ${w} ${y - h} ${w} ${y}C${w + 4} ${y + 3} ${w + 4} ${y + 8} ${w} ${y + d}C${w - 4} ${y + d + h} ${4 - w} ${y + d + h} ${-w} ${y + d}C${-w - 4} ${y + 8} ${-w - 4} ${y + 3} ${-w} ${y}Z`;
  const sides = range(31).map((i) => {
    const x = -60 + i * 4;
    const front = y + 15.5 * Math.sqrt(1 - (x / 68) ** 2);
    return cut([x + wobble, front + 10], [x + wobble, front + 3.5 - (i % 3)], i > 18 ? 2.4 : 1.5);
  });
  return at(wobble, 0, 0, 1, body(shape(66, 21, 11), shape(64.2, 19.4, 9.6)), ink(sides));
}

const griddle = [
  at(
    120,
    128,
    0,
    1,
    body(
      'M-104 0C-104 -26 104 -26 104 0C104 30 -104 30 -104 0Z',
      'M-102 -1C-102 -24 102 -24 102 -1C102 25 -102 25 -102 -1Z',
    ),
  ),
  at(
    120,
    0,
    0,
    1,
    ink(
      range(24).map((i) =>
        cut([20 + i * 3.3, 148 - i * i * 0.034], [24 + i * 3.2, 141 - i * i * 0.03], 1.6),
      ),
    ),
  ),
  at(120, 0, 0, 1, pancake(112, 1), pancake(97, -2), pancake(82, 2), pancake(67, -1)),
  at(
    119,
    66,
    0,
    1,
    body(
      'M-44 -2C-40 -14 30 -17 46 -6C56 1 50 8 49 14C48 20 50 30 46 30C41 30 43 21 41 16C38 12 30 13 27 16C24 20 27 40 22 40C16 40 19 22 15 17C10 13 -8 15 -12 17C-16 20 -13 30 -18 30C-23 30 -20 20 -23 15C-27 9 -48 8 -44 -2Z',
      'M-42 -2C-38 -12 30 -15 45 -5C53 1 48 8 47 14C46.5 20 47.5 28 46 28C43.5 28 45 20 42 14.5C38 10 29 11 25 15C22 20 24.5 38 22 38C19 38 21 21 16 15.5C10 11 -9 13 -13.5 15.5C-18 19 -15.5 28 -18 28C-21 28 -18 19 -21.5 13.5C-26 8 -46 7 -42 -2Z',
    ),
    ink(
      range(9)
        .map((i) => cut([42 - i * 3.2, 6 + i * 0.5], [20 - i * 4.5, 7.5 - i * 0.1], 1.1))
        .slice(0, 5),
    ),
  ),
  at(
    116,
    54,
    -4,
    1,
    body(
      'M-17 -3L-2 -11L19 -5L19 4L4 13L-17 6Z',
      'M-15 -1.5L3 4.2L3 11L-15 4.8ZM-13.5 -3L-2 -9.3L16 -4.5L4 2.5ZM5 4.2L17.5 -2.8L17.5 3.2L5 10.5Z',
    ),
    ink(
      range(5).map((i) => cut([6.5 + i * 2.5, 9.5 - i * 1.5], [6.5 + i * 2.5, 4.5 - i * 1.3], 1.3)),
    ),
  ),
  ink(
    range(3).map((i) => [
      blade([96 + i * 22, 34], [100 + i * 22, 20], 2, -3),
      blade([100 + i * 22, 20], [96 + i * 22, 6], 2, 3),
    ]),
  ),
];

/** Two leafy twigs that lean away from the middle. */
function twig(count) {
  return range(count)
    .map((i) => {
      const x = i * 19;
      const size = 0.86 - i * 0.08;
      return (
        at(x, -2 - i * 0.6, -38 + i * 3, size, leaf()) +
        at(x + 8, i * -0.6, 36 - i * 3, size, leaf())
      );
    })
    .join('');
}
const twigs = (x, y, gap, count) => {
  const one =
    ink(cut([-8, 2], [count * 19 + 8, -4], 2.4, 2)) +
    twig(count) +
    at(count * 19 + 2, -3, -4, 0.6, leaf());
  return `<g transform="translate(${x + gap} ${y})">${one}</g><g transform="translate(${x - gap} ${y}) scale(-1 1)">${one}</g>`;
};

const categoryHeader = [
  twigs(160, 46, 44, 4),
  at(138, 42, -20, 0.78, egg()),
  at(182, 42, 20, 0.78, egg()),
  at(160, 40, 0, 0.92, egg()),
];

const circle = (r, x = 0, y = 0) =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0Z`;

/** A cut orange, 40 across. */
function slice() {
  const segments = range(9).map((i) => {
    const turn = (i * 2 * Math.PI) / 9;
    const point = (r, by) =>
      `${(Math.cos(turn + by) * r).toFixed(1)} ${(Math.sin(turn + by) * r).toFixed(1)}`;
    const flesh = [-0.16, 0, 0.16].map((by) =>
      cut(
        [Math.cos(turn + by) * 14.5, Math.sin(turn + by) * 14.5],
        [Math.cos(turn + by) * 7, Math.sin(turn + by) * 7],
        1.2,
      ),
    );
    return `M${point(3, 0)}L${point(15, -0.27)}Q${point(17, 0)} ${point(15, 0.27)}ZM${point(4.6, 0)}L${point(14, -0.21)}Q${point(15.6, 0)} ${point(14, 0.21)}Z${flesh.join('')}`;
  });
  return (
    body(circle(20), circle(18.2, -0.3, -0.3)) +
    `<path fill-rule="evenodd" d="${segments.join('')}"/>`
  );
}

/** A tumbler of juice with its foot at 0, 0. */
function glass() {
  const juice = range(11).map((i) =>
    cut(
      [13.4 - i * 0.28 - (10 - i) * 0.02, -38 + i * 3.3],
      [2 - (i % 3) * 3, -37 + i * 3.3],
      1.8,
      -1,
    ),
  );
  return (
    body(
      'M-16 -54C-16 -58 16 -58 16 -54L12 -1C11 3 -11 3 -12 -1Z',
      'M-14.6 -53L-10.8 -2C-10 1 9 1 10.2 -2L14 -53C10 -50.5 -10 -50.5 -14.6 -53ZM-14 -54.2C-10 -56.4 10 -56.4 14 -54.2C10 -52 -10 -52 -14 -54.2Z',
    ) +
    ink(
      blade([-13.4, -42], [13, -42], 1.6, -1.6),
      blade([-13.4, -42], [13, -42], 1.3, 1.6),
      juice,
      cut([-9.5, -36], [-7.5, -10], 1.4),
    )
  );
}

function strawberry() {
  const seeds = [
    [-8, -2],
    [0, -3],
    [8, -2],
    [-4, 4],
    [4, 4],
    [-7, 9],
    [0, 10],
    [7, 9],
    [0, 16],
  ].map(([x, y]) => blade([x, y - 1.6], [x, y + 1.6], 1.3));
  const shade = range(7).map((i) =>
    cut([13.6 - i * i * 0.2, -1 + i * 3.2], [9 - i * i * 0.18, 0.5 + i * 3.2], 1.5),
  );
  const crown = [-70, -35, 0, 35, 70].map((angle) => {
    const turn = ((angle - 90) * Math.PI) / 180;
    return blade([0, -9], [Math.cos(turn) * -13, -9 - Math.sin(turn) * 7], 4);
  });
  return (
    body(
      'M0 -9C10 -14 17 -8 15.5 2C14 12 6 20 0 23C-6 20 -14 12 -15.5 2C-17 -8 -10 -14 0 -9Z',
      'M0 -7.5C9 -12 15 -7 13.5 2C12 11 5 18 -.5 21C-6 18 -13 11 -14.3 2C-15.5 -7 -9 -12 0 -7.5Z',
    ) + ink(seeds, shade, crown, cut([0, -9], [3, -17], 2, 1))
  );
}

const sideOfTable = () =>
  ink(cut([46, 50], [128, 44], 2.2, 3)) +
  at(120, 46, -10, 0.72, leaf()) +
  at(104, 45, -42, 0.7, leaf()) +
  at(106, 47, 30, 0.66, leaf()) +
  at(86, 46, -50, 0.74, leaf()) +
  at(84, 52, 14, 0.7, leaf()) +
  at(66, 56, -16, 0.86, strawberry()) +
  at(38, 53, 0, 1, slice());

const secondaryHeader = [
  `<g transform="translate(160 0)">${sideOfTable()}</g>`,
  `<g transform="matrix(-1 0 0 1 160 0)">${sideOfTable()}</g>`,
  at(146, 74, -5, 1.08, glass()),
  at(175, 75, 5, 1.08, glass()),
  at(160, 60, 10, 0.82, slice()),
];

const drawings = {
  eggs: { size: [240, 160], parts: eggs },
  griddle: { size: [240, 160], parts: griddle },
  'category-header': { size: [320, 80], parts: categoryHeader },
  'secondary-category-header': { size: [320, 80], parts: secondaryHeader },
};

await mkdir(folder, { recursive: true });
for (const [name, { size, parts }] of Object.entries(drawings)) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${size[0]}" height="${size[1]}" viewBox="0 0 ${size.join(' ')}" fill="#2c4b5f">${parts.join('')}</svg>`;
  const { data } = optimize(svg, { floatPrecision: 1, multipass: true });
  await writeFile(new URL(`${name}.svg`, folder), data);
  console.log(`${name}.svg ${(data.length / 1000).toFixed(1)} kB`);
}
