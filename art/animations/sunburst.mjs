// Rays that rotate by the angle of one ray, so the last frame matches the first.
import { yolk } from './colors.mjs';
import { animation, keys, shape } from './lottie.mjs';

const count = 14;
const pitch = 360 / count;

/** The rays are longer than the distance to the picture's corners. */
const rays = Array.from({ length: count }, (_, index) => {
  const edge = (degrees) => {
    const angle = ((index * pitch + degrees) * Math.PI) / 180;
    return `${Math.sin(angle) * 740} ${-Math.cos(angle) * 740}`;
  };
  return `M0 0L${edge(-pitch / 4)}L${edge(pitch / 4)}Z`;
});

export const sunburst = animation('Sunburst', {
  size: [1000, 1000],
  rate: 30,
  to: 360,
  parts: [
    shape(rays.join(''), {
      fill: yolk,
      at: [500, 500],
      turn: keys([0, 0, 'line'], [360, pitch]),
    }),
  ],
});
