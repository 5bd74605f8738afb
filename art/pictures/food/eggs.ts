// Eggs in all styles of the menu.
import { blurred, lit, melted, mottled } from '../kit/light.ts';
import {
  at,
  blob,
  seededRandom,
  clipped,
  line,
  linear,
  oval,
  path,
  radial,
  range,
  round,
  tilt,
  type Piece,
  type Point,
} from '../kit/svg.ts';

/**
 * Draws in local coordinates around 0 0 and lets the outer at move the whole egg to the spot.
 * Parts are listed from back to front: white, browned rim, soft glow, yolk, highlight, so a later
 * part covers an earlier one.
 */
export function friedEgg([x, y]: Point, r: number, seed: number): string {
  // The yolk radius drives the blur, height and highlight below as well, so they keep their
  // proportions. With r = 50 the yolk is 20 wide from its center and the highlight sits 6.4 left
  // of and above that center.
  const yolk = r * 0.4;
  // Shifts the yolk sideways by a whole number from -2 to 2 for whole seeds from 0 up. Seed 3
  // gives 21 % 5 - 2 = -1. A negative seed keeps its sign under % and can move the yolk further
  // left.
  const [yx, yy] = [((seed * 7) % 5) - 2, -r * 0.06];
  // The rim repeats the seed, 0.12 and 9 of the white at slightly smaller radii. Change those
  // arguments in both calls, or the brown line no longer follows the edge.
  return at(
    [x, y],
    {},
    lit(
      { soft: 5, height: 6, grain: 0.08, fine: 0.05, shine: 0.25, cast: 4, seed },
      path(blob(r, r * 0.74, seed, 0.12, 9), '#fffaf0'),
    ),
    path(
      blob(r * 0.98, r * 0.72, seed, 0.12, 9),
      'none',
      'stroke="#e0a659" stroke-width="2.2" opacity=".55"',
    ),
    blurred(2, oval(yx, yy + 3, yolk * 1.12, yolk * 0.86, '#d9963a', 'opacity=".5"')),
    lit(
      { soft: yolk * 0.32, height: yolk * 0.35, cast: 2 },
      oval(
        yx,
        yy,
        yolk,
        yolk * 0.8,
        radial('#ffc928 0, #fba60d .7, #ee8405 1', [0.42, 0.35], 0.65),
      ),
    ),
    oval(
      yx - yolk * 0.32,
      yy - yolk * 0.32,
      yolk * 0.26,
      yolk * 0.13,
      '#fff',
      `opacity=".9" transform="rotate(-24 ${yx - yolk * 0.32} ${yy - yolk * 0.32})"`,
    ),
  );
}

/**
 * An egg fried on both sides, with the yolk under the white. Higher values of `done` make it
 * browner and flatter.
 */
export function turnedEgg([x, y]: Point, r: number, seed: number, done: number): string {
  // One outline serves as the white, as the black shape for the browning and as the rim, so the
  // three line up exactly.
  const white = blob(r, r * 0.74, seed, 0.1, 9);
  const yolk = r * 0.46;
  // Same sideways shift as in friedEgg, so an egg with the same seed has its yolk on the same side
  // whether it is turned or not.
  const [yx, yy] = [((seed * 7) % 5) - 2, -r * 0.06];
  // From done = 0 to 1 the yolk glow fades from 0.75 to 0.3 and the browning rises from 0.35 to
  // 0.7. The yolk height drops from 0.4 to 0.15 of its radius. Nothing clamps done, and above 1.6
  // the height would turn negative.
  return at(
    [x, y],
    {},
    lit(
      { soft: 5, height: 6, grain: 0.1, fine: 0.05, shine: 0.25, cast: 4, seed },
      path(white, '#fffaf0'),
    ),
    blurred(3, oval(yx, yy, yolk * 1.1, yolk * 0.9, '#ffb52e', `opacity="${0.75 - done * 0.45}"`)),
    lit(
      { soft: yolk * 0.4, height: yolk * (0.4 - done * 0.25), shine: 0.5, cast: 0 },
      oval(yx, yy, yolk, yolk * 0.8, radial('#ffd35c 0, #ffdf94 .6, #fff1d2 1', [0.5, 0.45], 0.55)),
    ),
    mottled(
      '#b5691f',
      { fine: 0.05, amount: 0.2 + done * 0.22, edge: 3, opacity: 0.35 + done * 0.35, seed },
      path(white, '#000'),
    ),
    path(white, 'none', 'stroke="#d1903f" stroke-width="2.4" opacity=".6"'),
  );
}

