// A delivery truck in front of the rising sun.
import { at, clipped, path, radial, range } from '../pictures/kit/svg.ts';
import { form, grained, hoops, rays, rings, shade, straight, type Layer } from './engrave.ts';
import { circle, cloud, fading, stroke, tuft } from './marks.ts';

/**
 * Height of the ground, from which the sky's clip, the shadow and the grass take their places. The
 * truck itself has fixed coordinates: its wheels end at 244 + 27 = 271, a little below this line,
 * and don't move with it.
 */
const road = 268;

/**
 * Circles are painted from the largest to the smallest, each over the one before. Spokes are 15
 * long and stay inside the pale disc of 16.5, and the hub comes last to hide the point where they
 * meet.
 */
function wheel(x: number): Layer[] {
  const y = 244;
  // Ten spokes at 36 degrees fill the circle. Another count needs another angle.
  const spokes = range(10).map((i) =>
    at([x, y], { turn: i * 36 }, path('M-1.4 0L-2 -15H2L1.4 0Z', '#000')),
  );
  return [
    {
      art:
        path(circle(x, y, 27), '#000') +
        path(circle(x, y, 22.5), shade(0.35)) +
        form(circle(x, y, 16.5), shade(0), 1) +
        spokes.join('') +
        form(circle(x, y, 6), shade(0), 1),
      lines: rings(x, y, 3.4),
    },
  ];
}

const box = 'M92 238V108Q92 88 114 86H262Q276 87 278 100L284 238Z';
/**
 * Starts at x 276, while the box reaches 284 at the bottom. The cab is drawn after the box and
 * covers the overlap, so there's no gap between them.
 */
const cab = 'M276 106H308Q324 107 332 126L346 166L388 170Q408 173 410 196V238H276Z';
/**
 * The inner curve runs from x 340 to 402, centred on the front wheel at 371, and peaks at y 214,
 * just above the wheel's top at 217. Moving the wheel without the fender would break the arch.
 */
const frontFender =
  'M322 240C324 208 346 200 372 200C398 200 416 214 420 240H402C398 222 386 214 371 214C352 214 342 226 340 244H296V236H316Z';
/**
 * Its inner curve runs from x 132 to 188, around the rear wheel at 159.
 */
const rearFender =
  'M116 240C118 212 136 204 158 204C182 204 198 214 202 240H188C184 224 174 217 158 217C142 217 134 226 132 240Z';
/**
 * Within this module, the name hides the browser's global `window`.
 */
const window = 'M286 118H304Q314 118 319 130L331 162H286Z';

/** An egg in a sunburst, painted on the truck. */
function emblem(x: number, y: number): Layer[] {
  // The widest points are 16 to each side at y + 4, below the middle, which makes the lower end
  // blunt and the upper end pointed.
  const eggShape = `M${x} ${y - 21}C${x + 10} ${y - 21} ${x + 16} ${y - 5} ${x + 16} ${y + 4}C${x + 16} ${y + 14} ${x + 9} ${y + 20} ${x} ${y + 20}S${x - 16} ${y + 14} ${x - 16} ${y + 4}C${x - 16} ${y - 5} ${x - 10} ${y - 21} ${x} ${y - 21}Z`;
  return [
    { art: form(circle(x, y, 42), shade(0.55), 1.4), lines: rays(x, y, 36) },
    {
      art: form(eggShape, fading('0 0, 0 .5, .7 1', 0, [0, 0], [1, 1]), 1.4),
      lines: hoops(x, 3.4, 0.012),
    },
  ];
}

/**
 * Layers go from back to front. Near the end, a black bar from y 234 to 246 covers the lower edges
 * of the box, the cab and the fenders. The wheels follow it, or the bar would cut through them.
 */
export function truck(): Layer[] {
  const dusk = radial(`${shade(0.75)} 0, ${shade(0.62)} .55, ${shade(0)} 1`);
  // Closes at y 258, the same height as the upper edge of the shadow on the ground, `road - 10`.
  // The two meet there without a gap.
  const hill = 'M14 258C60 222 110 214 170 226C250 192 340 190 396 222C426 214 450 232 470 258Z';
  const shine = 'M100 116Q102 96 120 95H258V100H124Q112 102 108 118Z';
  // The glow's circle would reach y 438. The clip ends it at 248, behind the hill, so that it
  // doesn't shine through the ground.
  return [
    {
      art: clipped(`M0 0H480V${road - 20}H0Z`, path(circle(240, 226, 212), dusk)),
      lines: rays(240, 226, 84),
    },
    {
      art:
        form(cloud(8, 128, 84), fading('0 0, .5 1'), 1.2) +
        form(cloud(372, 92, 92), fading('0 0, .5 1'), 1.2) +
        form(hill, fading('.1 0, .6 1'), 1),
      lines: hoops(240, 5, 0.0012),
    },
    {
      art: path(
        `M10 ${road - 10}H470L450 ${road + 2}L478 ${road + 8}L400 ${road + 20}L420 ${road + 26}H90L104 ${road + 18}L4 ${road + 8}L30 ${road}Z`,
        fading('.95 0, .7 .3, .25 1'),
      ),
      lines: straight(0, 4.6),
    },
    {
      art: [30, 66, 436, 460].map((x, i) => tuft(x, road - 6, 17, i + 2)).join(''),
      lines: grained(3),
    },
    {
      art: form(box, fading('0 0, .12 .4, .6 1', 0, [0, 0], [0.5, 1]), 3) + path(shine, shade(0)),
      lines: straight(0, 4.4),
    },
    {
      art: stroke('M98 196H281M98 201H281', 1.8) + stroke('M100 108H272', 1.4),
      lines: grained(3),
    },
    ...emblem(186, 150),
    {
      art:
        form(cab, fading('0 0, .2 .5, .7 1', 90, [0, 0], [0.4, 1]), 3) +
        form(window, fading('.95 0, .55 1', 60, [0, 0], [1, 1]), 1) +
        path('M292 160L306 120H312L298 160Z', shade(0)) +
        stroke('M280 170H344M338 172V234M384 176L392 200M374 175L380 199M364 174L368 199', 1.8) +
        stroke('M290 182H300', 3),
      lines: grained(4),
    },
    {
      art:
        form(rearFender, fading('0 0, .8 1', 20), 2) +
        form(frontFender, fading('0 0, .8 1', 20), 2) +
        form('M412 226H430V236H412Z', fading('0 0, .6 1', 0), 1.4) +
        form('M78 228H98V238H78Z', fading('0 0, .6 1', 0), 1.4),
      lines: grained(3.4),
    },
    {
      art:
        path('M128 234H394V246H128Z', '#000') + form(circle(404, 188, 10), fading('0 0, .8 1'), 2),
      lines: rings(404, 188, 3.2),
    },
    ...wheel(159),
    ...wheel(371),
  ];
}
