// Puts the brand's egg in the place of the pictures that come with new phone projects.
import { readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import sharp from 'sharp';

const egg = await readFile(new URL('../../art/icons/brand/favicon.svg', import.meta.url), 'utf8');

/** How much of its picture the egg takes, and the form of the paper behind it; the first that fits. */
const kinds = [
  { name: /splash/, share: 0.16, paper: '<rect' },
  // Android cuts its middle out, in the form that the phone's owner likes.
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
  // Apple takes no app whose icon could let something shine through.
  if (paper === '<rect') picture.removeAlpha();
  await writeFile(file, await picture.png().toBuffer());
}
