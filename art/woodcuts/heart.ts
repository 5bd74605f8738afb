// A heart among leaves.
import { seededRandom, clipped, path, range, type Point } from '../pictures/kit/svg.ts';
import { form, grained, hoops, rays, shade, type Layer } from './engrave.ts';
import { leaf } from './leaf.ts';
import { circle, fading, stroke } from './marks.ts';

const heart =
  'M240 262C214 240 150 204 150 142C150 104 176 84 202 84C222 84 234 96 240 110C246 96 258 84 278 84C304 84 330 104 330 142C330 204 266 240 240 262Z';

/** A curved twig with leaves on both sides, from bottom to top. */
function branch(mirrored: boolean): string {
  const roll = seededRandom(mirrored ? 5 : 9);
  const side = mirrored ? -1 : 1;
  const along = (t: number): Point => {
    const angle = (92 - t * 150) * (Math.PI / 180);
    return [240 + side * Math.cos(angle) * 132, 166 + Math.sin(angle) * 120];
  };
  const leaves = range(13).map((i) => {
    const t = 0.06 + i * 0.073;
    const [x, y] = along(t);
    const [x2, y2] = along(t + 0.02);
    const heading = (Math.atan2(y2 - y, x2 - x) * 180) / Math.PI;
    const scale = 0.98 - i * 0.03;
    const open = 44 - i * 1.4;
    return (
      leaf([x, y], heading + open + roll(-8, 8), scale) +
      leaf([x, y], heading - open + roll(-8, 8), scale)
    );
  });
  const stem = range(30)
    .map((i) =>
      along(i / 29)
        .map(Math.round)
        .join(' '),
    )
    .join('L');
  return stroke(`M${stem}`, 3) + leaves.join('');
}

export function heartAmongLeaves(): Layer[] {
  const round = fading('.15 0, 0 .25, .45 .6, .9 1', 0, [0.1, 0], [0.85, 1]);
  return [
    {
      art: path(circle(240, 160, 112), shade(0.5)),
      lines: rays(240, 160, 90),
    },
    { art: branch(false) + branch(true), lines: grained(3.2) },
    { art: form(heart, round, 3), lines: hoops(240, 5, 0.0035) },
    {
      art: clipped(
        heart,
        path('M168 130C170 108 184 98 200 98C186 106 178 118 176 138Z', shade(0)),
      ),
      lines: grained(4),
    },
  ];
}
