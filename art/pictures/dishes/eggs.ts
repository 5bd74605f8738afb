/*
 * Arranges egg dishes, toast and potato dishes on plates, boards and pans, as SVG text with one
 * function per dish number. The ingredients come from the food modules and the tableware from the
 * kit; the code here chooses places, sizes and the order of painting, in which later parts cover
 * earlier ones. Small helpers at the top make toppings that are too specific for the food modules,
 * and the frittata is built here from plain paths. Positions are in the 480 by 360 picture unless
 * a part is handed to a helper that places it.
 */
import { benedict, curds, friedEgg, omelet } from '../food/eggs.ts';
import {
  avocado,
  chive,
  chunks,
  citrus,
  leaves,
  mushroom,
  potato,
  seed,
  squash,
  strip,
  tomato,
} from '../food/garden.ts';
import * as bake from '../food/griddle.ts';
import { folds, steak } from '../food/meat.ts';
import { lit, melted, mottled } from '../kit/light.ts';
import {
  at,
  blob,
  clipped,
  disc,
  heap,
  mixed,
  oval,
  path,
  range,
  round,
  tilt,
  type Piece,
  type Point,
} from '../kit/svg.ts';
import { board, bowl, butter, cream, plate, rose, sage, skillet, slate } from '../kit/tableware.ts';

/**
 * The seed is fixed, so callers vary just the place, the spread and the count.
 */
const chives = (spot: Point, size: Point, count: number): string =>
  heap({ at: spot, size, count, seed: 4 }, chive);

/**
 * The rectangle is centered on the origin, so each cube turns in place, 33 degrees further than
 * the one before.
 */
const hamCube: Piece = (spot, i) =>
  at(
    spot,
    { turn: i * 33 },
    lit({ soft: 2.5, height: 5, shine: 0.3, cast: 3 }, path('M-11 -9H11V9H-11Z', '#f0958a')),
  );

/**
 * The pale oval is smaller by 2.5 at the sides and 2 at the top and bottom, and what shows around
 * it is the red skin. Both are in one `lit` call, so they are shaded as one slice.
 */
const radish: Piece = ([x, y]) =>
  lit(
    { soft: 1.5, height: 2, cast: 2 },
    oval(x, y, 20, 13, '#d8325e'),
    oval(x, y, 17.5, 11, '#fff8f4'),
  );

/** Mashed avocado on a slice of bread. */
const avocadoMash = (spot: Point, key: number): string =>
  at(
    spot,
    {},
    lit(
      { soft: 5, height: 8, grain: 0.3, fine: 0.05, shine: 0.2, cast: 3 },
      path(blob(80, 50, key, 0.07, 12), '#b3ca55'),
    ),
  );

/**
 * The topping sits near [0, 0] because `benedict` gets it together with a spot of its own. That
 * lets one string serve both halves, at x 154 and x 326.
 */
const ham = folds([0, 10], 84, ['#f4aca0', '#ee9b90', '#f8bdb2']);
const trout = folds([0, 10], 84, ['#f58f5e', '#ee7c4a', '#f9a273'], '#ffd9c0');
/**
 * The leaves come first and spread slightly wider than the red slice, 74 against 72, and lower, so
 * they show around its edge.
 */
const garden =
  heap({ at: [0, 12], size: [74, 34], count: 16, seed: 3 }, leaves('spinach', 0.9)) +
  lit({ soft: 4, height: 5, shine: 0.5, cast: 3 }, oval(0, 4, 72, 42, '#e0452b'));

/**
 * A piece that draws one vegetable at a time, not a finished drawing: `omelet` gets it as its
 * filling, just as it gets plain leaves in other dishes. The different factors for the turns keep
 * the strips from lying parallel.
 */
const marketVegetables = mixed(
  (spot, i) => strip(spot, '#dc3a2c', i * 23, 1.3),
  (spot, i) => mushroom(spot, 1.4, i * 9 - 30),
  (spot, i) => strip(spot, '#f0ad22', i * 31, 1.3),
  (spot, i) => strip(spot, '#a8508e', i * 17, 1.2),
  leaves('spinach', 0.7),
);

