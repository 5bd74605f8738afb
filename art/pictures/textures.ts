// Seamless textures of paper and marble. All noise wraps at the edges.
import sharp from 'sharp';
import { seededRandom, range } from './kit/svg.ts';

const size = 1024;

type Field = (x: number, y: number) => number;

/** Smooth noise from 0 to 1. The parameters set the number of cells per side. */
function noise(seed: number, across: number, down = across): Field {
  const roll = seededRandom(seed);
  const grid = range(across * down).map(() => roll(0, 1));
  const value = (i: number, j: number) =>
    grid[(((j % down) + down) % down) * across + (((i % across) + across) % across)] ?? 0;
  const ease = (t: number) => t * t * (3 - 2 * t);
  return (x, y) => {
    const [u, v] = [(x / size) * across, (y / size) * down];
    const [i, j] = [Math.floor(u), Math.floor(v)];
    const [s, t] = [ease(u - i), ease(v - j)];
    const upper = value(i, j) * (1 - s) + value(i + 1, j) * s;
    const lower = value(i, j + 1) * (1 - s) + value(i + 1, j + 1) * s;
    return upper * (1 - t) + lower * t;
  };
}

/** Adds layers of noise, each with twice the detail and half the strength of the previous one. */
function clouds(seed: number, cells: number, layers: number): Field {
  const fields = range(layers).map((i) => noise(seed + i, cells * 2 ** i));
  const sum = 2 - 2 ** (1 - layers);
  return (x, y) => fields.reduce((total, field, i) => total + field(x, y) / 2 ** i, 0) / sum;
}

/** Light gray paper. The app multiplies a color with it. */
function paper(): Field {
  const pulp = clouds(3, 96, 3);
  const felt = clouds(17, 12, 3);
  const height: Field = (x, y) => pulp(x, y) * 5 + felt(x, y) * 3;
  return (x, y) => 249 + (height(x, y) - height(x + 2, y + 2)) * 11 + (felt(x, y) - 0.5) * 6;
}

function marble(): Field {
  const drift = clouds(5, 3, 5);
  const bend = clouds(29, 4, 5);
  const haze = clouds(41, 2, 4);
  /** Draws thin dark lines where the noise crosses 0.5. */
  const vein = (field: number, width: number) => Math.max(0, 1 - Math.abs(field - 0.5) / width);
  return (x, y) => {
    const [dx, dy] = [(bend(x, y) - 0.5) * 320, (drift(y, x) - 0.5) * 320];
    const wide = vein(drift(x + dx, y + dy), 0.05) ** 2;
    const thin = vein(bend(x + dy, y - dx), 0.014);
    return 250 - wide * 20 * haze(x, y) * 1.6 - thin * 26 * haze(y, x) - haze(x, y) * 8;
  };
}

function paint(field: Field, quality: number): Promise<Buffer> {
  const pixels = Buffer.from(
    range(size * size).map((i) =>
      Math.min(255, Math.max(0, field(i % size, Math.floor(i / size)))),
    ),
  );
  return sharp(pixels, { raw: { width: size, height: size, channels: 1 } })
    .toColorspace('srgb')
    .webp({ quality, effort: 6 })
    .toBuffer();
}

export const textures: Record<string, () => Promise<Buffer>> = {
  'background_texture_desktop.webp': () => paint(paper(), 30),
  'background_marble_desktop.webp': () => paint(marble(), 60),
};
