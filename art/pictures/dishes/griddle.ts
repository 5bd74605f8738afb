/*
 * Builds SVG text for pancakes, waffles, French toast, rolls and other baked dishes, with one
 * function per dish number. Most of the shapes come from food/griddle.ts; the code here places
 * them and adds sauces, fruit and tableware. Parts are listed from back to front, so sauce has to
 * follow the stack it covers, and toppings follow the sauce. Rings of pieces are sorted for the
 * same reason, so that nearer ones overlap those behind.
 */
import { blueberry, citrus, pecan, raspberry, strawberry } from '../food/garden.ts';
import * as bake from '../food/griddle.ts';
import { blurred, lit, melted } from '../kit/light.ts';
import { at, blob, disc, faded, heap, line, oval, path, range, type Point } from '../kit/svg.ts';
import { basket, bowl, butter, cream, plate, rose, skillet, slate } from '../kit/tableware.ts';

/**
 * A pair of colors, dark and then light, for `bake.syrup`. `as const` keeps it a tuple of two
 * rather than an array of any length.
 */
const berrySauce = ['#a01544', '#e0537a'] as const;
const lemonCurd = ['#f0b92b', '#ffe27a'] as const;

/** Returns points on an ellipse, from back to front. */
const ring = ([x, y]: Point, rx: number, ry: number, count: number): Point[] =>
  range(count)
    .map((i): Point => {
      // Taking off a quarter turn puts the first point at the back, at y - ry. The sort then
      // orders points by y, so for six rolls around y 196 with ry 68 they run from 128 to 264.
      // Callers that use the index get this sorted order, not the order around the ellipse.
      const a = (i / count) * Math.PI * 2 - Math.PI / 2;
      return [x + Math.cos(a) * rx, y + Math.sin(a) * ry];
    })
    .sort((a, b) => a[1] - b[1]);

/**
 * The middle roll is added after the sorted ring, so it is painted over its neighbors. The rolls
 * and their icing both go through this list, which keeps them in the same places.
 */
const rolls: Point[] = [...ring([222, 196], 98, 68, 6), [222, 194]];

/** Icing on the middle of a roll, which runs down toward the viewer. */
const icing = (spot: Point, seed: number): string =>
  at(
    spot,
    {},
    path(blob(33, 23, seed + 2, 0.16, 7), '#fffaf0'),
    ...[0.14, 0.42, 0.78].map((turn, i) => {
      // An angle from 0 to π points down. The seed shifts each drip by at most 0.075 of that half
      // turn, so the angles stay between 0.065 and 0.855 of it, and no drip runs up.
      const a = Math.PI * (turn + (((seed * 3 + i) % 4) - 1.5) * 0.05);
      // Gives 32, 36, 40 or 44. With seed 0 the second drip gets 5 % 4 = 1, so 36. The icing
      // itself is about 23 high, so drips toward the viewer reach past it.
      const reach = 32 + ((i * 5 + seed * 3) % 4) * 4;
      return line(
        `M0 0L${Math.cos(a) * reach} ${Math.sin(a) * reach * 0.9}`,
        '#fffaf0',
        10 + (i % 2) * 3,
      );
    }),
  );

