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

/** Circles around a point; `flat` squeezes them from above. */
export const rings =
  (x0: number, y0: number, pitch: number, flat = 1): Lines =>
  (x, y) =>
    Math.hypot(x - x0, (y - y0) / flat) / pitch;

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

/** Prints the layers, the last one on top, on a transparent ground. */
export async function engrave(
  width: number,
  height: number,
  layers: readonly Layer[],
): Promise<Buffer> {
  const zoom = scale * fineness;
  const [across, down] = [Math.round(width * zoom), Math.round(height * zoom)];
  const render = (art: string) =>
    sharp(Buffer.from(picture(width, height, art)), { density: 72 * zoom })
      .resize(across, down)
      .ensureAlpha()
      .raw()
      .toBuffer();
  // A hand is never quite steady, nor is wood.
  const unsteady = await render(
    `<filter id="n" x="0" y="0" width="100%" height="100%"><feTurbulence type="fractalNoise" baseFrequency=".035" numOctaves="3" seed="3"/><feColorMatrix values="1 0 0 0 0 0 1 0 0 0 0 0 1 0 0 0 0 0 0 1"/></filter><rect width="${width}" height="${height}" filter="url(#n)"/>`,
  );
  const print = new Uint8Array(across * down);
  for (const { art, lines } of layers) {
    const block = await render(art);
    for (let i = 0; i < print.length; i++) {
      const alpha = block[i * 4 + 3] ?? 0;
      if (!alpha) continue;
      const wobble = (unsteady[i * 4] ?? 128) / 255 - 0.5;
      const chip = (unsteady[i * 4 + 1] ?? 128) / 255 - 0.5;
      const depth = 1 - (block[i * 4] ?? 0) / 255;
      const grain = ((block[i * 4 + 1] ?? 0) / 255) * Math.PI;
      const [x, y] = [(i % across) / zoom, Math.floor(i / across) / zoom];
      const place = lines(x, y, grain) + wobble * 0.7;
      const off = Math.abs(place - Math.floor(place) - 0.5) * 2;
      const cut =
        depth < 0.05 ? 0 : depth > 0.95 ? 1 : clamp((depth + chip * 0.25 - off) * 8 + 0.5);
      print[i] = Math.round((print[i] ?? 0) * (1 - alpha / 255) + cut * alpha);
    }
  }
  const coverage = await sharp(print, { raw: { width: across, height: down, channels: 1 } })
    .resize(width * scale, height * scale)
    .extractChannel(0)
    .raw()
    .toBuffer();
  // Few steps between ink and paper make half the file, and nobody sees them.
  const stepped = Buffer.from(coverage.map((value) => Math.round(value / 51) * 51));
  return sharp({
    create: { width: width * scale, height: height * scale, channels: 3, background: ink },
  })
    .joinChannel(stepped, {
      raw: { width: width * scale, height: height * scale, channels: 1 },
    })
    .webp({ lossless: true, effort: 6 })
    .toBuffer();
}

/** A shape with an outline that swells on the side away from the light. */
export function form(outline: string, fill: string, swell = 1.6): string {
  return (
    path(outline, '#000', 'stroke="#000" stroke-width="2" stroke-linejoin="round"') +
    clipped(outline, at([-swell * 0.6, -swell], {}, path(outline, fill)))
  );
}

const clamp = (value: number) => Math.min(1, Math.max(0, value));
