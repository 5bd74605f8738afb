// Small pictures of options: 100 by 100, with a transparent background.
import { benedict, curds, friedEgg, omelet, turnedEgg } from './food/eggs.ts';
import {
  appleSlice,
  avocado,
  blueberry,
  chive,
  chunks,
  citrus,
  leaves,
  mushroom,
  potato,
  raspberry,
  seed,
  squash,
  strawberry,
  strip,
  tomato,
} from './food/garden.ts';
import * as bake from './food/griddle.ts';
import { bacon, folds, medium, mediumRare, sausage, steak, wellDone } from './food/meat.ts';
import { blurred, lit } from './kit/light.ts';
import {
  at,
  blob,
  disc,
  heap,
  line,
  mixed,
  oval,
  path,
  type Heap,
  type Piece,
  type Point,
} from './kit/svg.ts';
import { bowl, cream, glass, sage, slate, type Glaze } from './kit/tableware.ts';

const middle: Point = [50, 50];

/** Scales a large drawing down to fit the square. */
const small = (scale: number, ...parts: string[]): string => at(middle, { scale }, ...parts);

/**
 * Draws the piece at the origin, then scales and moves it. Scaling a piece already drawn at its
 * spot would shift the spot, too.
 */
const large =
  (scale: number, piece: Piece): Piece =>
  (spot, i, roll) =>
    at(spot, { scale }, piece([0, 0], i, roll));

/**
 * Defaults for a heap in the small square. Fields in more replace them.
 */
const pile = (piece: Piece, count: number, more: Partial<Heap> = {}): string =>
  heap({ at: [50, 54], size: [30, 22], count, seed: 3, rise: 12, ...more }, piece);

/**
 * The filling uses the bowl's coordinates before scaling, with the rim's center at 0, -22. The
 * radius of 96 becomes 44, so the bowl takes up 88 of the 100 units.
 */
const dish = (filling: string, glaze: Glaze = cream): string =>
  small(0.46, bowl([0, -22], 96, filling, glaze));

/**
 * The oval's 88 stays just inside the well, which has a radius of 0.95 * 96 = 91. Additions come
 * last and lie on the sauce and its highlight.
 */
const sauce = (color: string, more = '', glaze = cream): string =>
  dish(
    lit({ soft: 6, height: 5, shine: 0.6, cast: 0 }, oval(0, -18, 88, 57, color)) +
      blurred(2, line('M-44 -26C-30 -52 40 -50 46 -26S-4 4 -14 -14', '#fff', 6, 'opacity=".45"')) +
      more,
    glaze,
  );

/**
 * The inner group turns the square and the outer one flattens the result, so a turned slice still
 * lies on the table.
 */
const cheeseSlice = (turn: number): string =>
  at(
    [0, 0],
    { flat: true },
    at(
      [0, 0],
      { turn },
      lit({ soft: 3, height: 5, shine: 0.3, cast: 5 }, path('M-62 -62H62V62H-62Z', '#fdb42c')),
    ),
  );
/**
 * Drawn once when the module loads and shared by several options, like the other string constants
 * below. Its filters are registered at that moment, in the same map that picture reads their
 * definitions from.
 */
const cheddar = small(0.5, at([-8, 14], {}, cheeseSlice(30)), at([8, -12], {}, cheeseSlice(52)));

/**
 * The rolls come from the heap's generator, which also places the pieces. One roll more or fewer
 * here changes the crumbs that follow.
 */
const crumble: Piece = (spot, i, roll) =>
  at(
    spot,
    { turn: roll(0, 180) },
    lit(
      { soft: 2, height: 4, cast: 2 },
      path(
        blob(roll(5, 8), roll(4, 6), i + 2, 0.2, 6),
        roll.pick(['#c98a3e', '#e0aa5c', '#a8652a', '#f0cd8c']),
      ),
    ),
  );

/**
 * The rings have no fill, so what lies behind shows between them. For r = 32 their radii are 32,
 * 23 and 14, and the outer one is purple.
 */
const onion = (spot: Point, r: number): string =>
  lit(
    { soft: 1.4, height: 4, shine: 0.3, cast: 3 },
    ...[1, 0.72, 0.44].map((reach) =>
      disc(
        spot[0],
        spot[1],
        r * reach,
        'none',
        `stroke="${reach === 1 ? '#a8508e' : '#f0d9ea'}" stroke-width="4"`,
      ),
    ),
  );

const radish: Piece = ([x, y]) =>
  lit(
    { soft: 1.5, height: 2, cast: 2 },
    oval(x, y, 16, 11, '#d8325e'),
    oval(x, y, 13.5, 9, '#fff8f4'),
  );

