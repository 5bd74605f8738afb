/*
 * Builds SVG text for bowls, sandwiches, sides, fruit and a board with a whole meal, with one
 * function per dish number. The club sandwich, the burger and the layered glass are put together
 * here from plain paths drawn around an origin, and small pieces for scattering, such as feta or
 * grapes, are passed to `heap`, which repeats them. Everything is painted from back to front or
 * from the bottom up, so the order of the parts decides what covers what. Bowls take their content
 * as one joined string, while plates are simply followed by the food.
 */
import { curds } from '../food/eggs.ts';
import {
  appleSlice,
  blueberry,
  chive,
  chunks,
  grains,
  leaves,
  potato,
  raspberry,
  seed,
  squash,
  strawberry,
  tomato,
} from '../food/garden.ts';
import * as bake from '../food/griddle.ts';
import { bacon, sausage } from '../food/meat.ts';
import { blurred, lit, melted, mottled } from '../kit/light.ts';
import {
  at,
  blob,
  clipped,
  disc,
  heap,
  line,
  linear,
  mixed,
  oval,
  path,
  type Piece,
  type Point,
} from '../kit/svg.ts';
import {
  board,
  bowl,
  butter,
  cream,
  cup,
  glass,
  plate,
  rose,
  sage,
  slate,
} from '../kit/tableware.ts';

/** A sandwich cut into triangles, with the cut side in front. */
function club(spot: Point, scale: number): string {
  // A slab between y and y + height, with both edges curved down in the middle. A control point 5
  // lower moves the middle of a quadratic curve by half of that, 2.5. `out` lets a filling stick
  // out: with 3, the slab runs from -63 to 63 instead of -60 to 60.
  const layer = (y: number, height: number, fill: string, out = 0) =>
    lit(
      { soft: 2.5, height: 5, grain: 0.2, cast: 2 },
      path(
        `M${-60 - out} ${y}Q0 ${y + 5} ${60 + out} ${y}V${y + height}Q0 ${y + height + 6} ${-60 - out} ${y + height}Z`,
        fill,
      ),
    );
  // Each `T` mirrors the control point before it, which makes the edge go up and down in waves
  // without more control points. The leaf reaches 66 to each side, past the bread at 60.
  const lettuce = (y: number) =>
    lit(
      { soft: 2, height: 5, cast: 2 },
      path(
        `M-66 ${y}Q-54 ${y - 5} -44 ${y}T-20 ${y}T4 ${y}T28 ${y}T52 ${y}T66 ${y}V${y + 7}Q54 ${y + 13} 40 ${y + 7}T14 ${y + 9}T-14 ${y + 9}T-40 ${y + 8}T-66 ${y + 6}Z`,
        '#8cc04c',
      ),
    );
  // The brown line is the crust, 1 unit below the top edge of the slab and one unit shorter at
  // each end.
  const bread = (y: number) =>
    layer(y, 12, '#f0cb8a') + line(`M-59 ${y + 1}Q0 ${y + 6} 59 ${y + 1}`, '#a9622a', 2.5);
  // The triangle of toast seen from above. Its front edge is at y -42, a little below the top of
  // the upper slab at -46, so there is no gap. The same outline is used for the toast and its
  // brown spots, so the two match.
  const top = 'M-62 -42L0 -84L62 -42Q0 -35 -62 -42Z';
  // Works upward from the lowest slab at y 36, so each part can cover the upper edge of the one
  // below. The stick comes after the toast it stands in, and the olive after the stick, whose end
  // at -118 it hides.
  return at(
    spot,
    { scale },
    bread(36),
    lettuce(27),
    layer(18, 9, '#e0452f', 1),
    layer(6, 11, '#fae3cd', 3),
    bread(-8),
    lettuce(-17),
    layer(-24, 7, '#a83a20', 3),
    layer(-33, 9, '#fae3cd', 2),
    bread(-46),
    lit({ soft: 4, height: 5, grain: 0.15, cast: 0 }, path(top, '#d9964a')),
    mottled('#96521a', { fine: 0.05, amount: 0.42, edge: 3, opacity: 0.55 }, path(top, '#000')),
    line('M0 -62V-118', '#e0b06a', 3.5),
    lit({ soft: 3, height: 5, shine: 0.6, cast: 0 }, oval(0, -112, 11, 12, '#83a63a')),
  );
}