/** A round frittata of egg whites, with one piece pulled toward the viewer. */
function frittata([x, y]: Point, r: number): string {
  // The side is made of 13 copies of the outline, each 2 units above the last, from 24 down to 0.
  // If the thickness changes, the number of copies or the step has to change too, or the stack no
  // longer ends level with the top. The copies with i 11 and 12, at offsets 2 and 0, have the
  // color of the crust.
  const thick = 24;
  // Outline of a slice between two angles in degrees. Since y points down, 0 is to the right and
  // 90 is toward the viewer. `from` has to be the smaller angle, because the arc is drawn in the
  // direction of growing angles.
  const wedge = (from: number, to: number): string => {
    const p = (degrees: number) => {
      const a = (degrees * Math.PI) / 180;
      // `tilt` scales the height, as the plate is seen at an angle. The arc below uses the same
      // two radii, so both of its ends lie exactly on that ellipse.
      return `${round(Math.cos(a) * r)} ${round(Math.sin(a) * r * tilt)}`;
    };
    // SVG needs a flag for arcs of more than half a turn. From 96 to 400 is 304 degrees, so the
    // flag is 1; from 50 to 88 is 38 degrees, so it is 0. With the wrong flag the arc would go
    // around another way.
    return `M0 0L${p(from)}A${r} ${r * tilt} 0 ${to - from > 180 ? 1 : 0} 1 ${p(to)}Z`;
  };
  // Paints from the bottom up: side, top, brown spots, then tomatoes and herbs. The toppings are
  // clipped to the outline, as they are scattered over the full ellipse and would otherwise float
  // in the gap. The key varies the brown spots between the pieces.
  const piece = (spot: Point, shape: string, key: number) =>
    at(
      spot,
      {},
      lit(
        { soft: 2.5, height: 4, cast: 7 },
        ...range(13).map((i) =>
          at([0, thick - i * 2], {}, path(shape, i > 10 ? '#d99a48' : '#fdf0cc')),
        ),
      ),
      lit({ soft: 6, height: 6, grain: 0.2, fine: 0.03, cast: 0 }, path(shape, '#fff7e0')),
      mottled(
        '#dc9c44',
        { fine: 0.022, amount: 0.46, edge: 2.4, opacity: 0.75, seed: key },
        path(shape, '#000'),
      ),
      clipped(
        shape,
        heap({ at: [0, 0], size: [r * 0.86, r * 0.86 * tilt], count: 13, seed: 4 }, (place, i) =>
          tomato(place, 17, i * 50),
        ),
        heap(
          { at: [0, 0], size: [r * 0.9, r * 0.9 * tilt], count: 34, seed: 8 },
          leaves('herb', 1.15),
        ),
      ),
    );
  // The large piece ends at 400 degrees, which is the same as 40, so it leaves an opening from 40
  // to 96. The small piece covers 50 to 88 and moves by 12 and 24, out of that opening. It comes
  // last because it is nearer.
  return piece([x, y], wedge(96, 400), 5) + piece([x + 12, y + 24], wedge(50, 88), 7);
}

