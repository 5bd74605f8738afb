// Plates, bowls, glasses and boards. The position of round ones is the center of their rim.
import { blurred, lit, mottled } from './light.ts';
import {
  at,
  clipped,
  disc,
  faded,
  heap,
  line,
  linear,
  oval,
  path,
  range,
  tilt,
  type Point,
} from './svg.ts';

/**
 * The background of all pictures. It has one color, because gradients show steps in files this
 * small.
 */
export const table = (width = 480, height = 360): string =>
  path(`M0 0H${width}V${height}H0Z`, '#f8f0e5');

/** A dish on the table, shown from close up. */
export const served = (dish: string[], closeness = 1.14): string[] => [
  table(),
  at([240, 188], { scale: closeness }, at([-240, -208], {}, ...dish)),
];

/**
 * Two stacked shadows, a wide soft one and a smaller, sharper one, both shifted right, away from
 * the light. The dishes draw it before their body, which then covers its middle.
 */
const shade = (x: number, y: number, rx: number, ry: number, strength = 0.34) =>
  blurred(7, oval(x + 5, y, rx, ry, '#5b2c10', `opacity="${strength}"`)) +
  blurred(2.5, oval(x + 2, y - 3, rx * 0.94, ry * 0.94, '#4a210a', `opacity="${strength}"`));

/**
 * The rim color also covers the outer walls, well is the sunken inside, and edge serves for the
 * plate's outline, its side and the speckles.
 */
export interface Glaze {
  rim: string;
  well: string;
  edge: string;
}
export const cream: Glaze = { rim: '#fbf5ea', well: '#f3e9d8', edge: '#b98b5e' };
export const slate: Glaze = { rim: '#5f8096', well: '#49687d', edge: '#2c4b5f' };
export const sage: Glaze = { rim: '#c3d3bd', well: '#afc3aa', edge: '#7d9478' };
export const butter: Glaze = { rim: '#f8dc8c', well: '#f1cd73', edge: '#c8963a' };
export const rose: Glaze = { rim: '#efc3ac', well: '#e5b098', edge: '#b97858' };

/** Small dark spots in the glaze. */
const speckles = (x: number, y: number, rx: number, ry: number, glaze: Glaze) =>
  at(
    [x, y],
    { turn: 20 },
    heap({ at: [0, 0], size: [rx * 0.94, ry * 0.94], count: 90, seed: 6 }, ([sx, sy], i) =>
      oval(sx, sy, 0.5 + (i % 5) * 0.16, 0.4 + (i % 3) * 0.16, glaze.edge, 'opacity=".6"'),
    ),
  );

/** A stoneware plate with radius r. */
export function plate([x, y]: Point, r: number, glaze = cream): string {
  // Layers from the bottom up. The edge-colored disc 5 units lower shows as the plate's thickness.
  // The disc of 0.77 r, dark at the top and white at the bottom, is almost covered by the well of
  // 0.755 r; the thin ring that remains makes the well look sunken.
  return (
    shade(x, y + 10, r, r * tilt) +
    disc(x, y + 5, r * 0.985, glaze.edge) +
    lit({ soft: 3, height: 3, cast: 0 }, disc(x, y, r, glaze.rim)) +
    disc(x, y, r, 'none', `stroke="${glaze.edge}" stroke-width="1.6" opacity=".75"`) +
    disc(x, y + 1, r * 0.77, linear('#4a210a 0 .28, #4a210a .3 .04, #fff .7 0, #fff 1 .6')) +
    disc(x, y + 2.5, r * 0.755, glaze.well) +
    speckles(x, y, r * 0.97, r * 0.97 * tilt, glaze)
  );
}

