// Coffee being poured, and juice next to its fruit.
import {
  blueberry,
  citrus,
  lemonColors,
  orangeColors,
  raspberry,
  strawberry,
} from '../pictures/food/garden.ts';
import { blurred, lit, mottled } from '../pictures/kit/light.ts';
import {
  at,
  seededRandom,
  line,
  linear,
  oval,
  path,
  radial,
  range,
  type Point,
} from '../pictures/kit/svg.ts';
import { cream, cup } from '../pictures/kit/tableware.ts';
import { dish } from './dish.ts';
import { boards, limed, linen, sunOnLargeTable, type Scene } from './morning.ts';

const [width, height] = [1920, 1200];

/**
 * The bean is drawn around the origin, so it turns about its own middle. The T command mirrors the
 * first curve and gives the crease its S shape.
 */
const bean = (place: Point, turn: number, scale = 1): string =>
  at(
    place,
    { turn, scale },
    lit({ soft: 3, height: 6, shine: 0.5, cast: 4 }, oval(0, 0, 17, 11.5, '#6b3d1e')),
    line('M-15 0Q-6 -5 0 0T15 0', '#331a0a', 2.6),
  );

/** A tilted coffee pot. The end of its spout is on the spot. */
function pouringPot(spout: Point): string {
  const enamel = '#5f8096';
  // The pot is drawn upright around its own origin and tilted as a whole afterwards.
  const body =
    'M-118 -150C-128 -40 -150 60 -150 128Q-150 152 -124 152H124Q150 152 150 128C150 60 128 -40 118 -150Z';
  // An overlay that makes the flat body look round: a highlight at a quarter of the width, clear
  // in the middle, dark toward the right edge.
  const round = linear(
    '#fff 0 .05, #fff .24 .4, #fff .42 0, #12202a .62 0, #12202a 1 .5',
    [0, 0],
    [1, 0],
  );
  // The inner shift moves the tip of the spout, near (279, -122) in the pot's own coordinates,
  // almost onto the origin. The turn then pivots about the tip, so another angle keeps the spout
  // in place. Handle and spout come before the body, which covers their roots.
  return at(
    spout,
    { turn: 47 },
    at(
      [-282, 116],
      {},
      lit(
        { soft: 6, height: 9, shine: 0.5, cast: 14 },
        line('M-126 -96C-250 -120 -262 70 -138 84', enamel, 30),
      ),
      lit(
        { soft: 6, height: 9, shine: 0.5, cast: 10 },
        path('M96 70C196 52 190 -66 262 -132L296 -112C250 -50 262 110 116 140Z', enamel),
      ),
      lit({ soft: 10, height: 9, cast: 14 }, path(body, enamel)),
      path(body, round),
      mottled(
        '#dfe9ee',
        { fine: 0.22, amount: 0.2, edge: 16, opacity: 0.5, seed: 5 },
        path(body, '#000'),
      ),
      lit(
        { soft: 3, height: 4, shine: 0.5, cast: 5 },
        path('M-126 -150Q0 -128 126 -150L120 -174Q0 -156 -120 -174Z', '#2c4b5f'),
      ),
      lit(
        { soft: 8, height: 10, shine: 0.5, cast: 6 },
        path('M-112 -170C-96 -226 96 -226 112 -170Q0 -150 -112 -170Z', enamel),
      ),
      lit({ soft: 6, height: 8, shine: 0.9, cast: 5 }, oval(0, -226, 22, 20, '#d9a93f')),
    ),
  );
}

