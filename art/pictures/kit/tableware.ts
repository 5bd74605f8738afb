// What food stands on and in. Round things are placed by the middle of their rim.
import { blurred, lit, mottled } from './light.ts';
import { at, clipped, disc, faded, line, linear, oval, path, radial, tilt } from './svg.ts';

/** The table under everything: warm paper in morning light. */
export function table(width = 480, height = 360, colour = '#f5ecdf'): string {
  const light = radial('#fffdf8 0 .95, #fffaf0 .45 .5, #fff6e6 1 0', [0.3, 0.15], 0.9);
  const all = `M0 0H${width}V${height}H0Z`;
  return path(all, colour) + path(all, light);
}

const shade = (x: number, y: number, rx: number, ry: number, strength = 0.34) =>
  blurred(7, oval(x + 5, y, rx, ry, '#5b2c10', `opacity="${strength}"`)) +
  blurred(2.5, oval(x + 2, y - 3, rx * 0.94, ry * 0.94, '#4a210a', `opacity="${strength}"`));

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

/** A plate of hand-thrown stoneware, `r` wide from its middle. */
export function plate(x: number, y: number, r: number, glaze = cream): string {
  const speckles = (radius: number) =>
    mottled(
      '#8a6a48',
      { fine: 0.35, amount: 0.17, edge: 14, opacity: 0.4, seed: 4 },
      disc(x, y, radius, '#000'),
    );
  return (
    shade(x, y + 10, r, r * tilt) +
    disc(x, y + 5, r * 0.985, glaze.edge) +
    lit({ soft: 3, height: 3, cast: 0 }, disc(x, y, r, glaze.rim)) +
    disc(x, y, r, 'none', `stroke="${glaze.edge}" stroke-width="1.6" opacity=".75"`) +
    disc(x, y + 1, r * 0.77, linear('#4a210a 0 .28, #4a210a .3 .04, #fff .7 0, #fff 1 .6')) +
    disc(x, y + 2.5, r * 0.755, glaze.well) +
    speckles(r)
  );
}

/** The front wall of a bowl hides what is in it up to the rim; draw the filling between the two. */
export function bowl(
  x: number,
  y: number,
  r: number,
  depth: number,
  filling: string,
  glaze = cream,
): string {
  const ry = r * tilt;
  const wall = `M${x - r} ${y}A${r} ${ry} 0 0 0 ${x + r} ${y}C${x + r} ${y + depth * 0.75} ${x + r * 0.6} ${y + ry * 0.55 + depth} ${x} ${y + ry * 0.55 + depth}S${x - r} ${y + depth * 0.75} ${x - r} ${y}Z`;
  const side = linear('#000 0 0, #35160a 1 .3');
  return (
    shade(x, y + ry * 0.35 + depth, r * 0.72, ry * 0.6, 0.42) +
    lit({ soft: 9, height: 12, cast: 0 }, path(wall, glaze.rim)) +
    path(wall, side) +
    mottled(
      '#8a6a48',
      { fine: 0.35, amount: 0.17, edge: 14, opacity: 0.4, seed: 4 },
      path(wall, '#000'),
    ) +
    disc(x, y, r, glaze.rim) +
    disc(x, y + 1, r * 0.945, glaze.well) +
    disc(x, y + 1, r * 0.945, linear('#35160a 0 .45, #35160a .5 .1, #35160a 1 0')) +
    filling +
    line(
      `M${x - r * 0.975} ${y}A${r * 0.975} ${ry * 0.975} 0 0 0 ${x + r * 0.975} ${y}`,
      glaze.rim,
      4.5,
    ) +
    line(
      `M${x - r * 0.8} ${y + ry * 0.6}A${r} ${ry} 0 0 0 ${x - r * 0.2} ${y + ry * 0.975}`,
      '#fff',
      1.5,
      'opacity=".7"',
    )
  );
}