/** A folded omelet with its open side in front, where pieces of the filling are visible. */
export function omelet(
  spot: Point,
  w: number,
  turn: number,
  count: number,
  filling: Piece,
): string {
  // Since w is half the width, the omelet is twice as wide as the argument says. With w = 100, h
  // is 56 and the sheet runs from about -35 to 43 vertically.
  const h = w * 0.56;
  // A closed outline with its widest points at x = -w and w. The S commands mirror the previous
  // control point, which keeps the top and bottom smooth at x = 0 and both halves symmetrical.
  const sheet = `M${-w} ${-h * 0.14}C${-w} ${-h * 0.6} ${-w * 0.5} ${-h * 0.62} 0 ${-h * 0.62}S${w} ${-h * 0.6} ${w} ${-h * 0.14}C${w} ${h * 0.34} ${w * 0.56} ${h * 0.76} 0 ${h * 0.76}S${-w} ${h * 0.34} ${-w} ${-h * 0.14}Z`;
  // The seed is the number of pieces, so two omelets with the same count get the same random
  // sequence for their filling.
  const roll = seededRandom(count);
  const pieces = range(count).map((i) => {
    // Place the pieces from both ends to the middle, which is closest to the viewer.
    const place = (i % 2 ? 1 : -1) * (1 - i / count) * 0.9;
    // Follows the curve of the front edge. For 5 pieces, place runs -0.9, 0.72, -0.54, 0.36,
    // -0.18. The first piece lands at 0.43 h and the last at 0.83 h, between the edge of the upper
    // sheet at 0.76 h and that of the lower one at 0.96 h.
    const front = h * 0.8 * Math.sqrt(1 - place * place * 0.94) + h * 0.04;
    return filling([place * w, front], i, roll);
  });
  // The order makes the fold: lower sheet, filling, upper sheet. The upper sheet hides the inner
  // part of the pieces, so only what sticks out in front stays visible.
  return at(
    spot,
    { turn },
    lit(
      { soft: 4, height: 5, cast: 6 },
      at([0, h * 0.2], {}, path(sheet, '#f4bb37')),
      path(sheet, '#f4bb37'),
    ),
    ...pieces,
    lit(
      { soft: 6, height: 7, grain: 0.06, fine: 0.02, shine: 0.3, cast: 4 },
      path(sheet, '#ffd94f'),
    ),
    clipped(
      sheet,
      blurred(7, at([0, h * 0.2], { scale: 0.7 }, path(sheet, '#ffe98a', 'opacity=".7"'))),
      blurred(
        3,
        line(
          `M${-w * 0.86} ${-h * 0.26}Q0 ${-h * 0.62} ${w * 0.86} ${-h * 0.26}`,
          '#d98f1f',
          7,
          'opacity=".55"',
        ),
      ),
      blurred(
        2.5,
        line(
          `M${-w * 0.5} ${h * 0.1}Q${-w * 0.1} ${-h * 0.12} ${w * 0.44} ${h * 0.06}`,
          '#e8a52c',
          4,
          'opacity=".5"',
        ),
      ),
    ),
    mottled(
      '#c4741d',
      { fine: 0.03, amount: 0.27, edge: 2.6, opacity: 0.6, seed: 6 },
      at([0, -h * 0.02], { scale: 0.9 }, path(sheet, '#000')),
    ),
    blurred(
      1,
      line(
        `M${-w * 0.7} ${-h * 0.12}Q${-w * 0.5} ${-h * 0.3} ${-w * 0.2} ${-h * 0.36}`,
        '#fffbe6',
        4,
        'opacity=".75"',
      ),
    ),
  );
}

