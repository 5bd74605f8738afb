// Oranges and a lemon among their leaves and blossoms.
import { at, oval, path, range, type Point } from '../pictures/kit/svg.ts';
import { form, grained, hoops, rays, rings, shade, type Layer } from './engrave.ts';
import { leaf } from './leaf.ts';
import { circle, fading } from './marks.ts';

const round = fading('0 0, 0 .3, .4 .6, .95 1', 0, [0.15, 0], [0.85, 1]);

/** Half a fruit, with its cut side in front. */
function half(x: number, y: number, r: number): Layer[] {
  const count = 10;
  const segments = range(count).map((i) => {
    const [reach, wide] = [r * 0.8, 0.285];
    const corner = (by: number, at: number) =>
      `${x + Math.cos((i / count) * 2 * Math.PI + by) * at} ${y + Math.sin((i / count) * 2 * Math.PI + by) * at}`;
    return `M${corner(0, r * 0.09)}L${corner(-wide * 0.86, reach * 0.92)}Q${corner(-wide * 0.8, reach)} ${corner(-wide * 0.5, reach)}Q${corner(0, reach * 1.03)} ${corner(wide * 0.5, reach)}Q${corner(wide * 0.8, reach)} ${corner(wide * 0.86, reach * 0.92)}Z`;
  });
  return [
    { art: form(circle(x, y, r), shade(0), 5), lines: rings(x, y, 5) },
    {
      art: segments.map((segment) => form(segment, shade(0.42), 1.2)).join(''),
      lines: rays(x, y, 80),
    },
    {
      art: segments
        .map((_, i) => {
          const turn = (i * 360) / count;
          return at(
            [x, y],
            { turn },
            path(
              `M${r * 0.34} -2Q${r * 0.42} -5 ${r * 0.56} -4Q${r * 0.44} 0 ${r * 0.34} -2Z`,
              shade(0),
            ),
            path(`M${r * 0.5} 7Q${r * 0.6} 5 ${r * 0.7} 9Q${r * 0.58} 11 ${r * 0.5} 7Z`, shade(0)),
          );
        })
        .join(''),
      lines: rays(x, y, 80),
    },
  ];
}

/** A whole orange, with pores in the light. */
function orange(x: number, y: number, r: number): Layer[] {
  const pores = range(16).map((i) => {
    const angle = i * 2.4 + 3.4;
    const reach = r * 0.2 * Math.sqrt(i + 1);
    return oval(
      x - r * 0.2 + Math.cos(angle) * reach * 0.8,
      y - r * 0.16 + Math.sin(angle) * reach * 0.7,
      1.5,
      1.1,
      '#000',
    );
  });
  return [
    { art: form(circle(x, y, r), round, 3.5), lines: hoops(x, 6, 0.0045) },
    { art: pores.join(''), lines: grained(4) },
  ];
}

function lemon(x: number, y: number, turn: number): Layer[] {
  const peel =
    'M-78 2C-74 -6 -66 -8 -60 -14C-40 -44 30 -46 54 -16C60 -10 70 -8 76 0C72 10 62 10 56 18C34 46 -38 44 -58 18C-64 12 -74 12 -78 2Z';
  return [
    {
      art: at(
        [x, y],
        { turn },
        form(peel, fading('0 0, 0 .35, .5 .65, .95 1', turn + 90, [0.3, 0], [0.6, 1]), 3),
      ),
      lines: grained(6),
    },
  ];
}

function blossom([x, y]: Point, size: number, turn: number): string {
  const petals = range(5).map((i) => {
    const direction = turn + i * 72;
    return at(
      [x, y],
      { turn: direction, scale: size },
      form(
        'M3 0C8 -11 24 -12 30 -2C27 10 10 11 3 0Z',
        fading('.7 0, 0 .6', direction, [0, 0], [1, 0]),
        1.4,
      ),
    );
  });
  return (
    petals.join('') +
    path(circle(x, y, 5.5 * size), '#000') +
    path(circle(x - 1, y - 1, 2 * size), shade(0))
  );
}

export function citrus(): Layer[] {
  const leaves = [
    [120, 150, 170, 1.9],
    [126, 126, 200, 1.8],
    [148, 100, 228, 1.5],
    [116, 172, 146, 1.5],
    [508, 146, -4, 1.9],
    [500, 132, -32, 1.8],
    [470, 120, -62, 1.5],
    [510, 160, 26, 1.6],
    [252, 66, 205, 1.4],
    [262, 54, 240, 1.2],
    [388, 66, -25, 1.4],
    [378, 54, -60, 1.2],
  ] as const;
  return [
    {
      art: leaves.map(([x, y, turn, size]) => leaf([x, y], turn, size)).join(''),
      lines: grained(5),
    },
    ...orange(196, 150, 70),
    ...lemon(458, 160, -14),
    ...half(320, 134, 92),
    {
      art:
        blossom([250, 206], 0.95, 10) +
        blossom([396, 208], 0.95, 40) +
        blossom([104, 196], 0.8, 0) +
        blossom([548, 200], 0.8, 30),
      lines: grained(4.4),
    },
  ];
}
