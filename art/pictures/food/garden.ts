// Fruit, vegetables and leaves.
import { lit, mottled } from '../kit/light.ts';
import {
  at,
  blob,
  chance,
  faded,
  line,
  oval,
  path,
  radial,
  range,
  round,
  strewn,
  type Point,
} from '../kit/svg.ts';

export function blueberry(x: number, y: number, r = 9): string {
  return at(
    [x, y],
    {},
    lit({ soft: r * 0.34, height: r * 0.5, cast: 2.5 }, oval(0, 0, r, r * 0.94, '#43528f')),
    oval(-r * 0.3, -r * 0.4, r * 0.42, r * 0.24, '#b9c8ee', 'opacity=".6"'),
    path(
      `M${-r * 0.3} ${-r * 0.02}l${r * 0.2} ${-r * 0.16}l${r * 0.16} ${-r * 0.2}l${r * 0.16} ${r * 0.2}l${r * 0.22} ${r * 0.14}l${-r * 0.2} ${r * 0.14}l${-r * 0.14} ${r * 0.2}l${-r * 0.18} ${-r * 0.2}z`,
      '#1c2450',
    ),
  );
}

export function raspberry(x: number, y: number, r = 10, turn = 0): string {
  const beads = strewn(13, r * 0.78, r * 0.84, 3).map(([bx, by]) =>
    oval(bx, by, r * 0.29, r * 0.28, radial('#f0627a 0, #cf2348 .7, #a5123a 1', [0.35, 0.3], 0.7)),
  );
  return at(
    [x, y],
    { turn },
    lit(
      { soft: 2, height: 3, shine: 0.4, cast: 2.5 },
      oval(0, 0, r * 0.9, r * 0.95, '#a8143a'),
      ...beads,
    ),
  );
}

/** Half a strawberry, its cut side up. */
export function strawberry(x: number, y: number, size = 1, turn = 0): string {
  const shape = 'M0 -13C9 -18 17 -12 16 -2C15 9 7 18 0 21C-7 18 -15 9 -16 -2C-17 -12 -9 -18 0 -13Z';
  return at(
    [x, y],
    { turn, scale: size },
    lit({ soft: 3, height: 5, shine: 0.4, cast: 3 }, path(shape, '#d5202b')),
    at(
      [0, 0.5],
      { scale: 0.8 },
      path(shape, radial('#ffd9c9 0, #ff8f80 .35, #ee3f3f 1', [0.5, 0.4], 0.6)),
    ),
    ...[-50, -22, 8, 35, 62].map((angle) =>
      at([0, -13], { turn: angle }, path('M0 0C4 -4 4 -9 0 -13C-4 -9 -4 -4 0 0Z', '#5d9a35')),
    ),
  );
}

/** A round slice of a citrus fruit, lying on the table. */
export function citrus(
  x: number,
  y: number,
  r: number,
  [peel, flesh]: readonly [string, string] = lemonColours,
  flat = true,
): string {
  const wedges = range(9).map((i) => {
    const a = (i / 9) * Math.PI * 2;
    const p = (reach: number, by: number): string =>
      `${round(Math.cos(a + by) * r * reach)} ${round(Math.sin(a + by) * r * reach)}`;
    return path(
      `M${p(0.1, 0)}L${p(0.78, -0.29)}Q${p(0.9, 0)} ${p(0.78, 0.29)}Z`,
      flesh,
      `stroke="${flesh}" stroke-width="1.500" stroke-linejoin="round"`,
    );
  });
  return at(
    [x, y],
    {},
    lit(
      { soft: 1.5, height: 2, shine: 0.3, cast: 2.5 },
      at(
        [0, 0],
        { flat },
        oval(0, 0, r, r, peel),
        oval(0, 0, r * 0.91, r * 0.91, '#fff6dc'),
        ...wedges,
      ),
    ),
  );
}
export const lemonColours = ['#f2c11f', '#fbe06a'] as const;
export const orangeColours = ['#ef8a17', '#ffab3c'] as const;