export function pouredCoffee(): Scene {
  // The fixed seed gives the same beans on each run. The order of the calls to roll matters too:
  // an extra call changes the beans after it.
  const roll = seededRandom(8);
  const beans = range(26).map((i) => {
    // Odd beans gather around the first point and even ones around the second, 13 each. An odd
    // bean lands between 810 and 1190 across and 310 and 530 down.
    const near = i % 2 ? [1000, 420] : [820, 980];
    return bean(
      [(near[0] ?? 0) + roll(-190, 190), (near[1] ?? 0) + roll(-110, 110)],
      roll(0, 180),
      roll(0.9, 1.2),
    );
  });
  // The stream, its ripple and the pot have their own fixed coordinates that fit this point.
  // Whoever moves the cup has to move those three as well.
  const cupAt: Point = [470, 760];
  // The stream follows the cup, to end on the coffee, and precedes the pot, whose spout covers its
  // upper end at y = 446. A dish number without an entry draws nothing and raises no error.
  return {
    width,
    height,
    parts: [
      boards(width, height, 142),
      linen([470, 900], 400, 250, -5),
      ...beans,
      cup(
        cupAt,
        170,
        '#4a220c',
        oval(0, 0, 150, 99, radial('#b5713e 0, #7a431d .5, #4a220c 1')),
        cream,
      ),
      // The stream of coffee and the ripple around it.
      lit(
        { soft: 4, height: 8, shine: 0.8, cast: 0 },
        path(
          'M511 446C509 560 486 640 480 764Q471 774 462 764C466 640 488 560 489 446Z',
          '#5b2a10',
        ),
      ),
      oval(471, 768, 34, 15, 'none', 'stroke="#c98f5c" stroke-width="4" opacity=".8"'),
      pouringPot([508, 452]),
      dish(1822, [960, 190], 1.1),
      dish(1105, [1480, 320], 1.5),
      dish(1104, [1560, 860], 1.45),
      dish(1702, [1010, 1080], 1),
      sunOnLargeTable(),
    ],
  };
}

/**
 * Drawn with a radius of 100 and then scaled, so 118 becomes a scale of 1.18 and the details grow
 * with the fruit. The gradient's center lies at the upper left, on the same side as the white
 * highlight.
 */
const orange = (place: Point, r: number, colors = '#ffd070 0, #ffa42e .6, #e57f14 1'): string =>
  at(
    place,
    { scale: r / 100 },
    blurred(12, oval(20, 74, 96, 34, '#35160a', 'opacity=".45"')),
    lit(
      { soft: 5, height: 3, grain: 0.14, fine: 0.12, cast: 0 },
      oval(0, 0, 100, 97, radial(colors, [0.36, 0.3], 0.72)),
    ),
    blurred(7, oval(-36, -44, 26, 15, '#fff', 'opacity=".5"')),
    at(
      [4, -58],
      { flat: true },
      ...range(5).map((i) => at([0, 0], { turn: i * 72 }, path('M-5 0L0 -17L5 0Z', '#6f8f3a'))),
    ),
    oval(4, -58, 5, 3.4, '#4d6a28'),
  );
/**
 * Gradient stops in the same form as the default colors of orange, which draws the lemon with the
 * same round shape and stem.
 */
const lemon = '#fff09a 0, #f8d83e .55, #d3a51c 1';

export function juiceAndFruit(): Scene {
  // Where things overlap, the later one lies on top, so fruit in front of a glass or plate has to
  // follow it in the list.
  return {
    width,
    height,
    parts: [
      boards(width, height, 142, limed),
      linen([1480, 640], 420, 440, 5, '#8fa9b8', '#fffaf0'),
      orange([150, 250], 118),
      orange([330, 190], 108),
      orange([700, 140], 92, lemon),
      dish(1811, [470, 470], 1.6),
      dish(2003, [760, 380], 1.15),
      dish(1702, [330, 960], 1.25),
      citrus([640, 1000], 90, orangeColors),
      citrus([740, 900], 74, lemonColors),
      strawberry([1010, 1020], 2.6, -20),
      strawberry([1110, 1080], 2.4, 30),
      raspberry([930, 1100], 27),
      blueberry([1010, 1120], 22),
      blueberry([1200, 1020], 22),
      raspberry([1180, 1120], 26),
      dish(1813, [1400, 430], 1.7),
      dish(1814, [1730, 560], 1.35),
      orange([1640, 950], 128),
      orange([1820, 1020], 112),
      citrus([1420, 1030], 94, orangeColors),
      strawberry([1130, 170], 2.4, 50),
      strawberry([1040, 110], 2.2, -30),
      blueberry([1120, 80], 20),
      raspberry([960, 180], 25),
      sunOnLargeTable(),
    ],
  };
}
