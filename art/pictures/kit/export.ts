// Turns drawings into the files that browsers get.
import sharp, { type Sharp } from 'sharp';

export type Export = () => Promise<Buffer>;

/** Draws at twice the size, which keeps fine lines even, and brings it down to the given width. */
async function drawn(svg: string, width: number): Promise<Sharp> {
  const large = await sharp(Buffer.from(svg)).metadata();
  const png = await sharp(Buffer.from(svg), { density: (72 * width * 2) / large.width })
    .png({ compressionLevel: 1 })
    .toBuffer();
  return sharp(png).resize(width);
}

export const webp =
  (draw: () => string, width: number, quality = 50): Export =>
  async () =>
    (await drawn(draw(), width))
      .webp({ quality, alphaQuality: 40, effort: 6, smartSubsample: true })
      .toBuffer();

export const jpeg =
  (draw: () => string, width: number, quality = 70): Export =>
  async () =>
    (await drawn(draw(), width)).jpeg({ quality, mozjpeg: true }).toBuffer();

export const png =
  (draw: () => string, width: number): Export =>
  async () =>
    (await drawn(draw(), width)).png({ palette: true, effort: 10 }).toBuffer();
