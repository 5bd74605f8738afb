// Converts drawings to engravings in one color. The grays of a drawing set the width of the lines.
import sharp from 'sharp';
import { at, clipped, path, picture } from '../pictures/kit/svg.ts';

const ink = { r: 0x2c, g: 0x4b, b: 0x5f };

/** Resolution of the engraving relative to the drawing, for sharp screens. */
const scale = 1.5;
/** Internal resolution relative to the engraving, which smooths the edges. */
const fineness = 3;

/**
 * Returns the position of a point between the lines. Whole numbers are halfway between two lines,
 * halves on a line.
 */
export type Lines = (x: number, y: number, grain: number) => number;

export interface Layer {
  art: string;
  lines: Lines;
}

export const straight = (degrees: number, pitch: number): Lines => {
  const [sin, cos] = [Math.sin((degrees * Math.PI) / 180), Math.cos((degrees * Math.PI) / 180)];
  return (x, y) => (x * sin - y * cos) / pitch;
};

export const rings =
  (x0: number, y0: number, pitch: number): Lines =>
  (x, y) =>
    Math.hypot(x - x0, y - y0) / pitch;

export const rays =
  (x0: number, y0: number, count: number): Lines =>
  (x, y) =>
    (Math.atan2(y - y0, x - x0) / (2 * Math.PI)) * count;

/** Curved lines, like the hoops of a barrel. They curve up if `bend` is negative. */
export const hoops =
  (x0: number, pitch: number, bend: number): Lines =>
  (x, y) =>
    (y - bend * (x - x0) ** 2) / pitch;

/** Lines whose direction depends on the part of the drawing. `shade` sets it. */
export const grained =
  (pitch: number): Lines =>
  (x, y, grain) =>
    (x * Math.sin(grain) - y * Math.cos(grain)) / pitch;

/**
 * Returns the gray for a depth from 0 (paper) to 1 (ink). It also contains the direction for
 * `grained` lines.
 */
export function shade(depth: number, degrees = 0): string {
  const grain = (((degrees % 180) + 180) % 180) / 180;
  const part = (value: number) =>
    Math.round(value * 255)
      .toString(16)
      .padStart(2, '0');
  return `#${part(1 - depth)}${part(grain)}00`;
}

/** A shape whose outline is wider on the side away from the light. */
export function form(outline: string, fill: string, swell = 1.6): string {
  return (
    path(outline, '#000', 'stroke="#000" stroke-width="2" stroke-linejoin="round"') +
    clipped(outline, at([-swell * 0.6, -swell], {}, path(outline, fill)))
  );
}

/** Engraves the layers on a transparent background. The last one is on top. */
export async function engrave(
  width: number,
  height: number,
  layers: readonly Layer[],
): Promise<Buffer> {
  const zoom = scale * fineness;
  const [across, down] = [width * zoom, height * zoom];
  const block = (art: string) =>
    sharp(Buffer.from(picture(width, height, art)), { density: 72 * zoom })
      .resize(across, down)
      .ensureAlpha()
      .raw()
      .toBuffer();
  const wood = await block(fibres(width, height));
  const print = new Uint8Array(across * down);
  for (const { art, lines } of layers) {
    const pixels = await block(art);
    for (let i = 0; i < print.length; i++) {
      const [dark, grain, alpha] = [
        pixels[i * 4] ?? 0,
        pixels[i * 4 + 1] ?? 0,
        pixels[i * 4 + 3] ?? 0,
      ];
      if (!alpha) continue;
      const [x, y] = [(i % across) / zoom, Math.floor(i / across) / zoom];
      const line = lines(x, y, (grain / 255) * Math.PI) + slip(wood[i * 4]) * 0.7;
      const cut = inkAt(1 - dark / 255, line, slip(wood[i * 4 + 1]) * 0.25);
      print[i] = (print[i] ?? 0) * (1 - alpha / 255) + cut * alpha;
    }
  }
  return transparent(width * scale, height * scale, await reduceGrays(print, across, down));
}

/** Two noise patterns, in red and green. They make lines and edges slightly irregular. */
const fibres = (width: number, height: number): string =>
  `<filter id="n" x="0" y="0" width="100%" height="100%"><feTurbulence type="fractalNoise" baseFrequency=".035" numOctaves="3" seed="3"/><feColorMatrix values="1 0 0 0 0 0 1 0 0 0 0 0 1 0 0 0 0 0 0 1"/></filter><rect width="${width}" height="${height}" filter="url(#n)"/>`;

const slip = (noise = 128): number => noise / 255 - 0.5;

/** Returns the ink at a point, from 0 to 1. Darker spots have wider lines. */
function inkAt(depth: number, line: number, chip: number): number {
  if (depth < 0.05) return 0;
  if (depth > 0.95) return 1;
  const off = Math.abs(line - Math.floor(line) - 0.5) * 2;
  return Math.min(1, Math.max(0, (depth + chip - off) * 8 + 0.5));
}

/** Reduces the number of gray levels, which halves the file size without a visible difference. */
async function reduceGrays(print: Uint8Array, across: number, down: number): Promise<Buffer> {
  const coverage = await sharp(print, { raw: { width: across, height: down, channels: 1 } })
    .resize(across / fineness, down / fineness)
    .extractChannel(0)
    .raw()
    .toBuffer();
  return Buffer.from(coverage.map((value) => Math.round(value / 51) * 51));
}

const transparent = (width: number, height: number, coverage: Buffer): Promise<Buffer> =>
  sharp({ create: { width, height, channels: 3, background: ink } })
    .joinChannel(coverage, { raw: { width, height, channels: 1 } })
    .webp({ lossless: true, effort: 6 })
    .toBuffer();