/** A deep bowl. The filling may rise above its rim. */
export function bowl([x, y]: Point, r: number, filling: string, glaze = cream): string {
  const ry = r * tilt;
  const [foot, depth] = [r * 0.5, r * 0.5];
  const low = y + depth + foot * tilt * 0.55;
  // Starts along the front half of the rim, so the wall leaves the opening free, then goes down to
  // the foot and up again on the left.
  const wall = `M${x - r} ${y}A${r} ${ry} 0 0 0 ${x + r} ${y}C${x + r} ${y + depth * 0.66} ${x + foot * 1.5} ${low - 8} ${x + foot} ${low}Q${x} ${low + foot * tilt * 0.8} ${x - foot} ${low}C${x - foot * 1.5} ${low - 8} ${x - r} ${y + depth * 0.66} ${x - r} ${y}Z`;
  // The order matters: wall, rim, inside, filling, then the front of the rim once more, over the
  // filling. The clip lets the filling rise up to 3 r above the rim's center and spread to 2 r on
  // both sides, but below that center it ends at the front rim. The filling isn't moved, so it has
  // to be drawn around x and y.
  return (
    shade(x + 6, y + depth + 6, r * 0.8, ry * 0.68, 0.34) +
    lit({ soft: 9, height: 12, cast: 3 }, path(wall, glaze.rim)) +
    path(wall, linear('#35160a .5 0, #35160a 1 .34')) +
    disc(x, y, r, glaze.rim) +
    disc(x, y + 1, r * 0.95, glaze.well) +
    disc(x, y + 1, r * 0.95, linear('#35160a 0 .5, #35160a .5 .16, #35160a 1 0')) +
    clipped(
      `M${x - 2 * r} ${y - 3 * r}H${x + 2 * r}V${y}H${x + r * 0.98}A${r * 0.98} ${ry * 0.98} 0 0 1 ${x - r * 0.98} ${y}H${x - 2 * r}Z`,
      filling,
    ) +
    line(
      `M${x - r * 0.975} ${y}A${r * 0.975} ${ry * 0.975} 0 0 0 ${x + r * 0.975} ${y}`,
      glaze.rim,
      r * 0.035,
    ) +
    line(
      `M${x - r * 0.9} ${y + ry * 0.42}A${r} ${ry} 0 0 0 ${x - r * 0.3} ${y + ry * 0.95}`,
      '#fff',
      1.6,
      'opacity=".75"',
    )
  );
}

/** A woven basket with a napkin that hangs over the rim. */
export function basket([x, y]: Point, r: number, filling: string): string {
  const ry = r * tilt;
  const depth = r * 0.44;
  const wall = `M${-r} 0A${r} ${ry} 0 0 0 ${r} 0L${r * 0.84} ${depth}A${r * 0.84} ${ry * 0.84} 0 0 1 ${-r * 0.84} ${depth}Z`;
  const straws = ['#dba765', '#c58a45'];
  const weave = range(5).flatMap((row) =>
    range(25).map((i) => {
      // Goes from 0 at the left end toward half a turn at the right. Odd rows are shifted by half
      // a step, so their straws cover the joints of the row above, as in brickwork.
      const a = Math.PI * ((i + (row % 2) * 0.5) / 24.5);
      // The rows shrink with the wall: the fifth has 1 - 4 * 0.034 = 0.864 of the radius.
      const reach = r * (1 - row * 0.034);
      const down = Math.sin(a) * reach * tilt + (row + 0.6) * depth * 0.21;
      // The straws get narrower toward the sides, where the sine nears 0, so the weave seems to
      // curve away.
      return oval(
        -Math.cos(a) * reach,
        down,
        r * 0.07 * Math.sin(a) + 2.5,
        depth * 0.1,
        straws[i % 2] ?? '',
      );
    }),
  );
  // 52 is even, so the two colors also alternate where the ring closes. The turn is the direction
  // of the ellipse at that point plus 24 degrees for the twist; at a = 0 it is 90 + 24 = 114.
  const braid = range(52).map((i) => {
    const a = (i / 52) * Math.PI * 2;
    return at(
      [Math.cos(a) * r, Math.sin(a) * ry],
      { turn: (Math.atan2(Math.cos(a) * ry, -Math.sin(a) * r) * 180) / Math.PI + 24 },
      oval(0, 0, r * 0.078, r * 0.036, straws[i % 2] ?? ''),
    );
  });
  const corner = `M${-r * 0.78} ${ry * 0.44}Q${-r * 0.5} ${ry * 0.8} ${-r * 0.1} ${ry * 0.92}L${-r * 0.56} ${ry + depth * 0.72}Z`;
  // The filling is inside this group, so its origin is the center of the rim, unlike in the bowl.
  // The braid comes after the filling and covers its edge. The napkin's corner comes after the
  // braid, or it wouldn't hang over the rim.
  return at(
    [x, y],
    {},
    shade(6, depth + 8, r * 0.92, ry * 0.86, 0.36),
    lit({ soft: 1.6, height: 4, cast: 3 }, path(wall, '#8a5526'), clipped(wall, ...weave)),
    path(wall, linear('#35160a .3 0, #35160a 1 .4')),
    lit({ soft: 8, height: 14, grain: 0.6, fine: 0.013, cast: 0 }, disc(0, 0, r * 0.97, '#fbf6ec')),
    disc(0, 0, r * 0.97, linear('#35160a 0 .4, #35160a .4 .05, #35160a 1 0')),
    filling,
    lit({ soft: 1.6, height: 4, cast: 3 }, ...braid),
    lit({ soft: 4, height: 6, grain: 0.2, fine: 0.02, cast: 4 }, path(corner, '#fbf6ec')),
    line(
      `M${-r * 0.72} ${ry * 0.6}L${-r * 0.55} ${ry + depth * 0.56}L${-r * 0.18} ${ry * 0.98}`,
      '#5f8096',
      3,
    ),
  );
}