function burger(spot: Point): string {
  // The key changes the outline, so that the two patties are not the same shape.
  const patty = (y: number, key: number) =>
    at(
      [0, y],
      {},
      lit(
        { soft: 5, height: 10, grain: 0.45, fine: 0.06, shine: 0.3, cast: 4 },
        path(blob(116, 19, key, 0.07, 18), '#6d351b'),
      ),
    );
  // `shift` moves the lower edge sideways while the ends at -112 and 112 stay. With 6 the two
  // drips hang at x 50 and -56, with -14 at 30 and -76, so the two slices look different.
  const cheese = (y: number, shift: number) =>
    lit(
      { soft: 2.5, height: 5, shine: 0.5, cast: 3 },
      path(
        `M-112 ${y}Q0 ${y - 14} 112 ${y}L${70 + shift} ${y + 10}L${44 + shift} ${y + 34}L${14 + shift} ${y + 12}L${-40 + shift} ${y + 10}L${-62 + shift} ${y + 30}L${-88 + shift} ${y + 9}Z`,
        '#fdb424',
      ),
    );
  // Stacked from the lower bun to the seeds, each part over the one before. The origin is not the
  // middle: the dome rises to about -74 and the lower bun goes down to about 112. In dish 1503,
  // with the spot at y 148, the burger covers about 74 to 260.
  return at(
    spot,
    {},
    lit({ soft: 9, height: 10, cast: 10 }, path('M-106 82C-110 122 110 122 106 82Z', '#e09a48')),
    patty(76, 4),
    cheese(60, 6),
    patty(46, 7),
    cheese(30, -14),
    lit(
      { soft: 2.5, height: 6, grain: 0.15, cast: 3 },
      path(
        'M-118 20Q-100 6 -84 18T-50 18T-16 18T18 18T52 18T86 18T118 20L108 32Q92 40 76 31T42 33T8 31T-26 33T-60 31T-94 34Z',
        '#94c64e',
      ),
    ),
    lit(
      { soft: 2, height: 4, shine: 0.4, cast: 2 },
      path('M-104 10Q0 26 104 10V18Q0 32 -104 18Z', '#e5492f'),
    ),
    lit(
      { soft: 15, height: 22, shine: 0.35, cast: 4 },
      path(
        'M-110 4C-116 -100 116 -100 110 4C108 18 -108 18 -110 4Z',
        linear('#d98430 0, #eba750 .66, #f8d896 1'),
      ),
    ),
    heap(
      { at: [-4, -40], size: [78, 26], count: 30, seed: 5, rise: 10 },
      seed('#fff3d6', '#fbe3b4'),
    ),
  );
}

/** Layers in a glass with fruit on top. Each layer has a color, a lower and an upper end. */
function layered(layers: readonly (readonly [string, number, number])[], fruit: string): string {
  // Layers have to be given from the bottom of the glass to the top, because each one is painted
  // over the upper edge of the one before. Both edges curve down, as if seen through round glass.
  const bands = layers.map(([color, from, to]) => {
    // Half the width of the band at its two ends, which shrinks with depth to follow the walls of
    // the glass. At y 14 it is about 90.7, at y 186 about 74.1.
    const [a, b] = [92 - from * 0.096, 92 - to * 0.096];
    return lit(
      { soft: 2, height: 3, grain: 0.35, fine: 0.1, cast: 0 },
      path(
        `M${-a} ${from}Q0 ${from + 26} ${a} ${from}L${b} ${to}Q0 ${to + 28} ${-b} ${to}Z`,
        color,
      ),
    );
  });
  // The bands go in with the garnish, and the fruit follows them in the same string, so it lies on
  // top. The glass is 96 wide against 92 for the widest possible band at y 0, which leaves a
  // margin for the walls.
  return glass([240, 112], {
    colors: ['#fffaf0', '#f6ead2'],
    width: 96,
    height: 200,
    cold: false,
    garnish: bands.join('') + fruit,
  });
}

/**
 * Placed around the middle of the glass, where negative y is above its origin. The berry at y 14
 * comes last, as it is nearest to the viewer.
 */
const fruitCrown = [
  strawberry([-44, -12], 1.5, -24),
  blueberry([-12, -26], 16),
  raspberry([18, -24], 17),
  strawberry([50, -8], 1.4, 28),
  blueberry([20, 4], 16),
  raspberry([-10, 2], 17),
  blueberry([-26, 14], 14),
].join('');

const chickpea: Piece = ([x, y]) =>
  lit({ soft: 3.5, height: 6, shine: 0.2, cast: 2.5 }, oval(x, y, 11, 10, '#f0cf90'));
