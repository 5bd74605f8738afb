// Half an avocado as a map pin.
import { at, oval, path } from '../pictures/kit/svg.ts';
import { form, grained, hoops, rings, shade, straight, type Layer } from './engrave.ts';
import { leaf } from './leaf.ts';
import { circle, fading, stroke } from './marks.ts';

const skin =
  'M160 352C146 312 116 286 92 246C72 212 58 178 58 144C58 84 102 40 160 40S262 84 262 144C262 178 248 212 228 246C204 286 174 312 160 352Z';

export function avocadoPin(): Layer[] {
  const inner = at(
    [160, 186],
    { scale: 0.87 },
    at([-160, -192], {}, form(skin, fading('0 0, 0 .45, .5 1', 0, [0.1, 0], [0.8, 1]), 1.6)),
  );
  return [
    {
      art:
        oval(160, 354, 118, 28, shade(0.5)) +
        stroke('M42 354a118 28 0 1 0 236 0a118 28 0 1 0 -236 0', 2) +
        oval(160, 354, 66, 15, shade(0)) +
        stroke('M94 354a66 15 0 1 0 132 0a66 15 0 1 0 -132 0', 2),
      lines: straight(0, 5),
    },
    { art: leaf([170, 44], -28, 1.5) + leaf([150, 44], 206, 1.5), lines: grained(4.4) },
    { art: form(skin, fading('.5 0, .92 .6', 0, [0, 0], [1, 1]), 3), lines: rings(160, 144, 4.4) },
    { art: inner, lines: hoops(160, 6, 0.003) },
    { art: path(circle(166, 152, 52), shade(0.7)), lines: grained(4) },
    {
      art: form(circle(160, 144, 50), fading('0 0, .35 .4, .95 1', 0, [0.15, 0], [0.85, 1]), 3),
      lines: rings(140, 116, 5),
    },
  ];
}