/** Scrambled eggs in several colors. */
export const curds =
  (colors = ['#ffdd63', '#fcd24b', '#ffe68c', '#f9c83f']): Piece =>
  (spot, i, roll) =>
    at(
      spot,
      { turn: roll(-30, 30) },
      lit(
        { soft: 6, height: 10, grain: 0.34, fine: 0.045, shine: 0.22, cast: 2.5, seed: i % 9 },
        path(blob(roll(24, 34), roll(15, 20), i + 2, 0.24, 10), roll.pick(colors)),
      ),
    );

const hollandaise = '#fbcb3c';

/** A poached egg with sauce on half a muffin, with a filling in between. */
export function benedict(
  [x, y]: Point,
  r: number,
  seed: number,
  layer: string,
  sauce = hollandaise,
): string {
  const ry = r * tilt;
  const thick = r * 0.34;
  // Starts at the left end of the cut face and goes along its back edge, down the bulging right
  // side, along the front of the base and up the left side. The base is 3 narrower at both ends.
  const muffin = `M${-r} 0A${r} ${ry} 0 0 1 ${r} 0C${r + 5} ${thick * 0.3} ${r + 5} ${thick * 0.8} ${r - 3} ${thick}A${r - 3} ${ry} 0 0 1 ${3 - r} ${thick}C${-r - 5} ${thick * 0.8} ${-r - 5} ${thick * 0.3} ${-r} 0Z`;
  const roll = seededRandom(seed);
  // Uneven places and random sizes keep the drips from looking regular. The odd ones may reach
  // 0.56 r, the even ones at most 0.3 r.
  const drips = [-0.58, -0.24, 0.2, 0.54].map((place, i) => {
    const [length, half] = [roll(0.2, 0.3 + (i % 2) * 0.26) * r, roll(0.07, 0.13) * r];
    const [from, to] = [place * r - half, place * r + half];
    // A drip is wider at the top than at its round end. With r = 60, place -0.58, length 15 and
    // half 6, it narrows from -46.8 to -22.8 at the top to -40.8 to -28.8 at the bottom.
    return `M${round(from - half)} 0L${round(from)} ${round(length)}A${round(half)} ${round(half)} 0 0 0 ${round(to)} ${round(length)}L${round(to + half)} 0Z`;
  });
  // The caller's layer is placed between the muffin and the egg, inside the moved group, so it
  // must be drawn around 0 0 and not around the spot. The drips start at y = 0, behind the lower
  // part of the sauce blob, and melted gets both together so that they flow into one shape.
  return at(
    [x, y],
    {},
    lit(
      { soft: 6, height: 8, grain: 0.16, fine: 0.1, cast: 6, seed },
      path(muffin, linear('#d9a050 0, #f8e3b4 .74, #f4d79c .86, #c98a3e 1')),
    ),
    oval(0, 0, r * 0.95, ry * 0.94, '#eec583'),
    mottled(
      '#a5611c',
      { fine: 0.1, amount: 0.42, edge: 4, opacity: 0.6, seed },
      oval(0, 0, r * 0.95, ry * 0.94, '#000'),
    ),
    layer,
    lit({ soft: 8, height: 10, cast: 4 }, oval(0, -r * 0.16, r * 0.74, r * 0.56, '#fffaf0')),
    lit(
      { soft: 7, height: 12, shine: 0.7, cast: 3 },
      melted(
        4,
        path(
          blob(r * 0.76, r * 0.52, seed, 0.05, 10),
          sauce,
          `transform="translate(0 ${-r * 0.24})"`,
        ),
        path(drips.join(''), sauce),
      ),
    ),
    blurred(
      0.8,
      oval(-r * 0.3, -r * 0.5, r * 0.2, r * 0.07, '#fff', 'opacity=".85" transform="rotate(-14)"'),
    ),
  );
}
