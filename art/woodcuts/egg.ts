// One large egg in its nest.
import { at, path, radial } from '../pictures/kit/svg.ts';
import { straw } from '../ornaments/things.mjs';
import { form, grained, hoops, rays, shade, type Layer } from './engrave.ts';
import { circle, fading } from './marks.ts';

const shell =
  'M160 58C208 58 250 132 250 202C250 262 212 302 160 302S70 262 70 202C70 132 112 58 160 58Z';

export function gooseEgg(): Layer[] {
  const glow = radial(`${shade(0.6)} 0, ${shade(0.6)} .7, ${shade(0)} 1`);
  return [
    { art: path(circle(160, 172, 158), glow), lines: rays(160, 172, 64) },
    { art: at([160, 248], { scale: 1.5 }, straw(7, 50, -10, 8)), lines: grained(3) },
    {
      art: form(shell, fading('0 0, 0 .36, .4 .62, .92 1', 0, [0.12, 0], [0.88, 1]), 4),
      lines: hoops(160, 6, 0.0032),
    },
    { art: at([160, 256], { scale: 1.5 }, straw(11, 190, 46, 20)), lines: grained(3) },
  ];
}