/** A black pan. Its handle points to the upper right. */
export function skillet([x, y]: Point, r: number, filling: string): string {
  const iron = linear('#4a4644 0, #2b2827 1');
  // The handle comes before the pan, so the rim covers part of the joint. The cooking surface lies
  // 6 units below the rim, and the filling has to fit into it, because nothing clips it.
  return (
    shade(x, y + 15, r, r * tilt, 0.4) +
    at(
      [x + r * 0.74, y - r * 0.44],
      { turn: -32 },
      lit(
        { soft: 3, height: 5, shine: 0.5, cast: 6 },
        path('M0 -12H52C72 -15 84 -11 84 0S72 15 52 12H0Z', '#3b3735'),
      ),
      oval(68, 0, 7, 4, '#f0e4d4'),
    ) +
    path(
      `M${x - r} ${y}A${r} ${r * tilt} 0 0 0 ${x + r} ${y}L${x + r * 0.93} ${y + 12}A${r * 0.93} ${r * tilt * 0.93} 0 0 1 ${x - r * 0.93} ${y + 12}Z`,
      linear('#24201f 0, #151211 1'),
    ) +
    lit({ soft: 2, height: 4, shine: 0.6, cast: 0 }, disc(x, y, r, '#45403e')) +
    disc(x, y + 2, r * 0.93, '#1c1918') +
    disc(x, y + 6, r * 0.89, iron) +
    filling
  );
}

/** A board of light wood with rounded corners. */
export function board([x, y]: Point, w: number, h: number, turn = 0): string {
  // w and h are half the width and depth. The corners take 20 units across and 16 down, so the
  // board has to be larger than that.
  const shape = `M${-w} ${-h + 16}Q${-w} ${-h} ${-w + 20} ${-h}H${w - 20}Q${w} ${-h} ${w} ${-h + 16}V${h - 16}Q${w} ${h} ${w - 20} ${h}H${-w + 20}Q${-w} ${h} ${-w} ${h - 16}Z`;
  // Shadow, side and top are the same shape at different offsets. In the mottling, a low frequency
  // across and a high one down stretch the noise into long streaks of wood grain.
  return at(
    [x, y],
    { turn },
    blurred(7, at([5, 14], {}, path(shape, '#5b2c10', 'opacity=".4"'))),
    at([0, 9], {}, path(shape, '#9a5f2e')),
    lit({ soft: 2, height: 3, cast: 0 }, path(shape, linear('#dba766 0, #cf9654 1'))),
    mottled(
      '#a3652f',
      { fine: '.006 .13', amount: 0.5, edge: 3.5, opacity: 0.5, seed: 8 },
      path(shape, '#000'),
    ),
    mottled(
      '#f3cf96',
      { fine: '.004 .09', amount: 0.36, edge: 4, opacity: 0.5, seed: 3 },
      path(shape, '#000'),
    ),
  );
}