/** A black pan with its handle to the upper right. */
export function skillet(x: number, y: number, r: number, filling: string): string {
  const iron = linear('#4a4644 0, #2b2827 1');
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

/** A board of light wood, its corners rounded. */
export function board(x: number, y: number, w: number, h: number, turn = 0): string {
  const shape = `M${-w} ${-h + 16}Q${-w} ${-h} ${-w + 20} ${-h}H${w - 20}Q${w} ${-h} ${w} ${-h + 16}V${h - 16}Q${w} ${h} ${w - 20} ${h}H${-w + 20}Q${-w} ${h} ${-w} ${h - 16}Z`;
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
  liquid: string;
  /** The surface, seen through the open top. */
  top: string;
  /** Stands or swims in the drink, drawn around the middle of its surface. */
  inside?: string;
  /** Hangs at the rim or sticks out. */
  garnish?: string;
  width?: number;
  height?: number;
  level?: number;
}

/** A tumbler whose rim lies around x, y. */
export function glass(x: number, y: number, drink: Drink): string {
  const {
    liquid,
    top,
    inside = '',
    garnish = '',
    width: w = 56,
    height: h = 165,
    level = 0.14,
  } = drink;
  const foot = w * 0.8;
  const flat = 0.3;
  const sides = (from: number, to: number, inset: number) => {
    const half = (t: number) => w + (foot - w) * t - inset;
    const [a, b] = [half(from), half(to)];
    const [ya, yb] = [y + h * from, y + h * to];
    return `M${x - a} ${ya}L${x - b} ${yb}A${b} ${b * flat} 0 0 0 ${x + b} ${yb}L${x + a} ${ya}A${a} ${a * flat} 0 0 1 ${x - a} ${ya}Z`;
  };
  const surface = w + (foot - w) * level - 3.5;
  const content = sides(level, 0.94, 3.5);
  return (
    shade(x, y + h + 2, foot, foot * flat + 3, 0.4) +
    blurred(9, oval(x + 46, y + h + 6, 60, 13, liquid, 'opacity=".35"')) +
    path(sides(0, 1, 0), '#dfe9ea', 'opacity=".5"') +
    path(content, liquid) +
    path(content, linear('#fff 0 .3, #fff .22 0, #30140a .7 0, #30140a 1 .3', [0, 0], [1, 0])) +
    oval(x, y + h * level, surface, surface * flat, top) +
    clipped(
      content + `M${x - w} ${y - 60}H${x + w}V${y + h * level + 4}H${x - w}Z`,
      at([x, y + h * level], {}, inside),
    ) +
    garnish +
    path(
      `M${x - w + 8} ${y + 14}L${x - foot + 7} ${y + h - 10}L${x - foot + 13} ${y + h - 8}L${x - w + 16} ${y + 16}Z`,
      '#fff',
      'opacity=".55"',
    ) +
    path(
      `M${x + w - 8} ${y + 20}L${x + foot - 6} ${y + h - 22}L${x + foot - 9} ${y + h - 20}L${x + w - 12} ${y + 22}Z`,
      '#fff',
      'opacity=".4"',
    ) +
    path(sides(0, 1, 0), 'none', 'stroke="#9fb3b8" stroke-width="1.1" opacity=".8"') +
    oval(x, y, w, w * flat, 'none', 'stroke="#fff" stroke-width="2.6"') +
    oval(x, y, w + 1, w * flat + 1, 'none', 'stroke="#9fb3b8" stroke-width=".8"')
  );
}

/** A cup on its saucer, the rim around x, y; `top` is drawn around the middle of the drink. */
export function cup(
  x: number,
  y: number,
  r: number,
  liquid: string,
  top = '',
  glaze = cream,
): string {
  const ry = r * tilt;
  const h = r * 0.95;
  const body = `M${x - r} ${y}A${r} ${ry} 0 0 0 ${x + r} ${y}C${x + r} ${y + h * 0.7} ${x + r * 0.7} ${y + h + ry * 0.3} ${x} ${y + h + ry * 0.36}S${x - r} ${y + h * 0.7} ${x - r} ${y}Z`;
  return (
    plate(x, y + h * 0.72, r * 1.72, glaze) +
    shade(x + 4, y + h * 1.02, r * 0.75, ry * 0.72, 0.4) +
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

export function steam(x: number, y: number): string {
  const wisp = (dx: number, s: number) =>
    line(
      `M${x + dx} ${y}c${-14 * s} -18 ${14 * s} -30 0 -50s${-10 * s} -26 ${2 * s} -42`,
      '#fff',
      7,
    );
  return faded(0.75, blurred(4, wisp(-20, 1), wisp(6, -1), wisp(30, 0.8)));
}