const leafShapes = {
  spinach: 'M0 0C-13 -8 -15 -26 0 -40C15 -26 13 -8 0 0Z',
  arugula:
    'M0 0C-3 -6 -9 -6 -10 -12C-5 -12 -4 -16 -11 -21C-8 -24 -4 -22 -5 -27C-8 -34 -3 -42 0 -42S8 -34 5 -27C4 -22 8 -24 11 -21C4 -16 5 -12 10 -12C9 -6 3 -6 0 0Z',
  kale: 'M0 0C-6 -3 -8 -2 -11 -7C-16 -8 -13 -13 -16 -17C-20 -20 -14 -24 -15 -28C-16 -33 -9 -33 -7 -38C-3 -43 3 -43 7 -38C9 -33 16 -33 15 -28C14 -24 20 -20 16 -17C13 -13 16 -8 11 -7C8 -2 6 -3 0 0Z',
  herb: 'M0 0C-5 -4 -6 -12 0 -18C6 -12 5 -4 0 0Z',
};
export type Leaf = keyof typeof leafShapes;

const greens = ['#5f9a3c', '#4b8433', '#78ad4a', '#3e7330'];

export function leaf(
  [x, y]: Point,
  kind: Leaf,
  turn: number,
  scale = 1,
  colour = '#5f9a3c',
): string {
  const height = kind === 'herb' ? 18 : 40;
  return at(
    [x, y],
    { turn, scale },
    lit(
      { soft: 2.6, height: 4.5, grain: 0.3, fine: 0.07, shine: 0.18, cast: 2.2 },
      path(leafShapes[kind], colour),
    ),
    line(`M0 0Q1.500 ${-height / 2} 0 ${-height * 0.9}`, '#cfe0a0', 1.2, 'opacity=".8"'),
  );
}

export function leaves(
  x: number,
  y: number,
  rx: number,
  ry: number,
  count: number,
  kind: Leaf,
  seed: number,
  scale = 1,
  colours: readonly string[] = greens,
): string {
  const roll = chance(seed);
  return at(
    [x, y],
    {},
    ...strewn(count, rx, ry, seed).map((spot) =>
      leaf(spot, kind, roll(-160, 160), scale * roll(0.8, 1.15), roll.pick(colours)),
    ),
  );
}

/** A cube or chunk with a browned skin, as of potato or squash. */
export function chunk(
  [x, y]: Point,
  r: number,
  seed: number,
  colours: readonly [string, string],
): string {
  return at(
    [x, y],
    { turn: (seed * 47) % 90 },
    lit(
      { soft: 2.6, height: 5, shine: 0.25, cast: 3 },
      path(blob(r, r * 0.84, seed, 0.13, 6), colours[0]),
    ),
    mottled(
      colours[1],
      { fine: 0.06, amount: 0.46, edge: 4, opacity: 0.75, seed },
      path(blob(r * 0.98, r * 0.82, seed, 0.13, 6), '#000'),
    ),
  );
}
export const potato = ['#f2c25e', '#a85a17'] as const;
export const squash = ['#f08a1f', '#a8440a'] as const;

export const chunks = (
  x: number,
  y: number,
  rx: number,
  ry: number,
  count: number,
  r: number,
  seed: number,
  colours: readonly [string, string] = potato,
): string =>
  at(
    [x, y],
    {},
    ...strewn(count, rx, ry, seed).map((spot, i) =>
      chunk(spot, r * (0.85 + (i % 4) * 0.1), seed + i, colours),
    ),
  );

export function tomato(x: number, y: number, r = 11, turn = 0): string {
  return at(
    [x, y],
    { turn },
    lit({ soft: r * 0.3, height: r * 0.4, shine: 0.6, cast: 3 }, oval(0, 0, r, r * 0.8, '#d93a22')),
    oval(0, 0, r * 0.8, r * 0.6, '#f2694a'),
    ...[0, 120, 240].map((a) =>
      at([0, 0], { turn: a }, oval(0, -r * 0.34, r * 0.2, r * 0.16, '#f9b25f')),
    ),
  );
}