export interface Drink {
  /** Light and dark color of the drink. */
  colors: readonly [string, string];
  /** Floats in the drink. Its origin is the center of the rim. */
  inside?: string;
  /** Stands out of the drink or sits on the rim. */
  garnish?: string;
  /**
   * Half the width of the rim.
   */
  width?: number;
  /**
   * From the center of the rim to the center of the base.
   */
  height?: number;
  /** Adds drops of water to the glass. */
  cold?: boolean;
}

/** A glass. The center of its rim is on the spot. */
export function glass([x, y]: Point, drink: Drink): string {
  const { colors, inside = '', garnish = '', width: w = 84, height: h = 206, cold = true } = drink;
  // Flatter than the tilt of the plates, so the glass is seen more from the side.
  const flat = 0.3;
  // Half the width at a depth from 0, the rim, to 1, the base. The default of 84 narrows to 67.2.
  const half = (down: number) => w * (1 - 0.2 * down);
  // Both ends follow the front of their ellipse, so the top of the drink lacks its back half until
  // the surface oval covers it.
  const sides = (from: number, to: number, inset: number) => {
    const [a, b] = [half(from) - inset, half(to) - inset];
    const [ya, yb] = [h * from, h * to];
    return `M${-a} ${ya}L${-b} ${yb}A${b} ${b * flat} 0 0 0 ${b} ${yb}L${a} ${ya}A${a} ${a * flat} 0 0 1 ${-a} ${ya}Z`;
  };
  const [level, bottom] = [0.12, 0.93];
  // The inset of 4 leaves a wall of clear glass. The surface needs the same level and inset, or it
  // wouldn't meet the sides of the drink.
  const body = sides(level, bottom, 4);
  const surface = half(level) - 4;
  // A glass that isn't cold has a count of 0, so the heap stays empty.
  const drops = heap(
    { at: [0, h * 0.56], size: [w * 0.78, h * 0.36], count: cold ? 42 : 0, seed: 12 },
    ([dx, dy], i) =>
      oval(dx, dy, 1.1 + (i % 4) * 0.5, 1.3 + (i % 4) * 0.6, '#fff', 'opacity=".55"') +
      oval(dx + 0.5, dy + 0.8, 0.8 + (i % 4) * 0.4, 0.8 + (i % 4) * 0.4, colors[1], 'opacity=".4"'),
  );
  // What floats inside is clipped to the drink and partly covered by its surface, while the
  // garnish comes after the surface and has no clip. The rim goes last and runs in front of both.
  return at(
    [x, y],
    {},
    shade(4, h + 3, half(1) * 1.02, half(1) * flat + 4, 0.34),
    blurred(10, oval(w * 0.9, h + 8, w * 0.95, 15, colors[0], 'opacity=".5"')),
    path(sides(0, 1, 0), '#e4eeee', 'opacity=".55"'),
    path(body, linear(`${colors[0]} 0, ${colors[1]} .8, ${colors[0]} 1`)),
    clipped(body, inside),
    path(
      body,
      linear(
        '#3a1606 0 .34, #3a1606 .14 0, #fff .3 .16, #fff .5 0, #3a1606 .82 0, #3a1606 1 .4',
        [0, 0],
        [1, 0],
      ),
    ),
    oval(0, h * level, surface, surface * flat, colors[0]),
    oval(0, h * level, surface, surface * flat, linear('#fff 0 .1, #fff 1 .55')),
    garnish,
    drops,
    path(sides(0, 1, 0), 'none', 'stroke="#8fa7ad" stroke-width="1.2" opacity=".7"'),
    blurred(
      0.6,
      path(
        `M${-w + 11} ${h * 0.1}L${-half(0.9) + 10} ${h * 0.88}L${-half(0.9) + 19} ${h * 0.9}L${-w + 24} ${h * 0.12}Z`,
        '#fff',
        'opacity=".6"',
      ),
    ),
    blurred(
      0.6,
      path(
        `M${w - 9} ${h * 0.16}L${half(0.8) - 8} ${h * 0.8}L${half(0.8) - 12} ${h * 0.81}L${w - 15} ${h * 0.17}Z`,
        '#fff',
        'opacity=".5"',
      ),
    ),
    oval(
      0,
      h * 0.985,
      half(1) - 5,
      (half(1) - 5) * flat,
      linear('#fff 0 0, #fff .6 .1, #fff 1 .85'),
    ),
    oval(0, 0, w, w * flat, 'none', 'stroke="#fff" stroke-width="3" opacity=".95"'),
    oval(0, 0, w + 1.4, w * flat + 1.4, 'none', 'stroke="#8fa7ad" stroke-width=".8" opacity=".8"'),
  );
}

