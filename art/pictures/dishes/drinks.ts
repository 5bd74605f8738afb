/*
 * Builds SVG text for drinks in glasses and cups, and for a few other things on the table, with
 * one function per dish number. A function returns its parts from back to front, because SVG
 * paints later elements over earlier ones. Pieces that several drinks share, such as the ice, are
 * made into strings once when the module loads and then reused. The numbers become lookup keys and
 * file names in build-pictures.ts, which calls the functions and sets the result in a picture of
 * 480 by 360.
 */
import { blueberry, citrus, ice, leaves, orangeColors, raspberry } from '../food/garden.ts';
import { blurred, lit } from '../kit/light.ts';
import { at, blob, heap, line, oval, path, type Piece, type Point } from '../kit/svg.ts';
import { bowl, butter, cream, cup, glass, rose, slate, steam } from '../kit/tableware.ts';

/**
 * Where the glasses stand, with x in the middle of the 480 wide picture. What goes into a glass is
 * placed around x = 0 instead, so it follows this point, while fruit beside the glass has picture
 * coordinates and stays put.
 */
const spot: Point = [240, 92];

/** Ice inside the drink, down to the middle of the glass, and above it. */
const sunkenIce = [
  ice([-34, 56], 2.2, 14),
  ice([26, 66], 2.2, -18),
  ice([-10, 106], 2.1, 38),
  ice([36, 120], 1.9, 8),
].join('');
/**
 * These cubes lie at y 14 to 28, above the sunken ones at 56 to 120. They go in as garnish rather
 * than as `inside`, so that the two sets can be layered separately.
 */
const floatingIce = [ice([-32, 22], 2.1, 12), ice([24, 28], 2, -20), ice([-2, 14], 1.8, 40)].join(
  '',
);

/**
 * The thin white line is the shine. It runs about 3 units left of the center of the colored line,
 * which reaches 5 to each side, so the shine stays within the straw. Negative y is above the
 * origin of the glass.
 */
const straw = (color: string): string =>
  line('M14 22L38 -40', color, 10) + line('M11 20L35 -40', '#fff', 2, 'opacity=".6"');

/**
 * The radius goes through 1.3, 2, 2.7 and 3.4 as the index grows, then starts again.
 */
const bubble: Piece = ([x, y], i) =>
  oval(x, y, 1.3 + (i % 4) * 0.7, 1.3 + (i % 4) * 0.7, '#fff', 'opacity=".85"');

/**
 * Each piece turns 37 degrees further than the one before, so neighbors do not line up. Indexes
 * that divide by 3 are pink: of the 11 in dish 1823, those are 0, 3, 6 and 9.
 */
const marshmallow: Piece = (place, i) =>
  at(
    place,
    { turn: i * 37 },
    lit(
      { soft: 5, height: 5, cast: 4 },
      path(
        'M-19 -13Q0 -19 19 -13Q22 0 19 13Q0 19 -19 13Q-22 0 -19 -13Z',
        i % 3 ? '#fffaf4' : '#fbdcd8',
      ),
    ),
  );

/** Half a pear on the rim of the glass. */
const pear = lit(
  { soft: 4, height: 5, cast: 4 },
  path(
    'M0 -40C12 -38 12 -20 20 -6C30 14 16 28 0 28S-30 14 -20 -6C-12 -20 -12 -38 0 -40Z',
    '#bcc452',
  ),
  path('M0 -34C8 -32 9 -17 16 -5C24 12 13 23 0 23S-24 12 -16 -5C-9 -17 -8 -32 0 -34Z', '#fff6d8'),
  oval(0, 6, 3, 5, '#7a4a20'),
);

/**
 * The stick is drawn around the origin, from -52 to 52, so `turn` spins it about its middle. The
 * thin dark line just below the center is the seam.
 */
const cinnamon = (place: Point, turn: number): string =>
  at(
    place,
    { turn },
    lit(
      { soft: 3, height: 6, grain: 0.3, fine: '.02 .2', cast: 5 },
      line('M-52 0H52', '#a9622c', 15),
    ),
    line('M-50 2H52', '#6d3410', 2.5, 'opacity=".8"'),
  );

