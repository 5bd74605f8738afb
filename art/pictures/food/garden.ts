// Fruit, vegetables, nuts and leaves.
import { blurred, lit, mottled } from '../kit/light.ts';
import {
  at,
  blob,
  heap,
  line,
  linear,
  oval,
  path,
  radial,
  range,
  round,
  type Piece,
  type Point,
} from '../kit/svg.ts';

/**
 * The dark star is drawn in units of the radius and enlarged by scale: r, so it reaches from -0.4
 * r to 0.4 r. With the default r of 9 it is 7.2 wide.
 */
export const blueberry = ([x, y]: Point, r = 9): string =>
  at(
    [x, y],
    {},
    lit({ soft: r * 0.34, height: r * 0.5, cast: 2.5 }, oval(0, 0, r, r * 0.94, '#43528f')),
    oval(-r * 0.3, -r * 0.4, r * 0.42, r * 0.24, '#b9c8ee', 'opacity=".6"'),
    at(
      [r * 0.12, 0],
      { scale: r },
      path('M-.4 0L-.16 -.18L0 -.4L.16 -.18L.4 0L.16 .18L0 .4L-.16 .18Z', '#1c2450'),
    ),
  );

/**
 * The beads come from a heap with a fixed seed, so berries of equal size have the same pattern and
 * only turn makes them look different. The dark oval behind closes the gaps between beads.
 */
export function raspberry(spot: Point, r = 10, turn = 0): string {
  const bead = radial('#f5758a 0, #d42a50 .7, #a5123a 1', [0.35, 0.3], 0.7);
  return at(
    spot,
    { turn },
    lit(
      { soft: 2, height: 3, shine: 0.4, cast: 2.5 },
      oval(0, 0, r * 0.9, r * 0.95, '#a8143a'),
      heap({ at: [0, 0], size: [r * 0.78, r * 0.84], count: 13, seed: 3 }, ([x, y]) =>
        oval(x, y, r * 0.29, r * 0.28, bead),
      ),
    ),
  );
}

/** Half a strawberry with its cut side up. */
export function strawberry(spot: Point, scale = 1, turn = 0): string {
  // The notch at the top is at 0 -13, where the sepals are attached below. Move both together.
  const half = 'M0 -13C9 -18 17 -12 16 -2C15 9 7 18 0 21C-7 18 -15 9 -16 -2C-17 -12 -9 -18 0 -13Z';
  // Drawn from its base at 0 0 upward, so turning it swings the tip while the base stays in place.
  const sepal = path('M0 0C4 -4 4 -9 0 -13C-4 -9 -4 -4 0 0Z', '#6ba63c');
  // The same outline at 0.8 forms the cut face and leaves a red rim. Its bottom tip moves from 21
  // to 0.8 * 21 + 0.5 = 17.3.
  return at(
    spot,
    { turn, scale },
    lit({ soft: 3, height: 5, shine: 0.4, cast: 3 }, path(half, '#d5202b')),
    at(
      [0, 0.5],
      { scale: 0.8 },
      path(half, radial('#ffe3d6 0, #ff8f80 .38, #ee3f3f 1', [0.5, 0.4], 0.6)),
    ),
    ...[-50, -22, 8, 35, 62].map((angle) => at([0, -13], { turn: angle }, sepal)),
  );
}

/**
 * The order is peel, then flesh, as citrus unpacks it. Without as const the type would be
 * string[], which does not fit the pair that citrus expects.
 */
export const lemonColors = ['#f2c11f', '#fbe06a'] as const;
export const orangeColors = ['#ef8a17', '#ffab3c'] as const;