/**
 * A cup on a saucer. The center of its rim is at x, y; the origin of `top` is the center of the
 * drink.
 */
export function cup([x, y]: Point, r: number, liquid: string, top = '', glaze = cream): string {
  const ry = r * tilt;
  const h = r * 0.95;
  const body = `M${x - r} ${y}A${r} ${ry} 0 0 0 ${x + r} ${y}C${x + r} ${y + h * 0.7} ${x + r * 0.7} ${y + h + ry * 0.3} ${x} ${y + h + ry * 0.36}S${x - r} ${y + h * 0.7} ${x - r} ${y}Z`;
  // The handle comes before the body, which hides its ends. The drink lies 4 units below the rim.
  // The clip stays in the outer coordinates while the group inside it moves the origin of the
  // topping, so the topping ends at the edge of the drink.
  return (
    plate([x, y + h * 0.72], r * 1.72, glaze) +
    shade(x + 8, y + h * 1.02, r * 0.72, ry * 0.44, 0.4) +
    lit(
      { soft: 3, height: 4, cast: 5 },
      line(
        `M${x + r * 0.86} ${y + h * 0.22}C${x + r * 1.6} ${y - h * 0.05} ${x + r * 1.62} ${y + h * 0.72} ${x + r * 0.7} ${y + h * 0.76}`,
        glaze.rim,
        r * 0.17,
      ),
    ) +
    lit({ soft: 8, height: 10, cast: 0 }, path(body, glaze.rim)) +
    path(body, linear('#35160a 0 0, #35160a 1 .22')) +
    disc(x, y, r, glaze.rim) +
    disc(x, y + 1, r * 0.93, linear('#5a3a22 0, #d9c3a5 1')) +
    disc(x, y + 4, r * 0.885, liquid) +
    clipped(
      `M${x - r * 0.885} ${y + 4}a${r * 0.885} ${r * 0.885 * tilt} 0 1 0 ${r * 1.77} 0a${r * 0.885} ${r * 0.885 * tilt} 0 1 0 ${-r * 1.77} 0Z`,
      at([x, y + 4], {}, top),
    ) +
    disc(x, y, r * 0.965, 'none', `stroke="#fff" stroke-width="2.4" opacity=".9"`)
  );
}

export function steam([x, y]: Point): string {
  // s scales the curve sideways, and a negative one mirrors it. The height stays at 58 + 50 = 108.
  const wisp = (dx: number, s: number) =>
    line(
      `M${x + dx} ${y}c${-16 * s} -20 ${16 * s} -34 ${2 * s} -58s${-12 * s} -30 ${4 * s} -50`,
      '#fff',
      9,
    );
  return faded(0.6, blurred(6, wisp(-24, 1), wisp(10, -1)), blurred(3, wisp(-8, 0.7)));
}
