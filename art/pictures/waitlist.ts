// Pictures for the waitlist: egg cartons for the party size, the game, and app store badges.
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import opentype from 'opentype.js';
import { png, webp, type Export } from './kit/export.ts';
import { blurred, lit } from './kit/light.ts';
import { at, clipped, line, linear, oval, path, picture, range, type Point } from './kit/svg.ts';

/**
 * The outline is centered near the origin, from -40 at the narrow top to 38 at the bottom. An egg
 * placed at y - 18 therefore ends at y + 20.
 */
const eggShape = 'M0 -40C17 -40 29 -13 29 6C29 26 17 38 0 38S-29 26 -29 6C-29 -13 -17 -40 0 -40Z';

/**
 * The carton picks a color with an index modulo 6, so the length and that number must change
 * together. Steps of 5 visit the colors in the order 0, 5, 4, 3, 2, 1, and both rows start at 0.
 */
const shells = ['#f6dfc2', '#e9b98c', '#fbf1e2', '#dfa878', '#f2cfa8', '#fdf6ea'];

const egg = (spot: Point, shell: string): string =>
  at(
    spot,
    {},
    lit({ soft: 11, height: 15, cast: 4 }, path(eggShape, shell)),
    blurred(2, oval(-10, -15, 6, 11, '#fff', 'opacity=".75" transform="rotate(24 -10 -15)"')),
  );

const pulp = '#d3c8b4';
const rough = { grain: 0.1, fine: 0.16 };

/** An egg carton with two rows of six. The party's eggs are on the left. */
function carton(eggs: number): string {
  const column = (i: number) => 77 + i * 65;
  // The second parameter is the index of the row's first egg. With 8 eggs, the back row fills 0 to
  // 5 and the front row fills 6 and 7.
  const row = (y: number, from: number) =>
    range(6).map((i) => {
      const x = column(i);
      // Clips the egg to the space above the hole plus the front half of the hole's ellipse. The
      // egg's lower edge disappears behind the rim, so it seems to sit in the cup instead of lying
      // on it.
      const front = `M${x - 60} ${y - 90}H${x + 60}V${y + 1}H${x + 29}A29 16 0 0 1 ${x - 29} ${y + 1}H${x - 60}Z`;
      const sits = from + i < eggs;
      return (
        lit({ soft: 3, height: 5, ...rough, cast: 2 }, oval(x, y, 35, 21, pulp)) +
        oval(x, y + 1, 29, 16, linear('#4f4436 0, #8f806a 1')) +
        (sits ? clipped(front, egg([x, y - 18], shells[(from + i * 5) % 6] ?? '')) : '')
      );
    });
  const lid = range(6).map((i) =>
    lit(
      { soft: 7, height: 8, ...rough, cast: 0 },
      path(`M${column(i) - 29} 112V44Q${column(i)} 28 ${column(i) + 29} 44V112Z`, '#c8bca7'),
    ),
  );
  // Later parts cover earlier ones. The back row has to come before the front row, whose eggs
  // reach up to y = 147, over the holes behind them. The front wall follows the eggs, and its
  // lower edge runs from right to left, hence the reversed columns.
  return picture(
    480,
    320,
    blurred(8, oval(246, 290, 214, 16, '#5b2c10', 'opacity=".35"')),
    lit(
      { soft: 5, height: 7, ...rough, cast: 3 },
      path('M30 128L40 34Q42 20 58 20H422Q438 20 440 34L450 128Z', pulp),
    ),
    ...lid,
    lit({ soft: 5, height: 6, ...rough, cast: 4 }, path('M28 122H452L462 236H18Z', pulp)),
    ...row(147, 0),
    ...row(205, 6),
    lit(
      { soft: 7, height: 11, ...rough, cast: 3 },
      path(
        `M18 230H462L448 282Q444 292 430 292${range(6)
          .map((i) => `Q${column(5 - i) + 24} 296 ${column(5 - i)} 296T${column(5 - i) - 32} 286`)
          .join('')}Q36 292 32 282Z`,
        pulp,
      ),
    ),
    ...range(5).map((i) => line(`M${column(i) + 32} 236V282`, '#8d8069', 3, 'opacity=".5"')),
  );
}

