// Converts drawings to image files.
import sharp, { type Sharp } from 'sharp';

/**
 * Nothing is drawn or converted until this function is called.
 */
export type Export = () => Promise<Buffer>;

/** Draws at twice the size and scales down, which keeps fine lines even. */
async function render(svg: string, width: number, scale = 2): Promise<Sharp> {
  // Read first, because the density depends on the drawing's own width at 72 dpi. A drawing 480
  // wide, exported at 300, gets 72 * 300 * 2 / 480 = 90 dpi, so 600 pixels, which the resize then
  // halves.
  const large = await sharp(Buffer.from(svg)).metadata();
  const png = await sharp(Buffer.from(svg), { density: (72 * width * scale) / large.width })
    .png({ compressionLevel: 1 })
    .toBuffer();
  return sharp(png).resize(width);
}

export const webp =
  (draw: () => string, width: number, quality = 50, scale?: number): Export =>
  async () =>
    (await render(draw(), width, scale))
      .webp({ quality, alphaQuality: 40, effort: 6, smartSubsample: true })
      .toBuffer();

export const jpeg =
  (draw: () => string, width: number, quality = 70): Export =>
  async () =>
    (await render(draw(), width)).jpeg({ quality, mozjpeg: true }).toBuffer();

export const png =
  (draw: () => string, width: number): Export =>
  async () =>
    (await render(draw(), width)).png({ palette: true, effort: 10 }).toBuffer();