export const eggs: Record<number, () => string[]> = {
  1201: () => [
    plate([240, 206], 196, slate),
    bake.slice([340, 150], 24, 1.2),
    heap({ at: [336, 238], size: [72, 38], count: 20, seed: 3, rise: 14 }, chunks(20, potato)),
    friedEgg([160, 160], 84, 4),
    friedEgg([196, 244], 84, 8),
    chives([178, 206], [80, 60], 12),
  ],
  1202: () => [
    plate([240, 206], 196, cream),
    omelet([238, 178], 158, -3, 13, marketVegetables),
    chives([236, 172], [110, 34], 20),
    heap({ at: [366, 276], size: [40, 14], count: 11, seed: 4, rise: 10 }, leaves('arugula', 0.9)),
  ],
  // The filling of a skillet uses picture coordinates, so the chives can be added after the pan
  // with the same center.
  1203: () => [
    skillet(
      [222, 192],
      180,
      disc(222, 198, 156, '#d99a1e') +
        heap({ at: [222, 196], size: [146, 94], count: 60, seed: 3, rise: 14 }, curds()) +
        heap(
          { at: [222, 184], size: [112, 58], count: 16, seed: 6, rise: 16 },
          mixed(hamCube, ([x, y], i) => tomato([x, y], 15, i * 40), leaves('spinach', 0.9)),
        ),
    ),
    chives([222, 172], [110, 56], 22),
  ],
  1204: () => [
    plate([240, 206], 196, sage),
    frittata([188, 180], 138),
    heap({ at: [366, 226], size: [42, 48], count: 30, seed: 5, rise: 24 }, leaves('arugula', 1.15)),
  ],
  1205: () => [
    plate([240, 206], 196, rose),
    omelet([238, 178], 158, 3, 26, leaves('spinach', 1)),
    heap({ at: [236, 178], size: [84, 32], count: 24, seed: 9, rise: 18 }, leaves('arugula', 1.05)),
    tomato([140, 284], 17),
    tomato([176, 294], 17, 60),
  ],
  1206: () => [
    board([240, 204], 214, 140, -2),
    steak([176, 252], 1.15, -8),
    friedEgg([176, 138], 80, 3),
    friedEgg([330, 150], 84, 9),
    heap({ at: [366, 272], size: [36, 18], count: 14, seed: 4, rise: 10 }, leaves('arugula', 1)),
  ],
  // The two halves differ in size, height and key, so they do not look copied. The chives sit
  // about 45 units above the center of each half, on its top.
  1301: () => [
    plate([240, 210], 196, cream),
    benedict([154, 186], 88, 3, ham),
    benedict([326, 200], 90, 7, ham),
    chives([154, 142], [44, 20], 12),
    chives([326, 154], [44, 20], 12),
    heap({ at: [226, 296], size: [56, 12], count: 9, seed: 5 }, chunks(15, potato)),
  ],
  1302: () => [
    plate([240, 210], 196, slate),
    benedict([154, 194], 88, 4, trout, '#f9e18b'),
    benedict([326, 194], 90, 9, trout, '#f9e18b'),
    heap({ at: [154, 152], size: [38, 14], count: 8, seed: 3 }, leaves('herb', 1)),
    heap({ at: [326, 152], size: [38, 14], count: 8, seed: 6 }, leaves('herb', 1)),
    citrus([240, 288], 32),
  ],
  1303: () => [
    plate([240, 210], 196, butter),
    benedict([154, 200], 88, 5, garden),
    benedict([326, 186], 90, 8, garden),
    tomato([222, 292], 20),
    tomato([262, 296], 20, 50),
  ],
  // Syrup gets the same spot and radius as the stack it runs over. Move one and the other has to
  // move with it.
  1304: () => [
    plate([240, 206], 198, cream),
    omelet([140, 192], 100, -12, 14, leaves('spinach', 0.8)),
    chives([140, 186], [60, 22], 10),
    bake.stack([328, 172], 88, 2, 29, 4),
    bake.syrup([328, 172], 88, 36, 4),
    bake.butterPat([326, 166], 0.9),
  ],
  1401: () => [
    plate([240, 210], 184, sage),
    bake.slice([176, 186], -16, 1.8),
    bake.slice([292, 208], 12, 1.85),
    bake.butterPat([288, 192], 1.1),
  ],
  // Each row holds x, y and a turn; the zeros are defaults that these rows do not use. The x also
  // serves as the key of the avocado outline, so the two slices get different shapes.
  1402: () => [
    board([240, 206], 214, 136, 2),
    ...[
      [138, 186, -8],
      [338, 206, 7],
    ].map(
      ([x = 0, y = 0, turn = 0]) =>
        bake.slice([x, y], turn, 1.95, bake.multigrain, 13) +
        avocadoMash([x, y - 6], x) +
        heap({ at: [x, y - 8], size: [44, 24], count: 4, seed: 2 }, radish) +
        heap({ at: [x, y - 8], size: [68, 40], count: 34, seed: 7 }, seed('#fff3d6', '#3b2a1a')),
    ),
    avocado([232, 304], 1.15, 78),
  ],
  // The melted cheese lies between two heaps of potatoes: 74 below it and 6 on top. `melted` gets
  // the whole heap of ovals at once, so that they can flow into one layer.
  1704: () => [
    bowl(
      [240, 176],
      172,
      disc(240, 180, 156, '#8a4f1a') +
        heap(
          { at: [240, 194], size: [148, 88], count: 74, seed: 5, rise: 48 },
          chunks(25, potato),
        ) +
        lit(
          { soft: 4, height: 7, shine: 0.6, cast: 3 },
          melted(
            5,
            heap(
              { at: [240, 160], size: [96, 48], count: 12, seed: 8, rise: 20 },
              ([x, y], i, roll) => oval(x, y, roll(20, 34), roll(10, 17), '#fcae1e'),
            ),
          ),
        ) +
        heap({ at: [240, 152], size: [76, 34], count: 6, seed: 9, rise: 14 }, chunks(20, potato)),
      slate,
    ),
    chives([240, 150], [110, 56], 40),
  ],
  // Squash is in the mix twice, in two sizes, next to one size of potato and the kale. The eggs
  // come after the pan and so lie on top of the hash.
  2002: () => [
    skillet(
      [222, 192],
      182,
      disc(222, 198, 158, '#6b3410') +
        heap(
          { at: [222, 206], size: [152, 92], count: 92, seed: 3, rise: 26 },
          mixed(chunks(22, squash), chunks(20, squash), chunks(18, potato), leaves('kale', 1)),
        ),
    ),
    friedEgg([168, 170], 66, 4),
    friedEgg([276, 196], 68, 9),
    heap({ at: [222, 186], size: [100, 50], count: 8, seed: 5 }, leaves('herb', 1.1)),
  ],
};
