import { lit, mottled } from '../kit/light.ts';
import {
  at,
  blob,
  clipped,
  line,
  linear,
  path,
  range,
  round,
  through,
  type Point,
} from '../kit/svg.ts';

/** A wavy strip from its left end at x, y. */
export function bacon(x: number, y: number, length: number, turn: number, seed: number): string {
  const wave = (offset: number, i: number): Point => [
    (i / 14) * length,
    Math.sin(i * 1.05 + seed) * 3.6 + offset + Math.sin(i * 2.3 + seed) * 0.9,
  ];
  const strip = (from: number, to: number) =>
    through([...range(15).map((i) => wave(from, i)), ...range(15).map((i) => wave(to, 14 - i))]);
  const streak = (offset: number, colour: string, width: number) =>
    line(
      through(
        range(15).map((i) => wave(offset + Math.sin(i * 0.8 + seed * 2) * 1.6, i)),
        false,
      ),
      colour,
      width,
    );
  const shadows = range(15)
    .filter((i) => Math.sin(i * 1.05 + seed) > 0.55)
    .map((i) =>
      path(`M${round((i / 14) * length - 6)} -16h12v32h-12z`, '#4b0f05', 'opacity=".22"'),
    );
  return at(
    [x, y],
    { turn },
    lit(
      { soft: 3, height: 6, grain: 0.22, fine: 0.05, shine: 0.5, cast: 4, seed },
      path(strip(-12, 12), '#a5341a'),
      clipped(
        strip(-12, 12),
        streak(-8, '#f0b183', 4.5),
        streak(1.5, '#e89a6b', 4),
        streak(9.5, '#f3bd90', 3),
        ...shadows,
      ),
    ),
  );
}

export function sausage(x: number, y: number, length: number, turn: number, seed = 1): string {
  const h = length / 2;
  const shape = `M${-h} 2C${-h} -13 ${-h + 12} -15 ${-h + 18} -15Q0 -21 ${h - 18} -15C${h - 8} -15 ${h} -12 ${h} 2S${h - 8} 15 ${h - 18} 14Q0 9 ${-h + 18} 15C${-h + 8} 15 ${-h} 12 ${-h} 2Z`;
  return at(
    [x, y],
    { turn },
    lit({ soft: 5.5, height: 12, grain: 0.12, shine: 0.8, cast: 5, seed }, path(shape, '#a14f22')),
    mottled(
      '#4d1b06',
      { fine: '.03 .09', amount: 0.42, edge: 4, opacity: 0.65, seed },
      path(shape, '#000'),
    ),
  );
}

/** A steak cut into slices, pink inside. */
export function steak(x: number, y: number, turn: number): string {
  const cuts = range(6).map((i) =>
    at(
      [-62 + i * 25, Math.sin(i) * 3],
      { turn: 12 },
      lit(
        { soft: 3, height: 5, grain: 0.25, fine: 0.1, shine: 0.35, cast: 4, seed: i },
        path('M-13 -26Q0 -36 13 -27L17 24Q4 36 -11 27Z', '#5d2a14'),
      ),
      path(
        'M-9 -19Q-3 -24 2 -20L7 21Q1 27 -6 21Z',
        linear('#a24a33 0, #d4604f .3, #dd6c5c .7, #9c4630 1'),
      ),
      mottled(
        '#f0a08c',
        { fine: '.2 .04', amount: 0.36, edge: 5, opacity: 0.6, seed: i },
        path('M-8 -17Q-3 -21 1 -18L6 19Q1 24 -5 19Z', '#000'),
      ),
    ),
  );
  return at([x, y], { turn }, ...cuts);
}

/** Thin slices in folds. */
export function folds(
  x: number,
  y: number,
  r: number,
  colours: readonly string[],
  seed = 3,
): string {
  return at(
    [x, y],
    {},
    ...range(5).map((i) =>
      at(
        [(i - 2) * r * 0.4, Math.abs(i - 2) * -r * 0.06 + (i % 2) * 4],
        { turn: (i - 2) * 10 },
        lit(
          { soft: 2.5, height: 5, shine: 0.35, cast: 2.5 },
          path(
            blob(r * 0.42, r * 0.24, seed + i, 0.16, 8),
            colours[i % colours.length] ?? '#e58f86',
          ),
        ),
      ),
    ),
  );
}
