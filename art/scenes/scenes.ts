// All large pictures, each with its width in pixels.
import type { Export } from '../pictures/kit/export.ts';
import { frontDoor } from './door.ts';
import type { Scene } from './morning.ts';
import { printed } from './print.ts';
import { pickupShelf } from './shelf.ts';
import { seasonalWide } from './tables.ts';

const drawings: Record<string, () => Scene> = {
  'deliveryDesktopHero.webp': frontDoor,
  'pickupDesktopHero.webp': pickupShelf,
  'default/seasonal_hero_desktop.jpg': seasonalWide,
};

async function file(name: string, scene: Scene): Promise<Buffer> {
  const picture = await printed(scene, scene.width);
  if (name.endsWith('.webp')) return picture.webp({ quality: 60, effort: 6 }).toBuffer();
  if (name.endsWith('.png')) return picture.png({ palette: true, effort: 10 }).toBuffer();
  return picture.jpeg({ quality: 62, mozjpeg: true }).toBuffer();
}

/** Each file under `assets/images` with what makes it. */
export const scenes: Record<string, Export> = Object.fromEntries(
  Object.entries(drawings).map(([name, draw]) => [name, () => file(name, draw())]),
);
