// A pocket watch on an old map.
import { at, clipped, path, range } from '../pictures/kit/svg.ts';
import { form, grained, rings, shade, straight, type Layer } from './engrave.ts';
import { circle, fading, stroke } from './marks.ts';

/**
 * Centre of the watch. The dial, the hands, the chain and the case are placed from it, while the
 * map and its pin have their own coordinates.
 */
const [x, y] = [300, 178];

/** The six panels of the unfolded map. */
const panels = [
  'M40 74L126 54L130 156L34 172Z',
  'M126 54L222 76L224 172L130 156Z',
  'M222 76L320 54L326 154L224 172Z',
  'M34 172L130 156L136 262L28 282Z',
  'M130 156L224 172L228 284L136 262Z',
  'M224 172L326 154L336 264L228 284Z',
];

/**
 * Neighbouring panels repeat the same corners, such as 130 156, which four of them share. A corner
 * must be moved in all of its panels, or the map tears open.
 */
function map(): string {
  // With three panels in a row, odd and even alternate across and also down: panel 0 lies above
  // panel 3. So the two sides of a fold always have different shading.
  const sheets = panels.map((panel, i) =>
    form(
      panel,
      i % 2 ? fading('0 0, .4 1', 84, [1, 0], [0, 0]) : fading('0 0, .12 1', 94, [0, 0], [1, 0]),
      0.8,
    ),
  );
  // Each panel starts with a move and closes itself, so the joined text is one valid path that
  // covers the whole map. It clips the streets and the river, some of which run past the edges.
  const inside = panels.join('');
  const river = 'M30 232C70 214 96 238 130 222S190 182 224 196S300 190 336 164';
  const streets = 'M60 68L92 280M30 118L226 104L330 92M180 62L176 276M130 156L224 100';
  // The river is stroked 9 wide in black and then 5.4 in white, which leaves banks of 1.8 on both
  // sides and covers the streets that it crosses. The dashed route isn't clipped. It starts in the
  // middle of the cross and ends beside the pin's tip at 202 92.
  return (
    sheets.join('') +
    clipped(
      inside,
      stroke(streets, 1.5),
      stroke(river, 9),
      `<path d="${river}" fill="none" stroke="#fff" stroke-width="5.4"/>`,
    ) +
    `<path d="M64 252C84 200 110 190 126 150S170 96 200 92" fill="none" stroke="#000" stroke-width="4" stroke-dasharray="9 7"/>` +
    stroke('M56 244L72 260M72 244L56 260', 4.5)
  );
}

const pin = 'M202 92C190 74 180 66 180 52C180 39 190 30 202 30S224 39 224 52C224 66 214 74 202 92Z';

/**
 * Drawn pointing up from the centre, with a tail of 10 behind it, and then turned clockwise in
 * degrees. The sides narrow to 0.6 of the width at 60 % of the length, then swell and meet in a
 * point.
 */
function hand(length: number, turn: number, width: number): string {
  return at(
    [x, y],
    { turn },
    path(
      `M${-width} 10L${-width * 0.6} ${-length * 0.6}Q${-width * 2.4} ${-length * 0.72} 0 ${-length}Q${width * 2.4} ${-length * 0.72} ${width * 0.6} ${-length * 0.6}L${width} 10Z`,
      '#000',
    ),
  );
}

function dial(): string {
  // Marks are 6 degrees apart. Where `i` is a multiple of 5, the mark is 13 long instead of 4,
  // which gives twelve long ones for the hours.
  const marks = range(60).map((i) =>
    at(
      [x, y],
      { turn: i * 6 },
      path(i % 5 ? 'M-.6 -66V-62H.6V-66Z' : 'M-2.2 -67L-1.4 -54H1.4L2.2 -67Z', '#000'),
    ),
  );
  // The short hand at -52 degrees is just past 10, and the long one at 64 is between minutes 10
  // and 11. The two small circles come last to cover the point where the hands cross.
  return (
    marks.join('') +
    hand(38, -52, 3) +
    hand(56, 64, 2.2) +
    path(circle(x, y, 5), '#000') +
    path(circle(x, y, 1.8), '#fff')
  );
}

/** The chain of the watch. */
function chain(): string {
  // Position and direction of the next link, changed by each pass of the callback below. The links
  // must therefore be made in order, from the ring at the top of the watch outwards.
  let [px, py, heading] = [x + 20, y - 112, -20];
  return range(19)
    .map((i) => {
      // Even links are rings seen from the front and odd ones bars seen from the side. Each is
      // drawn before the step, so the first one is at the starting point.
      const link = at(
        [px, py],
        { turn: heading },
        i % 2
          ? path('M-6 -1.8H6V1.8H-6Z', '#000')
          : '<ellipse rx="7.5" ry="5" fill="none" stroke="#000" stroke-width="3"/>',
      );
      // Steps 9.4 units along the current heading, which is in degrees and must become radians for
      // `Math.cos` and `Math.sin`.
      px += Math.cos((heading * Math.PI) / 180) * 9.4;
      py += Math.sin((heading * Math.PI) / 180) * 9.4;
      // The heading rises from -20 to 97 over nine links, so the chain curves down, and then falls
      // again, which gives it an S shape.
      heading += i < 9 ? 13 : -13;
      return link;
    })
    .join('');
}

/**
 * Layers go from back to front. The watch's shadow has a radius of 92, slightly more than the
 * case's 90, and lies over the map and the pin. The case comes after the stem and hides its lower
 * end, and the ring comes after the chain and covers its first link.
 */
export function watchOnMap(): Layer[] {
  return [
    {
      art: at([8, 11], {}, ...panels.map((panel) => path(panel, shade(0.6)))),
      lines: straight(-32, 4.4),
    },
    { art: map(), lines: grained(4) },
    {
      art:
        form(pin, fading('0 0, .9 1', 0, [0.1, 0], [1, 1]), 2) +
        form(circle(202, 52, 8), shade(0), 1),
      lines: grained(3.2),
    },
    { art: path(circle(x + 9, y + 12, 92), shade(0.85)), lines: straight(-32, 4.4) },
    { art: chain(), lines: grained(3) },
    {
      art:
        form(circle(x, y - 112, 15), shade(0), 1.4) +
        path(circle(x, y - 112, 9), '#000') +
        form(
          `M${x - 11} ${y - 104}H${x + 11}L${x + 9} ${y - 84}H${x - 9}Z`,
          fading('0 0, .8 1', 90, [0, 0], [1, 0]),
          1.4,
        ),
      lines: grained(3.2),
    },
    {
      art:
        form(circle(x, y, 90), fading('0 0, .1 .4, .9 1', 0, [0.1, 0], [0.9, 1]), 3) +
        form(circle(x, y, 75), fading('.75 0, 0 .35', 0, [0.1, 0], [0.8, 1]), 1),
      lines: rings(x, y, 4.2),
    },
    { art: dial(), lines: grained(3) },
  ];
}