/** A round slice of a citrus fruit, on the table or on the rim of a glass. */
export function citrus(
  spot: Point,
  r: number,
  [peel, flesh]: readonly [string, string] = lemonColors,
  flat = true,
): string {
  // Nine wedges are 40 degrees apart and about 33 degrees wide, since 0.29 radians on either side
  // is 16.6 degrees. The pale oval behind shows through the gaps as the membranes.
  const wedges = range(9).map((i) => {
    const a = (i / 9) * Math.PI * 2;
    // Gives a point at a fraction of the radius, turned by some radians from the middle of the
    // wedge. For r = 20 and the first wedge, p(0.78, -0.29) is about 14.9 -4.5.
    const p = (reach: number, by: number): string =>
      `${round(Math.cos(a + by) * r * reach)} ${round(Math.sin(a + by) * r * reach)}`;
    // The curve does not reach its control point at 0.9 r. It bulges to about 0.82 r, which leaves
    // a pale ring inside the peel.
    return `M${p(0.1, 0)}L${p(0.78, -0.29)}Q${p(0.9, 0)} ${p(0.78, 0.29)}Z`;
  });
  // The slice is flattened inside lit, so the light is applied to the shape as it finally appears.
  // The wedges are joined to a single path, and their stroke in the flesh color rounds the
  // corners.
  return at(
    spot,
    {},
    lit(
      { soft: 1.5, height: 2, shine: 0.3, cast: 2.5 },
      at(
        [0, 0],
        { flat },
        oval(0, 0, r, r, peel),
        oval(0, 0, r * 0.91, r * 0.91, '#fff6dc'),
        path(
          wedges.join(''),
          flesh,
          `stroke="${flesh}" stroke-width="1.5" stroke-linejoin="round"`,
        ),
      ),
    ),
  );
}

/**
 * The shapes start at the stalk at 0 0 and grow upward to negative y. The herb is 18 tall and the
 * others 40 to 42. Both leaf and leaves rely on these heights, so a new shape of another size
 * needs its own numbers there.
 */
const leafShapes = {
  spinach: 'M0 0C-13 -8 -15 -26 0 -40C15 -26 13 -8 0 0Z',
  arugula:
    'M0 0C-3 -6 -9 -6 -10 -12C-5 -12 -4 -16 -11 -21C-8 -24 -4 -22 -5 -27C-8 -34 -3 -42 0 -42S8 -34 5 -27C4 -22 8 -24 11 -21C4 -16 5 -12 10 -12C9 -6 3 -6 0 0Z',
  kale: 'M0 0C-6 -3 -8 -2 -11 -7C-16 -8 -13 -13 -16 -17C-20 -20 -14 -24 -15 -28C-16 -33 -9 -33 -7 -38C-3 -43 3 -43 7 -38C9 -33 16 -33 15 -28C14 -24 20 -20 16 -17C13 -13 16 -8 11 -7C8 -2 6 -3 0 0Z',
  herb: 'M0 0C-5 -4 -6 -12 0 -18C6 -12 5 -4 0 0Z',
};
const greens = ['#6ea943', '#589a3a', '#8abd52', '#4a8a35'];

export function leaf(
  spot: Point,
  kind: keyof typeof leafShapes,
  turn: number,
  scale = 1,
  color = '#6ea943',
): string {
  // The vein stops short of the tip: at 16 of 18 for the herb, at 36 of 40 or more for the other
  // kinds.
  const tip = kind === 'herb' ? -16 : -36;
  return at(
    spot,
    { turn, scale },
    lit(
      { soft: 3, height: 4, grain: 0.15, fine: 0.07, shine: 0.2, cast: 2.2 },
      path(leafShapes[kind], color),
    ),
    line(`M0 0Q1.5 ${tip / 2} 0 ${tip}`, '#dcebb2', 1.2, 'opacity=".8"'),
  );
}