const cottageCheese: Piece = ([x, y], i, roll) =>
  lit(
    { soft: 4, height: 3, cast: 2 },
    oval(x, y, roll(11, 16), roll(8, 12), i % 2 ? '#fffdf8' : '#fbf4e8'),
  );

const feta: Piece = (spot, i) =>
  at(
    spot,
    { turn: i * 31 },
    lit({ soft: 2.5, height: 4, cast: 3 }, path('M-9 -7L8 -8L9 7L-8 8Z', '#fffcf4')),
  );

/**
 * The glass is 206 high and becomes 78, from about 10 to 89 in the square. Things beside it are
 * drawn later, so in front, and in coordinates before scaling: 50, 88 ends up at 69, 83.
 */
const milk = (beside = ''): string =>
  small(0.38, glass([-8, -104], { colors: ['#fffaf0', '#eadfca'], cold: false }), beside);

/**
 * The seed is fixed, so patties differ in color but share one outline.
 */
const patty = (color: string): string =>
  small(
    0.5,
    lit(
      { soft: 8, height: 12, grain: 0.4, fine: 0.05, shine: 0.25, cast: 7 },
      path(blob(88, 58, 4, 0.04, 16), color),
    ),
  );

/**
 * Without colors, curds gets undefined instead of an empty list, which leaves the choice of colors
 * to it.
 */
const scrambled = (...colors: string[]): string =>
  pile(large(0.6, curds(colors.length ? colors : undefined)), 16, { size: [26, 19] });

const ham = small(0.8, folds([0, -4], 48, ['#f2a297', '#ea9187', '#f6b3a8']));
const spinach = pile(leaves('spinach', 0.72), 16);
const greens = pile(leaves('arugula', 0.8), 22);
/**
 * 12 strips and 3 colors give 4 of each.
 */
const peppers = pile(
  (spot, i) => strip(spot, ['#dc3a2c', '#f0ad22', '#6ea943'][i % 3] ?? '', i * 47, 1.1),
  12,
);
const chivesPile = pile(large(2.4, chive), 26);
const seedsPile = pile(large(1.9, seed('#fff0cf', '#3b2a1a', '#8fa84a', '#d9a860')), 70);
const berries =
  raspberry([30, 44], 13) +
  blueberry([56, 36], 12) +
  strawberry([68, 62], 1.05, 20) +
  raspberry([44, 68], 13) +
  blueberry([28, 66], 11);
/**
 * The pieces take turns by index. In a heap of 22, the first two kinds appear 6 times and the
 * other two 5 times.
 */
const mixedFruit = mixed(
  (spot, i) => strawberry(spot, 1.5, i * 40),
  (spot) => blueberry(spot, 15),
  ([x, y]) => lit({ soft: 5, height: 8, shine: 0.6, cast: 3 }, oval(x, y, 20, 18, '#a3c64a')),
  (spot) => raspberry(spot, 16),
);
const butterAndHoney = small(0.9, bake.butterPat([0, 0], 1.3));
/**
 * Toppings are placed in the coordinates of the picture, not of the pancake.
 */
const pancake = (dough: bake.Dough, ...top: string[]): string =>
  bake.pancake([50, 44], 42, 13, 3, dough) + top.join('');
const soup = (color: string, ...top: string[]): string => sauce(color, top.join(''), slate);
/**
 * The hole runs in the opposite direction to the outline, so the default fill rule leaves it open
 * and the background shows through.
 */
const bagel = (...top: string[]): string =>
  lit(
    { soft: 12, height: 15, grain: 0.08, shine: 0.25, cast: 5 },
    path(
      'M8 50A42 35 0 1 1 92 50A42 35 0 1 1 8 50ZM38 47A12 8 0 1 0 62 47A12 8 0 1 0 38 47Z',
      '#cc8a3f',
    ),
  ) + top.join('');
/**
 * The six slices span about 200 units, which the scale of 0.48 brings down to 96.
 */
const slices = (turn: number, colors: readonly [string, string, string]): string =>
  small(0.48, steak([0, 0], 1, turn, colors));

/**
 * The values are functions, so an option is put together when it's called. JavaScript lists such
 * numeric keys in ascending order, whatever their order here: 51111 comes after 51032.
 */
