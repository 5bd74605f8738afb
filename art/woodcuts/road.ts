// An empty road and a signpost. Shown when there's no restaurant nearby.
import { clipped, path, radial } from '../pictures/kit/svg.ts';
import { form, grained, hoops, rays, shade, straight, type Layer } from './engrave.ts';
import { circle, cloud, fading, stroke, tuft } from './marks.ts';

/**
 * The lower edge at y 200 isn't meant to be seen. `land` is drawn later and covers it.
 */
const far =
  'M20 176C70 140 120 138 170 160C220 128 290 120 340 152C380 136 430 146 462 178V200H20Z';
const land =
  'M6 196C100 166 200 172 250 176C330 170 420 176 474 198C470 240 440 276 380 290C300 304 160 304 96 288C40 274 10 236 6 196Z';
/**
 * Widens from 6 units at the horizon to 142 at the bottom edge, which gives the road its depth.
 * The curves bend right and then left on the way down.
 */
const track =
  'M262 176C300 184 300 192 262 202C206 218 130 240 150 298H292C270 250 300 224 316 208C336 188 308 178 268 175Z';
/**
 * Follows the bends of `track` and must change together with it. It widens from about 2 units to
 * 8.
 */
const middle =
  'M266 178C294 186 292 196 262 207C226 221 196 250 210 297L218 298C208 256 232 228 268 211C302 195 302 184 268 177Z';

const post = 'M364 262L366 74Q371 68 376 74L378 262Z';
/**
 * Both boards reach past the post, which spans about 364 to 378, and are drawn over it. This one
 * points right with its tip at x 442, and the lower one points left with its tip at 299.
 */
const right = 'M352 92L424 86L442 103L426 121L352 116Z';
const left = 'M390 128L318 124L299 142L317 158L390 154Z';

/**
 * Layers go from back to front: glow, sun, clouds, hills, land, road, grass, signpost, bird. The
 * two tufts at the end must stay behind the post in the list, because they hide the line where its
 * foot at y 262 meets the ground.
 */
export function emptyRoad(): Layer[] {
  // The circle filled with this ends at y 314, but its clip stops at 182, so the glow doesn't show
  // on the land. The rays start from the same centre, 196 158, which is a little lower than the
  // sun's.
  const glow = radial(`${shade(0.7)} 0, ${shade(0.6)} .5, ${shade(0)} 1`);
  // Placed so that it sits on the upper edge of `right`, which is at about y 88 there. Moving the
  // board means moving the bird, its eye and its wing as well.
  const bird =
    'M396 84C392 76 396 66 406 64C412 62 416 65 417 68L424 70L417 73C416 82 408 88 398 86L384 92Z';
  // Tufts grow with their distance down the picture, to look nearer: one at y 214 has size 13.4
  // and one at 292 has 21.2.
  return [
    {
      art: clipped('M0 0H480V182H0Z', path(circle(196, 158, 156), glow)),
      lines: rays(196, 158, 72),
    },
    { art: form(circle(196, 146, 44), fading('0 0, 0 .5, .4 1'), 1.6), lines: straight(0, 5) },
    {
      art:
        form(cloud(36, 92, 96), fading('0 0, .5 1'), 1.4) +
        form(cloud(254, 58, 76), fading('0 0, .5 1'), 1.4),
      lines: straight(0, 4.4),
    },
    { art: form(far, fading('.25 0, .75 1', 62), 1.4), lines: grained(4.4) },
    { art: form(land, fading('0 0, .35 .5, .7 1'), 1), lines: hoops(240, 5.6, -0.0007) },
    { art: form(track, shade(0), 1.6) + path(middle, '#000'), lines: straight(0, 4) },
    {
      art: [
        [40, 226],
        [78, 256],
        [112, 214],
        [330, 240],
        [352, 266],
        [392, 264],
        [430, 232],
        [330, 292],
        [120, 280],
      ]
        .map(([x = 0, y = 0], i) => tuft(x, y, 12 + (y - 200) * 0.1, i + 3))
        .join(''),
      lines: grained(3),
    },
    {
      art: path('M366 262L300 284L310 288L380 264Z', shade(0.9)),
      lines: straight(0, 3),
    },
    {
      art:
        form(post, fading('0 0, .3 .5, .95 1', 4, [0, 0], [1, 0]), 1.4) +
        form(right, fading('0 0, .1 .4, .7 1', 2), 2.2) +
        form(left, fading('0 0, .1 .4, .7 1', 4), 2.2) +
        stroke('M360 97l2 0M360 110l2 0M382 134l-2 0M382 147l-2 0', 3),
      lines: grained(3.8),
    },
    {
      art:
        form(bird, fading('0 0, .8 1', 40), 1.4) +
        path(circle(409, 70, 1.5), '#000') +
        stroke('M400 74C406 78 404 84 394 86', 1.4),
      lines: grained(2.8),
    },
    { art: tuft(360, 266, 18, 21) + tuft(384, 267, 15, 22), lines: grained(3) },
  ];
}
