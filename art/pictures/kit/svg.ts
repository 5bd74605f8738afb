// Helpers for drawing SVG: points, paths, colors and random numbers with a seed. Drawings are
// strings of SVG.
import { createHash } from 'node:crypto';

export type Point = readonly [x: number, y: number];

/** Flattens circles on the table, because the viewer looks at them from above at an angle. */
export const tilt = 0.66;

export const range = (count: number): number[] => Array.from({ length: count }, (_, i) => i);

export const round = (value: number): number => Math.round(value * 100) / 100;

interface Random {
  /** Returns a random number between the two. */
  (from: number, to: number): number;
  pick<T>(list: readonly T[]): T;
}

/** Returns a random number generator with a seed, so that each run gives the same picture. */
export function seededRandom(seed: number): Random {
  let state = (seed * 2654435761) % 2147483647 || 1;
  const next = () => (state = (state * 48271) % 2147483647) / 2147483647;
  next();
  const between = (from: number, to: number) => from + (to - from) * next();
  return Object.assign(between, {
    pick: <T>(list: readonly T[]): T => list[Math.floor(next() * list.length)] as T,
  });
}

// Gradients and filters are named by a hash of their content, so equal ones are written only once.
const definitions = new Map<string, string>();

export function define(markup: string): string {
  const id = `d${createHash('sha1').update(markup).digest('hex').slice(0, 8)}`;
  definitions.set(id, markup.replace('>', ` id="${id}">`));
  return `url(#${id})`;
}

/** Returns a complete SVG, with the definitions that it uses. */
export function picture(width: number, height: number, ...parts: string[]): string {
  const body = parts.join('');
  const used = new Set([...body.matchAll(/url\(#(\w+)\)/g)].map((match) => match[1] ?? ''));
  const defs = [...used].map((id) => definitions.get(id) ?? '').join('');
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}"><defs>${defs}</defs>${body}</svg>`;
}

/** Parses gradient stops such as "#fff 0, #000 .5 .3": color, position and optional opacity. */
function stops(list: string): string {
  return list
    .split(/,\s*/)
    .map((stop) => {
      const [color, offset, opacity = '1'] = stop.split(' ');
      return `<stop offset="${offset}" stop-color="${color}" stop-opacity="${opacity}"/>`;
    })
    .join('');
}

export const radial = (list: string, at: Point = [0.5, 0.5], r = 0.5): string =>
  define(`<radialGradient cx="${at[0]}" cy="${at[1]}" r="${r}">${stops(list)}</radialGradient>`);

/** A linear gradient from top to bottom, or along the given line. */
export const linear = (list: string, from: Point = [0, 0], to: Point = [0, 1]): string =>
  define(
    `<linearGradient x1="${from[0]}" y1="${from[1]}" x2="${to[0]}" y2="${to[1]}">${stops(list)}</linearGradient>`,
  );

export const path = (d: string, fill: string, more = ''): string =>
  `<path d="${d}" fill="${fill}" ${more}/>`;

export const line = (d: string, stroke: string, width: number, more = ''): string =>
  `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`;

export const oval = (
  x: number,
  y: number,
  rx: number,
  ry: number,
  fill: string,
  more = '',
): string =>
  `<ellipse cx="${round(x)}" cy="${round(y)}" rx="${round(rx)}" ry="${round(ry)}" fill="${fill}" ${more}/>`;

/** A circle on the table, so it's flattened. */
export const disc = (x: number, y: number, r: number, fill: string, more = ''): string =>
  oval(x, y, r, r * tilt, fill, more);

export interface Place {
  turn?: number;
  scale?: number;
  /** Set for drawings from above that lie on the table. */
  flat?: boolean;
}

export const at = (
  [x, y]: Point,
  { turn = 0, scale = 1, flat = false }: Place,
  ...parts: string[]
): string =>
  `<g transform="translate(${round(x)} ${round(y)})${flat ? ` scale(1 ${tilt})` : ''} rotate(${round(turn)}) scale(${round(scale)})">${parts.join('')}</g>`;

export const faded = (opacity: number, ...parts: string[]): string =>
  `<g opacity="${opacity}">${parts.join('')}</g>`;

export function clipped(shape: string, ...parts: string[]): string {
  const clip = define(`<clipPath><path d="${shape}"/></clipPath>`);
  return `<g clip-path="${clip}">${parts.join('')}</g>`;
}

/** Returns a smooth path through all points. */
export function smoothPath(points: readonly Point[], closed = true): string {
  const count = points.length;
  const point = (i: number): Point =>
    (closed ? points[(i + count) % count] : points[Math.min(Math.max(i, 0), count - 1)]) as Point;
  const start = point(0);
  const curves = range(closed ? count : count - 1).map((i) => {
    const [a, b, c, d] = [point(i - 1), point(i), point(i + 1), point(i + 2)];
    const near = [b[0] + (c[0] - a[0]) / 6, b[1] + (c[1] - a[1]) / 6];
    const far = [c[0] - (d[0] - b[0]) / 6, c[1] - (d[1] - b[1]) / 6];
    return `C${[...near, ...far, ...c].map(round).join(' ')}`;
  });
  return `M${round(start[0])} ${round(start[1])}${curves.join('')}${closed ? 'Z' : ''}`;
}

/** An irregular round shape. */
export function blob(rx: number, ry: number, seed: number, wobble = 0.08, count = 10): string {
  const roll = seededRandom(seed);
  return smoothPath(
    range(count).map((i) => {
      const angle = (i / count) * Math.PI * 2;
      const reach = 1 + roll(-wobble, wobble);
      return [Math.cos(angle) * rx * reach, Math.sin(angle) * ry * reach];
    }),
  );
}

export interface Heap {
  at: Point;
  /** Half its width and depth. */
  size: Point;
  count: number;
  seed?: number;
  /** Height of the middle above the edge. */
  rise?: number;
}

/** Draws one piece, centered on the spot. */
export type Piece = (spot: Point, index: number, roll: Random) => string;

/** Spreads pieces evenly over an ellipse, from back to front. */
export function heap({ at: [x, y], size, count, seed = 1, rise = 0 }: Heap, piece: Piece): string {
  const roll = seededRandom(seed);
  return range(count)
    .map((i) => {
      const angle = i * 2.39996 + roll(-0.3, 0.3);
      const reach = Math.sqrt((i + 0.5) / count) * roll(0.92, 1.04);
      const [dx, dy] = [Math.cos(angle) * size[0] * reach, Math.sin(angle) * size[1] * reach];
      const spot: Point = [x + dx, y + dy - rise * (1 - reach * reach)];
      return { depth: dy, drawn: piece(spot, i, roll) };
    })
    .sort((a, b) => a.depth - b.depth)
    .map(({ drawn }) => drawn)
    .join('');
}

/** Alternates between the pieces. */
export const mixed =
  (...pieces: Piece[]): Piece =>
  (spot, i, roll) =>
    (pieces[i % pieces.length] as Piece)(spot, i, roll);