export const options: Record<number, () => string> = {
  50011: () => turnedEgg([50, 50], 45, 4, 0),
  50012: () => turnedEgg([50, 50], 45, 6, 0.35),
  50013: () => turnedEgg([50, 50], 45, 8, 0.7),
  50014: () => turnedEgg([50, 50], 45, 3, 1),
  50015: () => friedEgg([50, 50], 45, 4),
  50016: () =>
    friedEgg([50, 50], 45, 6) +
    blurred(2.5, oval(51, 46, 20, 15, '#fff6e2', 'opacity=".62"')) +
    blurred(0.8, oval(44, 40, 5, 2.4, '#fff', 'opacity=".9" transform="rotate(-24 44 40)"')),
  50017: () => scrambled(),
  50018: () => scrambled('#fffdf6', '#f8f3e6', '#ffffff', '#f2ebda'),
  // The second pile lies over the first, and its own seed gives it a different scatter.
  50019: () =>
    pile(chunks(13, ['#f6e6b4', '#c98a3e']), 12) + pile(large(1.2, chive), 10, { seed: 5 }),
  // An empty filling leaves a plain bowl.
  50020: () => dish('', sage),
  50101: () => pile(chunks(12, potato), 15),
  50102: () =>
    dish(heap({ at: [0, -22], size: [72, 44], count: 22, seed: 6, rise: 26 }, mixedFruit), sage),
  50103: () => greens,
  50104: () => sauce('#fbeecb', bake.butterPat([4, -24], 1.1), slate),
  // The disc behind the heap keeps the bowl's color from showing between the pieces.
  50105: () =>
    dish(
      disc(0, -18, 86, '#f6efe2') +
        heap({ at: [0, -18], size: [70, 42], count: 40, seed: 3, rise: 16 }, cottageCheese),
      slate,
    ),
  50106: () => bake.slice([50, 48], -12, 0.86),
  51111: () => bake.slice([50, 48], -12, 0.86),
  51112: () => bake.slice([50, 48], -12, 0.86, bake.multigrain),
  51113: () =>
    bake.slice([50, 48], -12, 0.8, { crumb: '#fbeed0', crust: '#cf9a58', toasted: '#e3bd80' }),
  51114: () => bagel(),
  51121: () => bagel(),
  // The two bands of seeds, at about 19 to 37 and 58 to 78, leave the hole from 39 to 55 free.
  51122: () =>
    bagel(
      heap(
        { at: [50, 28], size: [42, 9], count: 22, seed: 3 },
        large(0.8, seed('#fbeecb', '#f0dcae')),
      ),
      heap(
        { at: [50, 68], size: [46, 10], count: 22, seed: 5 },
        large(0.8, seed('#fbeecb', '#f0dcae')),
      ),
    ),
  50201: () => onion([42, 56], 32) + onion([64, 38], 24),
  50202: () =>
    mushroom([32, 42], 1.5, -20) + mushroom([66, 40], 1.5, 16) + mushroom([50, 64], 1.6, -4),
  50203: () => peppers,
  51211: () => peppers,
  // Bacon is placed by its left end, so it runs from 8 to about 8 + 86 = 94.
  50301: () => bacon([8, 36], 86, 8, 1, 0.9) + bacon([8, 60], 86, 2, 3, 0.9),
  // A sausage is placed by its middle, so it starts at 50.
  50302: () => sausage([50, 36], 78, -8, 1, 0.9) + sausage([50, 64], 78, -4, 4, 0.9),
  50303: () => avocado([50, 50], 1.3, 24),
  50304: () => cheddar,
  50305: () => ham,
  50401: () => butterAndHoney,
  51411: () => butterAndHoney,
  51412: () => sauce('#b01f4a'),
  51421: () => pile(crumble, 60),
  51422: () => seedsPile,
  50501: () => pancake(bake.buttermilk),
  50502: () =>
    pancake(
      bake.buttermilk,
      blueberry([36, 40], 8),
      blueberry([56, 34], 8),
      blueberry([62, 50], 8),
      blueberry([44, 54], 8),
    ),
  50503: () => pancake(bake.lemon, citrus([50, 44], 19)),
  50511: () => sauce('#a1450a'),
  50512: () => sauce('#a01544'),
  50513: () => sauce('#5a2a14'),
  50521: () => spinach,
  50522: () => pile(leaves('kale', 0.85), 14),
  50523: () => greens,
  50524: () => pile(leaves('herb', 1.3), 22),
  50601: () =>
    small(0.5, benedict([0, 6], 84, 3, folds([0, 10], 80, ['#f4aca0', '#ee9b90', '#f8bdb2']))),
  50602: () => omelet([50, 48], 45, -8, 9, leaves('spinach', 0.45)),
  // Painted in this order: the syrup over the stack, then the butter over the syrup.
  50603: () =>
    small(
      0.36,
      bake.stack([0, -50], 116, 3, 36, 2),
      bake.syrup([0, -50], 116, 60, 4),
      bake.butterPat([0, -54], 1.2),
    ),
  // The leaves go to the left and the squash to the right. The seeds come last, in front of both.
  50604: () =>
    dish(
      disc(0, -18, 86, '#c99550') +
        heap(
          { at: [-34, -34], size: [36, 24], count: 12, seed: 3, rise: 10 },
          leaves('kale', 0.8),
        ) +
        heap({ at: [36, -30], size: [36, 22], count: 10, seed: 4, rise: 10 }, chunks(15, squash)) +
        heap({ at: [4, 10], size: [50, 16], count: 40, seed: 5 }, seed('#fff0cf', '#7fa04a')),
      slate,
    ),
  50611: () => ham,
  50612: () => cheddar,
  50613: () => tomato([34, 42], 21, 10) + tomato([64, 60], 22, 60),
  50614: () => spinach,
  // The same drawing is written out again for 51711, so a change has to be made in both if they
  // are to match.
  50701: () =>
    soup('#ea5f2d', heap({ at: [0, -16], size: [20, 8], count: 4, seed: 3 }, leaves('herb', 1.8))),
  51711: () =>
    soup('#ea5f2d', heap({ at: [0, -16], size: [20, 8], count: 4, seed: 3 }, leaves('herb', 1.8))),
  51712: () =>
    soup(
      '#faecd0',
      heap({ at: [0, -16], size: [56, 32], count: 10, seed: 6 }, chunks(11, potato)),
      heap({ at: [0, -16], size: [60, 34], count: 16, seed: 3 }, chive),
    ),
  50711: () => sauce('#9dbb5a', heap({ at: [0, -16], size: [60, 34], count: 26, seed: 3 }, chive)),
  50712: () => sauce('#f8cf57', citrus([20, -18], 26)),
  50713: () => dish(''),
  50714: () => sauce('#e6d58a', appleSlice([24, -16], 0.8, 20)),
  50901: () => milk(),
  // The seeds are tripled because the scale of the milk picture shrinks them again: 3 * 0.38 =
  // 1.14.
  50902: () =>
    milk(
      heap(
        { at: [52, 88], size: [54, 18], count: 60, seed: 3, rise: 26 },
        large(3, seed('#f6dfae', '#e3be7c', '#fbeccb')),
      ),
    ),
  50903: () =>
    milk(
      heap({ at: [50, 86], size: [44, 20], count: 6, seed: 3, rise: 10 }, (spot, i) =>
        at(
          spot,
          { turn: i * 47 },
          lit(
            { soft: 4, height: 7, grain: 0.2, cast: 5 },
            path('M-32 0C-20 -22 14 -20 34 0C14 20 -20 22 -32 0Z', '#bb7733'),
          ),
        ),
      ),
    ),
  // Replaces the pile's place and size to fit beside the glass, but keeps its seed of 3 and rise
  // of 12.
  50904: () =>
    milk(pile(large(3, seed('#e8cf8e', '#f3e0ae')), 26, { at: [50, 88], size: [46, 16] })),
  // A scale of 1 just moves the origin to the middle of the square.
  50911: () =>
    small(1, appleSlice([0, -14], 1, -10), appleSlice([-4, 10], 1, 6), appleSlice([4, 34], 1, -4)),
  50912: () => berries,
  50921: () => pile(radish, 7, { rise: 4 }),
  50922: () => pile(feta, 16),
  50923: () => friedEgg([50, 50], 45, 4),
  50924: () =>
    sauce(
      '#a82410',
      heap(
        { at: [0, -16], size: [70, 42], count: 70, seed: 3 },
        seed('#f0a33c', '#7a1408', '#ffd28a'),
      ),
    ),
  50925: () => seedsPile,
  50931: () => patty('#6d351b'),
  50932: () => patty('#7d7a34'),
  // The bowl moves left and down to make room. The butter is outside that group, so it keeps the
  // coordinates of the picture.
  50941: () => at([-12, 8], {}, sauce('#b01f4a')) + bake.butterPat([72, 26], 0.85),
  50951: () => avocado([50, 50], 1.3, 24),
  50961: () => slices(-10, mediumRare),
  50962: () => slices(-10, medium),
  50963: () => slices(-10, wellDone),
  51011: () => cheddar,
  51012: () => chivesPile,
  51021: () => cheddar,
  51022: () => chivesPile,
  51031: () => pile(large(0.62, curds(['#f6e3a8', '#fbeec4', '#f0d78c'])), 16),
  51032: () =>
    pile(large(0.62, curds(['#eebd62', '#f6d088', '#e0a648'])), 16) +
    pile(([x, y]) => lit({ soft: 3, height: 5, cast: 2 }, oval(x, y, 8, 7, '#f4d79c')), 7, {
      seed: 8,
    }),
};