export function mushroom(x: number, y: number, scale = 1, turn = 0): string {
  return at(
    [x, y],
    { turn, scale },
    lit(
      { soft: 2, height: 4, cast: 2.5 },
      path('M-13 0C-13 -14 13 -14 13 0C13 4 6 3 4 2V12Q0 15 -4 12V2C-6 3 -13 4 -13 0Z', '#e8cda4'),
    ),
    line('M-10 -1C-9 -9 9 -9 10 -1', '#96683b', 2.4, 'opacity=".8"'),
  );
}

/** A bent strip of pepper or onion. */
export const strip = (x: number, y: number, colour: string, turn = 0, scale = 1): string =>
  at(
    [x, y],
    { turn, scale },
    lit({ soft: 1.6, height: 4, shine: 0.4, cast: 2 }, line('M-12 3Q0 -8 12 3', colour, 5.5)),
  );

export const chives = (
  x: number,
  y: number,
  rx: number,
  ry: number,
  count: number,
  seed = 4,
): string => {
  const roll = chance(seed);
  return at(
    [x, y],
    {},
    ...strewn(count, rx, ry, seed).map((spot) =>
      at(
        spot,
        { turn: roll(0, 180) },
        path('M-3 -1.300H3V1.300H-3Z', roll.pick(['#4f8a30', '#6ba544', '#3f7426'])),
      ),
    ),
  );
};

export function avocado(x: number, y: number, scale = 1, turn = 0): string {
  const shape = 'M0 -30C9 -30 11 -14 17 -3C25 13 16 28 0 28S-25 13 -17 -3C-11 -14 -9 -30 0 -30Z';
  return at(
    [x, y],
    { turn, scale },
    lit({ soft: 3, height: 4, cast: 4 }, path(shape, '#3f5a23')),
    at([0, 0], { scale: 0.9 }, path(shape, radial('#f6eda0 0, #e6e27c .5, #a3bf4b 1'))),
    lit({ soft: 3, height: 6, shine: 0.6, cast: 1.5 }, oval(0, 9, 10, 10.5, '#8d5424')),
  );
}

export const pecan = (x: number, y: number, turn: number, scale = 1): string =>
  at(
    [x, y],
    { turn, scale },
    lit({ soft: 2.2, height: 5, shine: 0.3, cast: 2.5 }, oval(0, 0, 13, 7, '#95501f')),
    line('M-11 0H11M-8 -3Q0 -6 8 -3M-8 3Q0 6 8 3', '#5b2a0b', 1.3, 'opacity=".8"'),
  );

export const seeds = (
  x: number,
  y: number,
  rx: number,
  ry: number,
  count: number,
  colours: readonly string[],
  seed = 8,
): string => {
  const roll = chance(seed);
  return at(
    [x, y],
    {},
    ...strewn(count, rx, ry, seed).map((spot) =>
      at(
        spot,
        { turn: roll(0, 180) },
        oval(0, 0.8, 2.6, 1.7, '#4a210a', 'opacity=".3"'),
        oval(0, 0, 2.5, 1.5, roll.pick(colours)),
      ),
    ),
  );
};

export const ice = (x: number, y: number, s: number, turn: number): string =>
  faded(
    0.75,
    at(
      [x, y],
      { turn },
      path(
        `M${-s} ${-s * 0.8}Q${-s} ${-s} ${-s * 0.8} ${-s}H${s * 0.8}Q${s} ${-s} ${s} ${-s * 0.8}V${s * 0.8}Q${s} ${s} ${s * 0.8} ${s}H${-s * 0.8}Q${-s} ${s} ${-s} ${s * 0.8}Z`,
        '#fff',
        'opacity=".45"',
      ),
      line(`M${-s * 0.7} ${s * 0.6}V${-s * 0.7}H${s * 0.6}`, '#fff', 2),
    ),
  );
