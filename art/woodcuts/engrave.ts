// Cuts drawings in one ink. A drawing says by its greys how dark each spot is; the engraver
// puts lines there whose width follows the shade, as the knife does in wood.
import sharp from 'sharp';
import { at, clipped, path, picture } from '../pictures/kit/svg.ts';

const ink = { r: 0x2c, g: 0x4b, b: 0x5f };

/** Pixels of the print for each pixel of the drawing, so that fine screens show fine lines. */
const scale = 1.5;
/** Pixels of the block for each pixel of the print. */
const fineness = 3;

/** Which line runs through a point: whole numbers lie between two lines, halves on one. */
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

/** Lines that sag, or arch with a negative `bend`, like hoops around a barrel. */
export const hoops =
  (x0: number, pitch: number, bend: number): Lines =>
  (x, y) =>
    (y - bend * (x - x0) ** 2) / pitch;

/** Each part of the drawing has its own direction, told by `shade`. */
export const grained =
  (pitch: number): Lines =>
  (x, y, grain) =>
    (x * Math.sin(grain) - y * Math.cos(grain)) / pitch;

/** From 0, paper, to 1, ink. For `grained` lines, with their direction. */
export function shade(depth: number, degrees = 0): string {
  const grain = (((degrees % 180) + 180) % 180) / 180;
  const part = (value: number) =>
    Math.round(value * 255)
      .toString(16)
      .padStart(2, '0');
  return `#${part(1 - depth)}${part(grain)}00`;
}

/** A shape with an outline that swells on the side away from the light. */
export function form(outline: string, fill: string, swell = 1.6): string {
  return (
    path(outline, '#000', 'stroke="#000" stroke-width="2" stroke-linejoin="round"') +
    clipped(outline, at([-swell * 0.6, -swell], {}, path(outline, fill)))
  );
}

/** Prints the layers, the last one on top, on a transparent ground. */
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
      const cut = inked(1 - dark / 255, line, slip(wood[i * 4 + 1]) * 0.25);
      print[i] = (print[i] ?? 0) * (1 - alpha / 255) + cut * alpha;
    }
  }
  return transparent(width * scale, height * scale, await shrunk(print, across, down));
}

/** A hand is never quite steady, nor is wood: two clouds of noise, in red and green. */
const fibres = (width: number, height: number): string =>
  `<filter id="n" x="0" y="0" width="100%" height="100%"><feTurbulence type="fractalNoise" baseFrequency=".035" numOctaves="3" seed="3"/><feColorMatrix values="1 0 0 0 0 0 1 0 0 0 0 0 1 0 0 0 0 0 0 1"/></filter><rect width="${width}" height="${height}" filter="url(#n)"/>`;

const slip = (noise = 128): number => noise / 255 - 0.5;

/** From 0, paper, to 1, ink: the darker the spot, the further ink reaches from the middle of a line. */
function inked(depth: number, line: number, chip: number): number {
  if (depth < 0.05) return 0;
  if (depth > 0.95) return 1;
  const off = Math.abs(line - Math.floor(line) - 0.5) * 2;
  return Math.min(1, Math.max(0, (depth + chip - off) * 8 + 0.5));
}

/** Few steps between ink and paper make half the file, and nobody sees them. */
async function shrunk(print: Uint8Array, across: number, down: number): Promise<Buffer> {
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
