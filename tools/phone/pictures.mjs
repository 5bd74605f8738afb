// Replaces the default icons and splash screens of new phone projects with the brand's egg.
import { readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import sharp from 'sharp';

const egg = await readFile(new URL('../../art/icons/brand/favicon.svg', import.meta.url), 'utf8');

/** Size of the egg relative to its picture, and shape of the background. The first match counts. */
const kinds = [
  { name: /splash/, share: 0.16, paper: '<rect' },
  // Android crops the icon to the shape that is set on the phone.
  { name: /foreground/, share: 0.42, paper: '' },
  { name: /ic_launcher_round/, share: 0.6, paper: '<rect rx="50%"' },
  { name: /ic_launcher|AppIcon/, share: 0.66, paper: '<rect' },
];

export async function drawPictures(project) {
  for (const file of await readdir(project, { recursive: true })) {
    const kind = file.endsWith('.png') && kinds.find(({ name }) => name.test(file));
    if (kind) await draw(join(project, file), kind);
  }
}

async function draw(file, { share, paper }) {
  const { width, height } = await sharp(file).metadata();
  const size = share * Math.min(width, height);
  const place = `x="${(width - size) / 2}" y="${(height - size) / 2}" width="${size}" height="${size}"`;
  const picture = sharp(
    Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
      ${paper && `${paper} width="100%" height="100%" fill="#fdfdfb" />`}
      ${egg.replace('<svg', `<svg ${place}`)}
    </svg>`),
  );
  // Apple rejects icons with transparency.
  if (paper === '<rect') picture.removeAlpha();
  await writeFile(file, await picture.png().toBuffer());
}
