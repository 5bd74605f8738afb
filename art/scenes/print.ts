import sharp, { type Sharp } from 'sharp';
import { at, picture } from '../pictures/kit/svg.ts';
import { bleed, type Scene } from './morning.ts';

/** Draws a scene at the given width; a fineness above 1 keeps fine lines even. */
export async function printed(scene: Scene, width: number, fineness = 1.5): Promise<Sharp> {
  const { width: w, height: h, parts } = scene;
  const svg = picture(w + 2 * bleed, h + 2 * bleed, at([bleed, bleed], {}, ...parts));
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
  return sharp(png).resize(width);
}