/** Leaves at random angles. */
export const leaves =
  (kind: keyof typeof leafShapes, scale = 1, colors = greens): Piece =>
  ([x, y], _i, roll) => {
    // In degrees, as at takes it, while Math.sin and Math.cos need radians. That is why it is
    // converted next.
    const turn = roll(-170, 170);
    // A leaf is drawn from its stalk, so move it to center it on the spot.
    const [sin, cos] = [Math.sin((turn * Math.PI) / 180), Math.cos((turn * Math.PI) / 180)];
    // About half the height of the shape, which is the distance from the stalk to the center of
    // the leaf.
    const half = (kind === 'herb' ? 9 : 20) * scale;
    // Moves the stalk back by half a leaf against its direction. At turn 90 and half 20 the stalk
    // is 20 to the left of the spot and the leaf points right across it. The random size is not
    // part of half, so a leaf can be off center by up to 15 percent of it.
    return leaf(
      [x - sin * half, y + cos * half],
      kind,
      turn,
      scale * roll(0.85, 1.15),
      roll.pick(colors),
    );
  };

/** Browned chunks, such as potato or squash. */
export const chunks =
  (r: number, [flesh, crust]: readonly [string, string]): Piece =>
  (spot, i, roll) => {
    // The piece index shapes the outline, so neighbors differ even when their random sizes are
    // close.
    const shape = blob(r * roll(0.85, 1.1), r * roll(0.72, 0.9), i + 3, 0.12, 6);
    // The crust is spotted over the same outline at 0.96, which keeps the browning just inside the
    // edge. With a radius of 20 it ends at 19.2.
    return at(
      spot,
      { turn: roll(-60, 60) },
      lit({ soft: 3, height: 6, shine: 0.25, cast: 3 }, path(shape, flesh)),
      mottled(
        crust,
        { fine: 0.05, amount: 0.42, edge: 3, opacity: 0.65, seed: i },
        at([0, 0], { scale: 0.96 }, path(shape, '#000')),
      ),
    );
  };
/**
 * The order is flesh, then crust, as chunks unpacks it.
 */
export const potato = ['#fbc650', '#bd6a1c'] as const;
export const squash = ['#f6931f', '#ae4a0c'] as const;

/** Half a small tomato. */
export const tomato = (spot: Point, r = 11, turn = 0): string =>
  at(
    spot,
    { turn },
    lit(
      { soft: r * 0.3, height: r * 0.4, shine: 0.6, cast: 3 },
      oval(0, 0, r, r * 0.82, '#dc3b22'),
    ),
    oval(0, 0, r * 0.82, r * 0.64, '#f4725a'),
    ...[0, 120, 240].map((a) =>
      at([0, 0], { turn: a }, oval(0, -r * 0.36, r * 0.2, r * 0.15, '#fbbd6a')),
    ),
  );

/**
 * Cap and stem are one path, so they are lit as one piece without a seam. The dark arc peaks at y
 * = -7, inside the top of the cap at -10.5.
 */
export const mushroom = (spot: Point, scale = 1, turn = 0): string =>
  at(
    spot,
    { turn, scale },
    lit(
      { soft: 2, height: 4, cast: 2.5 },
      path('M-13 0C-13 -14 13 -14 13 0C13 4 6 3 4 2V12Q0 15 -4 12V2C-6 3 -13 4 -13 0Z', '#eed6b0'),
    ),
    line('M-10 -1C-9 -9 9 -9 10 -1', '#96683b', 2.4, 'opacity=".8"'),
  );

/** A bent strip of pepper or onion. */
export const strip = (spot: Point, color: string, turn = 0, scale = 1): string =>
  at(
    spot,
    { turn, scale },
    lit({ soft: 1.6, height: 4, shine: 0.4, cast: 2 }, line('M-12 3Q0 -8 12 3', color, 5.5)),
  );

export function avocado(spot: Point, scale = 1, turn = 0): string {
  // Narrow at the top and wide at the bottom, with 0 0 near the middle. The copy at 0.9 shrinks
  // toward that point and leaves skin visible all around.
  const half = 'M0 -30C9 -30 11 -14 17 -3C25 13 16 28 0 28S-25 13 -17 -3C-11 -14 -9 -30 0 -30Z';
  // The flesh ends at 25.2 below the center and the pit at 19.5, so the pit stays inside with a
  // margin.
  return at(
    spot,
    { turn, scale },
    lit({ soft: 3, height: 4, cast: 4 }, path(half, '#3f5a23')),
    at([0, 0], { scale: 0.9 }, path(half, radial('#fbf2ae 0, #e9e580 .5, #a9c650 1'))),
    lit({ soft: 3, height: 6, shine: 0.6, cast: 1.5 }, oval(0, 9, 10, 10.5, '#8d5424')),
  );
}