export const griddle: Record<number, () => string[]> = {
  // The puddle comes before the stack, so the pancakes stand in front of it. Syrup and scoop
  // follow, on top.
  1101: () => [
    plate([240, 232], 178, cream),
    bake.puddle([326, 284], 74, 27, 3),
    bake.stack([240, 138], 124, 3, 37, 2),
    bake.syrup([240, 138], 124, 74, 4),
    bake.scoop([238, 132], 27),
  ],
  1102: () => [
    plate([240, 218], 190, slate),
    bake.stack([156, 172], 98, 2, 31, 11),
    bake.syrup([156, 172], 98, 40, 6, berrySauce),
    blueberry([126, 166], 12),
    blueberry([152, 158], 12),
    blueberry([182, 168], 12),
    blueberry([140, 186], 12),
    blueberry([168, 190], 12),
    bake.stack([324, 198], 100, 2, 31, 21, bake.lemon),
    bake.syrup([324, 198], 100, 40, 9, lemonCurd),
    citrus([306, 194], 31),
    citrus([342, 202], 29),
  ],
  1103: () => [
    plate([240, 216], 196, rose),
    bake.slice([140, 174], -28, 1.45, bake.brioche, 24),
    bake.slice([230, 186], -6, 1.5, bake.brioche, 24),
    bake.slice([326, 200], 16, 1.5, bake.brioche, 24),
    bake.sugar([236, 178], 142, 34),
    strawberry([144, 270], 1.55, -30),
    strawberry([194, 284], 1.6, 14),
    blueberry([168, 296], 12),
    blueberry([226, 296], 12),
    raspberry([248, 280], 14),
  ],
  1104: () => [
    plate([240, 216], 192, cream),
    bake.waffle([240, 188], 152),
    bake.sugar([246, 190], 110, 62),
    bake.puddle([218, 178], 66, 36, 8),
    bake.butterPat([214, 164], 1.1),
    strawberry([322, 176], 1.5, 30),
    strawberry([296, 212], 1.55, -16),
    raspberry([340, 214], 14),
    blueberry([318, 236], 11),
  ],
  // The icing of all seven rolls goes into one `melted` and one `faded` call, so it is treated as
  // a single layer instead of seven that overlap. It sits 3 units higher than the rolls.
  1105: () => [
    skillet(
      [222, 190],
      184,
      disc(222, 196, 160, '#5f2c0d') +
        rolls.map((spot, i) => bake.cinnamonRoll(spot, 58, i)).join(''),
    ),
    faded(
      0.88,
      lit(
        { soft: 3, height: 6, shine: 0.6, cast: 2 },
        melted(4, ...rolls.map(([x, y], i) => icing([x, y - 3], i))),
      ),
    ),
  ],
  1106: () => [
    plate([240, 226], 164, slate),
    bake.stack([240, 180], 114, 2, 33, 7),
    blurred(3, oval(242, 182, 44, 20, '#ffd75a', 'opacity=".8"')),
    bake.butterPat([238, 168], 1.25),
  ],
  1901: () => [
    plate([240, 216], 192, butter),
    ...ring([240, 204], 116, 74, 7).map(([x, y], i) => bake.pancake([x, y], 51, 14, 30 + i)),
    bake.pancake([240, 192], 52, 15, 44),
    raspberry([232, 178], 13),
    raspberry([254, 188], 13, 20),
    blueberry([236, 200], 11),
  ],
  2001: () => [
    plate([240, 232], 178, slate),
    bake.stack([240, 146], 124, 3, 35, 52, bake.pumpkin),
    bake.syrup([240, 146], 124, 60, 14),
    bake.scoop([206, 138], 25, '#ffdf9c'),
    pecan([250, 134], 20, 1.5),
    pecan([284, 152], -30, 1.5),
    pecan([246, 168], 60, 1.4),
    pecan([118, 290], 20, 1.4),
    pecan([362, 278], -20, 1.4),
  ],
  // The biscuits are placed around zero, since the basket moves its content. The small bowl is
  // drawn at radius 130 and scaled by 0.42, to about 55.
  1601: () => [
    basket(
      [218, 178],
      164,
      heap({ at: [0, -6], size: [92, 46], count: 6, seed: 5, rise: 34 }, (spot, i) =>
        bake.biscuit(spot, 56, i + 3),
      ),
    ),
    at([390, 282], { scale: 0.42 }, bowl([0, 0], 130, bake.scoop([0, -8], 84, '#ffe08a'), slate)),
  ],
  // The order makes the pile: seven at the bottom, then four on top of them, then the one at the
  // peak. Adding a piece in the wrong place would break the overlap.
  1602: () => [
    plate([240, 232], 176, rose),
    ...[
      [150, 222],
      [204, 206],
      [268, 206],
      [330, 220],
      [172, 264],
      [238, 272],
      [304, 264],
      [204, 164],
      [272, 162],
      [238, 212],
      [300, 206],
      [238, 124],
    ].map(([x = 0, y = 0], i) => bake.doughnutHole([x, y], 38, i + 2)),
  ],
  2901: () => [
    at([330, 226], { scale: 0.9 }, bake.pancake([0, 0], 130, 36, 5)),
    bowl(
      [196, 172],
      128,
      lit({ soft: 5, height: 6, shine: 1, cast: 0 }, oval(196, 178, 117, 76, '#a1450a')) +
        blurred(8, oval(214, 206, 64, 22, '#f08a2c', 'opacity=".7"')) +
        blurred(1.5, path('M112 166Q130 128 190 120Q140 138 126 172Z', '#fff6e4', 'opacity=".75"')),
      cream,
    ),
  ],
};
