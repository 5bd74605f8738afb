// Meat and fish.
import { blurred, lit, mottled } from '../kit/light.ts';
import {
  at,
  blob,
  clipped,
  faded,
  line,
  oval,
  linear,
  path,
  range,
  round,
  smoothPath,
  type Point,
} from '../kit/svg.ts';

/** A strip of bacon. The spot is its left end. */
export function bacon(spot: Point, length: number, turn: number, seed: number, wide = 1): string {
  // i runs from 0 to 14 and covers the full length. Dividing by wide cancels the scale that
  // follows: a length of 86 at wide 0.9 becomes 95.6 here and 86 again in the picture.
  const wave = (offset: number, i: number): Point => [
    (i / 14) * (length / wide),
    Math.sin(i * 1.05 + seed) * 3.6 + offset + Math.sin(i * 2.3 + seed) * 0.9,
  ];
  // The top edge runs left to right and the bottom edge back from right to left, so the 30 points
  // form one closed outline. Without the reversed index it would cross itself.
  const strip = (from: number, to: number) =>
    smoothPath([...range(15).map((i) => wave(from, i)), ...range(15).map((i) => wave(to, 14 - i))]);
  const streak = (offset: number, color: string, width: number) =>
    line(
      smoothPath(
        range(15).map((i) => wave(offset + Math.sin(i * 0.8 + seed * 2) * 1.6, i)),
        false,
      ),
      color,
      width,
    );
  // Dark ovals sit where the main sine of the wave is above 0.4, in step with the bends. They are
  // taller than the strip, so they need the clip below.
  const folds = range(15)
    .filter((i) => Math.sin(i * 1.05 + seed) > 0.4)
    .map((i) => oval((i / 14) * (length / wide), 0, 6, 17, '#5a1206', 'opacity=".3"'));
  return at(
    spot,
    { turn, scale: wide },
    lit(
      { soft: 3, height: 6, grain: 0.22, fine: 0.05, shine: 0.5, cast: 4, seed },
      path(strip(-12, 12), '#b23a1e'),
      clipped(
        strip(-12, 12),
        streak(-8, '#f6bf94', 4.5),
        streak(1.5, '#efa87c', 3.5),
        streak(9.5, '#f3bd90', 3),
        blurred(2.5, ...folds),
      ),
    ),
  );
}

/** A sausage with twisted ends and grill marks. */
export function sausage(spot: Point, length: number, turn: number, seed: number, wide = 1): string {
  // Half the length, with the scale divided out. The outline puts points 24 units in from both
  // ends, so h has to stay above 24 or they cross over.
  const h = length / wide / 2;
  const shape = `M${-h - 5} -2L${-h + 2} -4C${-h + 6} -15 ${-h + 16} -17 ${-h + 24} -17Q0 -22 ${h - 24} -17C${h - 16} -17 ${h - 6} -15 ${h - 2} -4L${h + 5} -2V5L${h - 2} 4C${h - 6} 14 ${h - 16} 16 ${h - 24} 15Q0 9 ${-h + 24} 15C${-h + 16} 16 ${-h + 6} 14 ${-h + 2} 4L${-h - 5} 5Z`;
  const marks = range(Math.round(h / 11)).map((i) => {
    // Spaces the marks evenly from -h + 26 to h - 26. A length of 78 at wide 0.9 gives h = 43.3
    // and 4 marks, 11.6 apart. Math.max prevents a division by zero when there is one mark.
    const x = -h + 26 + (i * (2 * h - 52)) / Math.max(1, Math.round(h / 11) - 1);
    return line(`M${round(x + 5)} -20L${round(x - 5)} 18`, '#6b2a0c', 4.5, 'opacity=".55"');
  });
  return at(
    spot,
    { turn, scale: wide },
    lit(
      { soft: 6, height: 12, grain: 0.05, shine: 0.7, cast: 5, seed },
      path(shape, '#cf7636'),
      clipped(shape, blurred(1.2, ...marks)),
    ),
    mottled(
      '#9a4515',
      { fine: '.02 .05', amount: 0.42, edge: 2.2, opacity: 0.5, seed },
      path(shape, '#000'),
    ),
  );
}

/** Colors from the crust to the center. */
export const mediumRare = ['#8f3f2a', '#d9604e', '#e57565'] as const;
export const medium = ['#8a4a30', '#bd6a52', '#d98772'] as const;
export const wellDone = ['#6d3d24', '#8d5a3a', '#9c6a48'] as const;

/** A grilled steak, cut into slices that fan out to the right. */
export function steak(
  [x, y]: Point,
  scale: number,
  turn: number,
  [rim, flesh, heart]: readonly [string, string, string] = mediumRare,
): string {
  const whole = 'M-17 -38Q0 -50 19 -39Q27 0 20 38Q2 50 -15 39Q-24 0 -17 -38Z';
  // Smaller than the whole slice, so a border of crust stays visible around it.
  const inside = 'M-4 -32Q8 -38 14 -31Q20 0 15 30Q7 36 -3 31Q2 0 -4 -32Z';
  // The slices are 31 apart but about 44 wide, so a later one lies over the right edge of the one
  // before. The turn grows from -6 to 9 degrees.
  const slices = range(6).map((i) =>
    at(
      [-78 + i * 31, Math.sin(i * 2) * 3],
      { turn: i * 3 - 6 },
      lit(
        { soft: 4, height: 7, grain: 0.25, fine: 0.07, shine: 0.4, cast: 5, seed: i },
        path(whole, '#6b3218'),
      ),
      blurred(
        1,
        path(inside, linear(`${rim} 0, ${flesh} .25, ${heart} .5, ${flesh} .75, ${rim} 1`)),
      ),
      mottled(
        '#f6b3a0',
        { fine: '.12 .03', amount: 0.4, edge: 4, opacity: 0.55, seed: i },
        path(inside, '#000'),
      ),
    ),
  );
  return at([x, y], { turn, scale }, ...slices);
}

/** Thin, overlapping slices that hang over the edge of the bread. `grain` is for fish. */
export function folds([x, y]: Point, r: number, colors: readonly string[], grain?: string): string {
  // Offsets as fractions of r, then the turn in degrees. Sideways, the slices reach about 0.42 +
  // 0.62 = 1.04 times r, a little beyond the bread.
  const slices = [
    [-0.42, -0.06, -14],
    [0.42, -0.04, 12],
    [-0.16, 0.16, -4],
    [0.24, 0.2, 6],
  ].map(([dx = 0, dy = 0, turn = 0], i) => {
    const shape = blob(r * 0.62, r * 0.36, i + 5, 0.07, 15);
    // Bent lines across the slice, which are drawn further down if grain has a color.
    const muscle = [-0.3, -0.1, 0.1, 0.3].map((from) =>
      line(
        `M${from * r} ${-0.3 * r}Q${(from + 0.16) * r} 0 ${from * r} ${0.34 * r}`,
        grain ?? '',
        r * 0.022,
      ),
    );
    return at(
      [dx * r, dy * r],
      { turn },
      lit(
        { soft: 2, height: 4, grain: 0.12, fine: 0.03, shine: 0.25, cast: 2.5 },
        path(shape, colors[i % colors.length] ?? ''),
      ),
      grain ? clipped(shape, faded(0.7, ...muscle)) : '',
      line(shape, '#fff', 1.2, 'opacity=".4"'),
    );
  });
  return at([x, y], {}, ...slices);
}