/**
 * A square that is slightly off, turned 31 degrees more for each index, so the crumbs look broken
 * by hand.
 */
const feta: Piece = (spot, i) =>
  at(
    spot,
    { turn: i * 31 },
    lit({ soft: 2.5, height: 4, cast: 3 }, path('M-10 -8L9 -9L10 8L-9 9Z', '#fffcf4')),
  );
/**
 * The inner ovals sit 1 unit higher than the skin, so the skin shows 4 units below and 2 above.
 * That gives the slice some thickness.
 */
const cucumber: Piece = ([x, y]) =>
  lit(
    { soft: 1.5, height: 3, cast: 3 },
    oval(x, y, 21, 15, '#5d9a3a'),
    oval(x, y - 1, 18, 12, '#e3efba'),
    oval(x, y - 1, 9, 5, '#cfe39c'),
  );
/**
 * Makes a piece for one color, so that a mix can hold two kinds of melon. The index also changes
 * the outline of each chunk.
 */
const melon =
  (color: string): Piece =>
  (spot, i, roll) =>
    at(
      spot,
      { turn: roll(-30, 30) },
      lit({ soft: 4, height: 6, shine: 0.35, cast: 3 }, path(blob(25, 20, i + 2, 0.08, 6), color)),
    );
const grape: Piece = ([x, y]) =>
  lit({ soft: 5, height: 8, shine: 0.7, cast: 3 }, oval(x, y, 20, 18, '#a3c64a'));
/**
 * One mix shared by the oatmeal bowl and the small bowl on the board. Just the strawberry uses the
 * index, to turn itself; the other two are drawn the same way each time.
 */
const berries = mixed(
  (spot, i) => strawberry(spot, 1.5, i * 40),
  (spot) => blueberry(spot, 15),
  (spot) => raspberry(spot, 16),
);

/**
 * A pointed shape about 31 long. It is turned at random by up to 80 degrees to either side, as its
 * direction is easy to see.
 */
const almond: Piece = (spot, i, roll) =>
  at(
    spot,
    { turn: roll(-80, 80) },
    lit(
      { soft: 3, height: 5, grain: 0.15, cast: 3 },
      path('M-15 0C-9 -10 7 -9 16 0C7 9 -9 10 -15 0Z', '#bb7733'),
    ),
  );

