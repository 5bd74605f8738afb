// Creates the favicons from the brand's egg.
import { readFile, writeFile } from 'node:fs/promises';
import sharp from 'sharp';

const egg = await readFile(new URL('brand/favicon.svg', import.meta.url));
const source = new URL('../../src/', import.meta.url);

/**
 * At 72 dpi an SVG unit is one pixel, so a drawing 32 units wide is rasterized directly at the
 * target size: 48 pixels need 108 dpi. Small pictures are not scaled down from a larger bitmap.
 */
const render = (size) =>
  sharp(egg, { density: (72 * size) / 32 })
    .resize(size, size)
    .png({ compressionLevel: 9 })
    .toBuffer();

/** Builds an .ico file: a header, an entry of 16 bytes for each picture, then the pictures. */
function icoOf(pictures) {
  // Three pictures need 54 bytes, so the first one starts at offset 54. Fields that are not
  // written below stay zero.
  const head = Buffer.alloc(6 + 16 * pictures.length);
  head.writeUInt16LE(1, 2);
  head.writeUInt16LE(pictures.length, 4);
  let offset = head.length;
  pictures.forEach(({ size, data }, index) => {
    const entry = 6 + 16 * index;
    // Width and height have one byte each, so a size above 255 would throw here.
    head.writeUInt8(size, entry);
    head.writeUInt8(size, entry + 1);
    head.writeUInt16LE(1, entry + 4);
    head.writeUInt16LE(32, entry + 6);
    head.writeUInt32LE(data.length, entry + 8);
    head.writeUInt32LE(offset, entry + 12);
    offset += data.length;
  });
  // The pictures must follow in the order of their entries, since the offsets were summed that
  // way.
  return Buffer.concat([head, ...pictures.map(({ data }) => data)]);
}

const sizes = [16, 32, 48];
const pictures = await Promise.all(sizes.map(async (size) => ({ size, data: await render(size) })));
await writeFile(new URL('favicon.ico', source), icoOf(pictures));
await writeFile(new URL('assets/images/favicon-16x16.png', source), await render(16));
await writeFile(new URL('assets/images/favicon-32x32.png', source), await render(32));
await writeFile(new URL('assets/images/favicon-96x86.png', source), await render(96));