const coffee = '#534e4c';
const outlined = `stroke="${coffee}" stroke-linejoin="round"`;

/** The game's pictures have the style of the animations: flat, with an outline. */
const ball = [
  path(
    'M30 2C46 2 58 28 58 48C58 68 46 78 30 78S2 68 2 48C2 28 14 2 30 2Z',
    '#fff',
    `${outlined} stroke-width="3.5"`,
  ),
  path(
    'M46 20C52 30 55 40 55 48C55 65 44 75 30 75C22 75 15 72 11 67C34 74 50 58 46 20Z',
    '#eadfce',
  ),
  path('M17 22Q11 32 10 44', 'none', 'stroke="#fff" stroke-width="4" stroke-linecap="round"'),
  oval(22, 46, 3, 4, coffee),
  oval(38, 46, 3, 4, coffee),
  line('M25 55Q30 60 35 55', coffee, 2.6),
].join('');

/**
 * Fills a box of 160 by 24 exactly: the outline runs 1.5 inside the edges, which is half of its
 * stroke. The handle comes first, so the blade hides its open end.
 */
const spatula = [
  path('M72 6H150Q158.5 6 158.5 12T150 18H72Z', '#ecaf61', `${outlined} stroke-width="3"`),
  path(
    'M10 1.500H66Q78 1.5 78 12T66 22.500H10Q1.5 22.5 1.5 12T10 1.500Z',
    '#3f5e71',
    `${outlined} stroke-width="3"`,
  ),
  line('M16 8H60M16 16H60', '#6e93aa', 3),
  line('M92 10H146', '#f7d9ac', 2.4),
].join('');

const gameButton = picture(
  96,
  96,
  oval(48, 48, 46, 46, '#d5e0e7', 'stroke="#3f5e71" stroke-width="4"'),
  at([31, 10], { scale: 0.58 }, ball),
  at([14, 66], { turn: -6, scale: 0.44 }, spatula),
  line('M22 30Q18 38 20 46M76 26Q80 34 78 42', '#6e93aa', 3),
);

const fontFile = createRequire(import.meta.url).resolve(
  '@fontsource/open-sans/files/open-sans-latin-700-normal.woff',
);
/**
 * A small Buffer can be a slice of a larger shared pool, and its buffer property would then expose
 * the whole pool. The copy owns a buffer with just the bytes of the font.
 */
const font = opentype.parse(Uint8Array.from(readFileSync(fontFile)).buffer);

/** A simple store badge. The names of the stores aren't translated. */
const badge = (store: string, sign: string): string =>
  picture(
    270,
    80,
    path('M14 1H256Q269 1 269 14V66Q269 79 256 79H14Q1 79 1 66V14Q1 1 14 1Z', '#224052'),
    at([44, 40], {}, sign),
    path(font.getPath(store, 80, 50, 29).toPathData(1), '#fff'),
  );

const play = path(
  'M-13 -19Q-13 -23 -9 -21L17 -3Q21 0 17 3L-9 21Q-13 23 -13 19Z',
  linear('#f0dc29 0, #ecaf61 1'),
);
const phone = [
  path('M-12 -24H12Q16 -24 16 -20V20Q16 24 12 24H-12Q-16 24 -16 20V-20Q-16 -24 -12 -24Z', '#fff'),
  path('M-12 -17H12V15H-12Z', '#3f5e71'),
  line('M0 -10V7M-7 1L0 8L7 1', '#f0dc29', 3.6),
].join('');

/**
 * The keys are file names. The cartons and the game's objects pass the picture's own width as the
 * last number, the button and the badges twice that width, such as 192 for 96.
 */
export const waitlist: Record<string, Export> = {
  ...Object.fromEntries(
    range(12).map((i) => [`carton-eggs-${i + 1}.webp`, webp(() => carton(i + 1), 480)]),
  ),
  'egg-pong.png': png(() => gameButton, 192),
  // The game uses the size of these files as the size of its objects.
  'pong-game/egg.png': png(() => picture(60, 80, ball), 60),
  'pong-game/paddle.png': png(() => picture(160, 24, spatula), 160),
  'google_play.png': png(() => badge('Google Play', play), 540),
  'apple_store.png': png(() => badge('App Store', phone), 540),
};