export const lunch: Record<number, () => string[]> = {
  // The disc colors the inside first, so no gap between the grains shows the bowl. It is centered
  // 4 lower than the bowl and is smaller, 166 against 180, which leaves the rim free. Kale,
  // squash, chickpeas and seeds then each get their own area.
  1403: () => [
    bowl(
      [240, 172],
      180,
      disc(240, 176, 166, '#a8743a') +
        grains([240, 176], [160, 102], ['#efd3a0', '#dcb06a', '#f8e6bf', '#c98f4c', '#a8502e']) +
        heap(
          { at: [150, 150], size: [72, 58], count: 38, seed: 3, rise: 24 },
          leaves('kale', 1.3),
        ) +
        heap({ at: [306, 128], size: [80, 44], count: 26, seed: 4, rise: 26 }, chunks(23, squash)) +
        heap({ at: [334, 214], size: [58, 36], count: 28, seed: 5, rise: 18 }, chickpea) +
        heap(
          { at: [214, 234], size: [64, 26], count: 70, seed: 6 },
          seed('#8fb04e', '#fff0cf', '#7fa04a'),
        ),
      slate,
    ),
  ],
  // The five apple slices form a fan: x goes from 126 to 234, y from 132 to 152, and the turn from
  // -64 to -28 degrees. Each slice lies over the one before.
  1404: () => [
    bowl(
      [240, 172],
      176,
      disc(240, 176, 164, '#e6d2ae') +
        grains([240, 176], [158, 100], ['#f7ead0', '#efdcb8', '#fff6e4', '#e4cba0']) +
        [0, 1, 2, 3, 4]
          .map((i) => appleSlice([126 + i * 27, 132 + i * 5], 1.35, -64 + i * 9))
          .join('') +
        heap({ at: [318, 158], size: [58, 42], count: 13, seed: 5, rise: 14 }, berries) +
        heap({ at: [204, 236], size: [76, 20], count: 15, seed: 3 }, almond),
      butter,
    ),
  ],
  // Neighboring layers overlap by 4 units, such as 160 to 186 and then 132 to 164. Without the
  // overlap, thin gaps could show between them.
  1405: () => [
    layered(
      [
        ['#fffaf0', 160, 186],
        ['#d4953f', 132, 164],
        ['#fffaf0', 98, 136],
        ['#cf2f55', 74, 102],
        ['#fffaf0', 44, 78],
        ['#d4953f', 14, 48],
      ],
      fruitCrown,
    ),
  ],
  1501: () => [
    plate([240, 232], 182, slate),
    club([148, 204], 1.2),
    club([332, 212], 1.22),
    heap({ at: [240, 306], size: [92, 20], count: 22, seed: 5, rise: 16 }, chunks(19, potato)),
  ],
  // The order makes the sandwich: lower slice, cheese, then the upper slice 34 units higher. The
  // three strips of cheese hang down in front, and their rounded ends have a radius of half their
  // width, 9, 10 and 8. Blob and strips are melted together, so they form one piece.
  1502: () => [
    board([240, 206], 214, 140),
    bake.slice([146, 232], -18, 1.85, bake.brioche, 14),
    at(
      [146, 222],
      {},
      lit(
        { soft: 3, height: 7, shine: 0.6, cast: 3 },
        melted(
          3,
          path(blob(86, 58, 4, 0.05, 12), '#fdb424', 'transform="translate(0 2)"'),
          path(
            'M-60 30V64a9 9 0 0 0 18 0V30ZM-14 40V82a10 10 0 0 0 20 0V40ZM36 34V66a8 8 0 0 0 16 0V34Z',
            '#fdb424',
          ),
        ),
      ),
    ),
    bake.slice([150, 198], -18, 1.85, bake.brioche, 13),
    bowl(
      [350, 164],
      92,
      lit({ soft: 6, height: 4, shine: 0.5, cast: 0 }, oval(350, 168, 84, 54, '#ea5f2d')) +
        blurred(1.5, line('M300 166Q330 144 360 160T400 170', '#ffe6cf', 5, 'opacity=".9"')) +
        heap({ at: [352, 172], size: [22, 8], count: 4, seed: 3 }, leaves('herb', 1.5)),
      cream,
    ),
  ],
  1503: () => [plate([240, 226], 176, slate), burger([240, 148])],
  // Feta is in the mix twice, next to tomato, cucumber and chickpeas. The greens form a full layer
  // first, so the toppings lie on them.
  1504: () => [
    bowl(
      [240, 172],
      180,
      disc(240, 176, 166, '#3f7a2c') +
        heap(
          { at: [240, 188], size: [150, 98], count: 120, seed: 3, rise: 30 },
          leaves('arugula', 1.5),
        ) +
        heap(
          { at: [240, 182], size: [142, 80], count: 56, seed: 6, rise: 34 },
          mixed((spot, i) => tomato(spot, 19, i * 40), feta, cucumber, chickpea, feta),
        ),
      cream,
    ),
  ],
  1505: () => {
    // The top of the slice. It is used three times: for the filling, for the brown spots and to
    // clip the herbs, so these stay in line if the shape changes.
    const top = 'M-146 22L100 -66Q130 -20 112 46Z';
    // The cut side that faces the viewer. It starts 4 units below the front corner of the top and
    // also serves to clip the bits of filling.
    const cut = 'M-144 26L110 46V100L-144 74Z';
    // A bit of filling with a random size and angle. The rotation names the center of the oval;
    // without it, the oval would turn around the origin and land somewhere else.
    const bit =
      (color: string): Piece =>
      ([x, y], i, roll) =>
        oval(
          x,
          y,
          roll(5, 11),
          roll(3, 6),
          color,
          `transform="rotate(${Math.round(roll(-40, 40))} ${Math.round(x)} ${Math.round(y)})"`,
        );
    // The crust behind comes first, then the cut side with its bits, the lower crust along its
    // bottom edge, and the top. The rim at the right is last, so it covers the ends of the top and
    // of the herbs.
    return [
      plate([240, 222], 190, sage),
      at(
        [234, 172],
        {},
        lit(
          { soft: 4, height: 7, grain: 0.2, cast: 8 },
          path('M-146 22L100 -66Q140 -20 128 34L126 90Q116 108 108 110L-146 82Z', '#dc9c4e'),
        ),
        lit(
          { soft: 3, height: 3, grain: 0.2, fine: 0.05, cast: 0 },
          path(cut, linear('#fbd766 0, #fdeab0 1')),
        ),
        clipped(
          cut,
          lit(
            { soft: 2, height: 3, cast: 1 },
            heap(
              { at: [-16, 62], size: [130, 28], count: 34, seed: 4 },
              mixed(bit('#5f9a3a'), bit('#f08f82'), bit('#7cb24a')),
            ),
          ),
        ),
        line('M-144 76L110 102', '#c98a3e', 6),
        lit({ soft: 6, height: 6, grain: 0.15, cast: 0 }, path(top, '#fbcd5a')),
        mottled('#c9741f', { fine: 0.03, amount: 0.4, edge: 2.6, opacity: 0.6 }, path(top, '#000')),
        clipped(
          top,
          heap({ at: [20, 4], size: [96, 40], count: 14, seed: 6 }, leaves('herb', 0.9)),
        ),
        lit(
          { soft: 6, height: 10, grain: 0.15, cast: 4 },
          line('M100 -64Q142 -12 118 48', '#d9984e', 24),
        ),
      ),
      heap(
        { at: [170, 300], size: [62, 14], count: 20, seed: 5, rise: 12 },
        leaves('arugula', 1.1),
      ),
    ];
  },
  // The strips go from back to front, at y 138 to 262. Their starts, lengths and small tilts
  // differ, so they do not look like copies.
  1701: () => [
    plate([240, 206], 190, butter),
    bacon([92, 138], 292, -4, 1, 1.25),
    bacon([86, 180], 304, 2, 3, 1.25),
    bacon([90, 222], 298, -2, 5, 1.25),
    bacon([108, 262], 266, 2, 8, 1.25),
  ],
  // Two melons, grapes, strawberries and blueberries share one heap, so the kinds overlap each
  // other instead of lying in separate layers.
  1702: () => [
    bowl(
      [240, 172],
      166,
      disc(240, 176, 154, '#c9545a') +
        heap(
          { at: [240, 194], size: [134, 88], count: 104, seed: 6, rise: 46 },
          mixed(
            melon('#fbb05c'),
            grape,
            (spot, i) => strawberry(spot, 1.5, i * 40),
            melon('#d9ecaa'),
            (spot) => blueberry(spot, 15),
          ),
        ),
      rose,
    ),
  ],
  1703: () => [
    plate([240, 206], 188, cream),
    sausage([228, 142], 236, -9, 1, 1.3),
    sausage([240, 200], 244, -6, 4, 1.3),
    sausage([252, 258], 232, -8, 7, 1.3),
    heap({ at: [382, 284], size: [18, 8], count: 6, seed: 4 }, leaves('herb', 1.6)),
  ],
  // A board with small versions of whole dishes. Each group is drawn near full size around its own
  // origin and then scaled, so the plate of radius 172 comes out at about 103. Inside a group the
  // bowl is at [0, 0], and its content is placed around zero as well. The berries come after the
  // bacon because their bowl reaches over the edge of that plate.
  2201: () => [
    board([240, 206], 226, 166),
    at(
      [128, 122],
      { scale: 0.6 },
      plate([0, 30], 172, slate),
      bake.stack([0, -34], 120, 3, 36, 2),
      bake.syrup([0, -34], 120, 60, 4),
      bake.scoop([0, -40], 25),
    ),
    at(
      [348, 112],
      { scale: 0.58 },
      bowl(
        [0, 0],
        172,
        disc(0, 4, 156, '#e0a52a') +
          heap({ at: [0, 4], size: [138, 82], count: 50, seed: 3, rise: 26 }, curds()) +
          heap({ at: [0, -12], size: [110, 56], count: 30, seed: 3 }, chive),
        cream,
      ),
    ),
    at(
      [124, 272],
      { scale: 0.58 },
      plate([0, 0], 176, butter),
      bacon([-140, -62], 280, -3, 1, 1.25),
      bacon([-146, -22], 290, 2, 3, 1.25),
      bacon([-142, 20], 284, -3, 5, 1.25),
      bacon([-126, 60], 254, 3, 8, 1.25),
    ),
    at(
      [276, 232],
      { scale: 0.5 },
      bowl(
        [0, 0],
        140,
        disc(0, 4, 126, '#8a1a3a') +
          heap({ at: [0, 2], size: [112, 68], count: 30, seed: 6, rise: 26 }, berries),
        sage,
      ),
    ),
    at([392, 244], { scale: 0.62 }, cup([0, 0], 78, '#3b1c0d')),
  ],
};