const wood = '#dfb06a';

export const drinks: Record<number, () => string[]> = {
  1811: () => [
    citrus([382, 262], 56, orangeColors),
    citrus([104, 286], 50, orangeColors),
    glass(spot, {
      colors: ['#ffb22e', '#f98a0c'],
      garnish: citrus([78, 2], 37, orangeColors, false),
    }),
  ],
  1812: () => [
    glass(spot, {
      colors: ['#6b3216', '#2c1107'],
      inside: sunkenIce,
      garnish: floatingIce + straw('#e7cfa8'),
    }),
  ],
  // Fruit comes after the ice in both strings and so lies in front of it. The `undefined` leaves
  // the colors of the citrus unset in order to reach the last argument.
  1813: () => [
    glass(spot, {
      colors: ['#ff8fa6', '#dd3a66'],
      inside:
        sunkenIce +
        raspberry([-30, 92], 17) +
        blueberry([30, 92], 14) +
        raspberry([10, 150], 16) +
        blueberry([-28, 150], 13),
      garnish:
        floatingIce +
        raspberry([-10, 18], 17) +
        blueberry([22, 26], 14) +
        straw('#fff1dc') +
        citrus([-74, 0], 34, undefined, false),
    }),
    raspberry([372, 286], 19),
    blueberry([408, 298], 16),
    blueberry([346, 304], 15),
  ],
  // The bubbles come last inside the glass, so they pass in front of both the ice and the citrus
  // slice.
  1814: () => [
    citrus([384, 280], 42),
    glass(spot, {
      colors: ['#e3f3f5', '#b5d9e0'],
      inside:
        sunkenIce +
        citrus([10, 108], 40, undefined, false) +
        heap({ at: [0, 116], size: [64, 84], count: 90, seed: 4 }, bubble),
      garnish: floatingIce,
    }),
  ],
  2003: () => [
    cinnamon([376, 288], -18),
    cinnamon([380, 304], 6),
    glass(spot, {
      colors: ['#f9dc8c', '#e0a436'],
      width: 92,
      height: 196,
      inside: sunkenIce,
      garnish:
        floatingIce +
        heap({ at: [-40, 6], size: [18, 8], count: 6, seed: 3 }, leaves('herb', 1.8)) +
        at([72, 4], { turn: 14, scale: 1.15 }, pear),
    }),
  ],
  // What fills a cup is placed around [0, 0], unlike the filling of a bowl, which uses the same
  // coordinates as the bowl itself. The steam is a separate part after the cup, 30 units above its
  // center.
  1821: () => [
    cup(
      [228, 146],
      108,
      '#35170a',
      oval(0, 0, 94, 61, 'none', 'stroke="#8a4a1e" stroke-width="5" opacity=".8"') +
        blurred(5, oval(-24, -24, 50, 13, '#c98a52', 'opacity=".6"')) +
        blurred(3, path('M30 24Q60 18 70 0Q72 26 34 36Z', '#8a5228', 'opacity=".6"')),
      slate,
    ),
    steam([228, 116]),
  ],
  // Three hearts, one inside the other, with their lower tips at y 56, 44 and 30. One blur covers
  // them all, so their edges soften alike.
  1822: () => [
    cup(
      [228, 146],
      112,
      '#b8743a',
      blurred(
        0.7,
        path(
          'M0 56C-84 34 -84 -34 -30 -42C-12 -44 0 -34 0 -26C0 -34 12 -44 30 -42C84 -34 84 34 0 56Z',
          '#fff4e2',
        ),
        line(
          'M0 44C-58 26 -60 -20 -28 -27C-12 -30 0 -18 0 -12C0 -18 12 -30 28 -27C60 -20 58 26 0 44Z',
          '#c98a50',
          5,
        ),
        line(
          'M0 30C-32 16 -34 -8 -18 -12C-8 -14 0 -4 0 0C0 -4 8 -14 18 -12C34 -8 32 16 0 30Z',
          '#c98a50',
          4,
        ),
      ),
      cream,
    ),
  ],
  1823: () => [
    cup(
      [228, 146],
      110,
      '#5f2d14',
      heap({ at: [0, 2], size: [66, 36], count: 11, seed: 3 }, marshmallow),
      rose,
    ),
    steam([228, 116]),
  ],
  // The back cover reaches y 144 and the front cover 128. The pages fill 129 to 138 of that gap,
  // which leaves a dark edge below them. The egg white is moved 14 to the right because that is
  // the middle of the front between the spine, ending at -82, and the edge at 110.
  2101: () => [
    at(
      [240, 202],
      { turn: -8, scale: 0.9 },
      lit(
        { soft: 2, height: 3, cast: 9 },
        path('M-104 -130H104Q112 -130 112 -122V136Q112 144 104 144H-104Z', '#24404f'),
      ),
      path('M-98 129H106V138H-98Z', '#f7efe0'),
      lit(
        { soft: 2, height: 3, grain: 0.15, fine: 0.5, cast: 0 },
        path('M-104 -130H104Q110 -130 110 -124V122Q110 128 104 128H-104Z', '#44677d'),
      ),
      path('M-104 -130H-82V128H-104Z', '#2c4b5f'),
      line('M-66 -114H94V112H-66Z', '#f3d98c', 2),
      lit(
        { soft: 6, height: 6, cast: 4 },
        path(blob(66, 54, 4, 0.12, 9), '#fffaf0', 'transform="translate(14 0)"'),
      ),
      lit({ soft: 8, height: 9, shine: 0.5, cast: 2 }, oval(16, -2, 27, 25, '#fdb024')),
      oval(7, -11, 7, 4, '#fff', 'opacity=".85"'),
    ),
  ],
  // The liquid uses picture coordinates, as the bowl does. The heart is drawn around zero instead,
  // and `at` moves it to the middle of the bowl.
  2301: () => [
    bowl(
      [240, 176],
      168,
      lit({ soft: 6, height: 4, shine: 0.5, cast: 0 }, oval(240, 180, 158, 103, '#eda536')) +
        at(
          [240, 178],
          { flat: true, scale: 1.25 },
          lit(
            { soft: 4, height: 5, cast: 0 },
            path(
              'M0 58C-70 18 -62 -44 -26 -44C-10 -44 0 -30 0 -22C0 -30 10 -44 26 -44C62 -44 70 18 0 58Z',
              '#fff8e8',
            ),
          ),
        ) +
        heap({ at: [240, 178], size: [130, 84], count: 16, seed: 7 }, leaves('herb', 0.9)),
      butter,
    ),
    steam([240, 130]),
  ],
  // The cloth ends at x = 56, so the third shape, centered on 84, lies beside it. Each shape is
  // lit on its own, which gives each its own shadow where they pass over the cloth.
  2401: () => [
    at(
      [240, 204],
      { turn: -10, scale: 1.1 },
      lit({ soft: 2, height: 3, cast: 7 }, path('M-96 -118H56V122H-96Z', '#c5d6c0')),
      line('M-86 -108H46V112H-86Z', '#fff', 2, 'stroke-dasharray="5 5" opacity=".8"'),
      ...[
        'M-60 -100Q-60 -112 -56 -112V-70H-50V-112H-44V-70H-38V-112Q-32 -112 -32 -100V-62Q-32 -44 -41 -38L-38 108Q-46 116 -54 108L-51 -38Q-60 -44 -60 -62Z',
        'M-8 108L-4 -10V-112C18 -100 20 -40 16 -8L10 -6V108Q1 116 -8 108Z',
        'M84 -112C108 -112 112 -50 90 -36L94 108Q86 116 78 108L80 -36C58 -50 62 -112 84 -112Z',
      ].map((shape) =>
        lit({ soft: 2.5, height: 4, grain: 0.2, fine: '.2 .02', cast: 5 }, path(shape, wood)),
      ),
    ),
  ],
};
