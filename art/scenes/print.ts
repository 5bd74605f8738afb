// Converts a scene to the file type of its name.
import sharp, { type Sharp } from 'sharp';
import { at, picture } from '../pictures/kit/svg.ts';
import { bleed, type Scene } from './morning.ts';

/** Draws at a higher resolution and scales down, which keeps fine lines even. */
const fineness = 1.5;

/**
 * The ending only picks the format and nothing is written to disk. It is case-sensitive, and any
 * name without .webp or .png becomes a JPEG.
 */
export async function print(scene: Scene, name: string, width: number): Promise<Buffer> {
  const image = await drawn(scene, width);
  if (name.endsWith('.webp')) return image.webp({ quality: 60, effort: 6 }).toBuffer();
  if (name.endsWith('.png')) {
    const options = { palette: true, quality: 60, colors: 64, dither: 0, effort: 10 };
    return image.png(options).toBuffer();
  }
  return image.jpeg({ quality: 58, mozjpeg: true }).toBuffer();
}

async function drawn({ width: w, height: h, parts }: Scene, width: number): Promise<Sharp> {
  // Shifts the drawing by the margin, so that its edges at -bleed fall on the canvas edge.
  const svg = picture(w + 2 * bleed, h + 2 * bleed, at([bleed, bleed], {}, ...parts));
  // A scene of 1920 printed at 960 gets zoom 0.75, so it is drawn 1440 wide and then reduced.
  const zoom = (width / w) * fineness;
  const png = await sharp(Buffer.from(svg), { density: 72 * zoom })
    .flatten({ background: '#fff' })
    .extract({
      left: Math.round(bleed * zoom),
      top: Math.round(bleed * zoom),
      width: Math.round(w * zoom),
      height: Math.round(h * zoom),
    })
    .png({ compressionLevel: 1 })
    .toBuffer();
  // Only the width is given, so the height follows the proportions.
  return sharp(png).resize(width);
}