/**
 * The groove and the two side ridges are subpaths of one line, so they share color and width.
 */
export const pecan = (spot: Point, turn: number, scale = 1): string =>
  at(
    spot,
    { turn, scale },
    lit({ soft: 2.2, height: 5, shine: 0.3, cast: 2.5 }, oval(0, 0, 13, 7, '#a0581f')),
    line('M-11 0H11M-8 -3Q0 -6 8 -3M-8 3Q0 6 8 3', '#5b2a0b', 1.3, 'opacity=".8"'),
  );

/**
 * The rectangle is centered on 0 0 and looks the same after half a turn, so angles from 0 to 180
 * cover every direction.
 */
export const chive: Piece = (spot, _i, roll) =>
  at(
    spot,
    { turn: roll(0, 180) },
    path('M-3 -1.3H3V1.3H-3Z', roll.pick(['#4f8a30', '#6ba544', '#3f7426'])),
  );

/**
 * Takes any number of colors and returns a Piece that picks one for each seed. The translucent
 * oval is 0.8 lower and slightly larger, so about 1 unit of it shows as a shadow.
 */
export const seed =
  (...colors: string[]): Piece =>
  (spot, _i, roll) =>
    at(
      spot,
      { turn: roll(0, 180) },
      oval(0, 0.8, 2.6, 1.7, '#4a210a', 'opacity=".3"'),
      oval(0, 0, 2.5, 1.5, roll.pick(colors)),
    );

/**
 * Drawn 20 wide around its center. The bright line runs 2.5 inside the upper left edges and the
 * fainter one 2 inside the lower right, which suggests thickness without lit.
 */
export const ice = (spot: Point, scale: number, turn: number): string =>
  at(
    spot,
    { turn, scale },
    path(
      'M-10 -6.5Q-10 -10 -6.5 -10H6.500Q10 -10 10 -6.500V6.500Q10 10 6.5 10H-6.500Q-10 10 -10 6.500Z',
      linear('#fff 0 .62, #fff .45 .16, #fff 1 .4', [0, 0], [1, 1]),
    ),
    blurred(0.5, line('M-7.5 4V-5Q-7.5 -7.5 -5 -7.500H5', '#fff', 1.5, 'opacity=".9"')),
    blurred(0.7, line('M8 -3V5Q8 8 5 8H-3', '#fff', 1, 'opacity=".6"')),
  );

/**
 * The pale flesh covers the red shape except along the outer curve. At the middle the red peaks at
 * -22.5 and the flesh at -18.75, while the inner curves meet at -9.
 */
export const appleSlice = (spot: Point, scale: number, turn: number): string =>
  at(
    spot,
    { turn, scale },
    lit(
      { soft: 3, height: 5, shine: 0.4, cast: 4 },
      path('M-34 0C-30 -30 30 -30 34 0C20 -12 -20 -12 -34 0Z', '#d8362c'),
    ),
    path('M-32 0C-27 -25 27 -25 32 0C20 -12 -20 -12 -32 0Z', '#fff1cf'),
  );

/** Cooked grains that cover the ellipse. */
export const grains = (spot: Point, size: Point, colors: readonly string[]): string =>
  lit(
    { soft: 1, height: 2.4, cast: 1 },
    heap(
      { at: spot, size, count: Math.round(size[0] * size[1] * 0.05), seed: 2 },
      (place, _i, roll) =>
        at(place, { turn: roll(0, 180) }, oval(0, 0, 5.4, 3.4, roll.pick(colors))),
    ),
  );
