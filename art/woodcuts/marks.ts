// Shapes that several woodcuts share.
import { seededRandom, linear, path, range, type Point } from '../pictures/kit/svg.ts';
import { shade } from './engrave.ts';

export const circle = (x: number, y: number, r: number): string =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0Z`;

/** A line of even width, as a shape that can be engraved. */
export const stroke = (d: string, width: number): string =>
  `<path d="${d}" fill="none" stroke="#000" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;

/** A gradient from paper to ink, such as "0 0, .6 1". */
export const fading = (
  stops: string,
  degrees = 0,
  from: Point = [0, 0],
  to: Point = [0, 1],
): string =>
  linear(
    stops.replace(/([\d.]+) ([\d.]+)/g, (_, depth, place) => `${shade(+depth, degrees)} ${place}`),
    from,
    to,
  );

/** Blades of grass around a spot. */
export function tuft(x: number, y: number, size: number, seed: number): string {
  const roll = seededRandom(seed);
  return range(7)
    .map((i) => {
      const lean = (i - 3) * size * 0.28 + roll(-2, 2);
      const height = size * roll(0.7, 1.2) - Math.abs(i - 3) * size * 0.12;
      const foot = x + (i - 3) * size * 0.1;
      return path(
        `M${foot - 1.1} ${y}Q${foot + lean * 0.2} ${y - height * 0.6} ${foot + lean} ${y - height}Q${foot + lean * 0.4} ${y - height * 0.5} ${foot + 1.1} ${y}Z`,
        '#000',
      );
    })
    .join('');
}

/** A cloud with a flat base. */
export function cloud(x: number, y: number, w: number): string {
  const p = (dx: number, dy: number) => `${x + dx * w} ${y + dy * w}`;
  return `M${p(0, 0)}C${p(-0.08, -0.12)} ${p(0.06, -0.18)} ${p(0.14, -0.13)}C${p(0.16, -0.3)} ${p(0.4, -0.34)} ${p(0.48, -0.2)}C${p(0.56, -0.3)} ${p(0.76, -0.26)} ${p(0.78, -0.12)}C${p(0.92, -0.16)} ${p(1.06, -0.08)} ${p(1, 0)}Z`;
}
