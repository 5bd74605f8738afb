// The sun behind hills.
import { at, clipped, path, range } from '../pictures/kit/svg.ts';
import { form, grained, hoops, rings, shade, straight, type Layer } from './engrave.ts';
import { circle, cloud, fading, stroke } from './marks.ts';

/**
 * Centre and radius of the sun, shared by `flames` and `face`. The hills and clouds have fixed
 * coordinates and don't follow when these change.
 */
const [x, y, r] = [320, 150, 74];

/** Alternating long and short flames, each with a light and a dark side. */
function flames(): string {
  // Flames stand 11.25 degrees apart. The count must be even, or two long ones would meet where
  // the circle closes.
  const count = 32;
  return range(count)
    .map((i) => {
      const turn = (i * 360) / count;
      // Measured from the sun's centre and not from its edge: long flames stick out 72 units
      // beyond the disc, short ones 38.
      const reach = i % 2 ? 112 : 146;
      const half = i % 2 ? 5 : 7.5;
      // Flames begin 6 units inside the disc, at 68, and the face drawn later hides their feet.
      // Only long flames get a bend, so the short ones are symmetrical.
      const [foot, bend] = [r - 6, i % 2 ? 0 : 6];
      // Curve from the foot to the tip. For a long flame, side -1 puts the control point at -7.5 *
      // 1.3 + 6 = -3.75. The way back has it at 15.75, so the whole flame leans to one side.
      const edge = (side: number) => `Q${foot + 30} ${side * half * 1.3 + bend} ${reach} 0`;
      // The second path covers the half between the flame's middle line and its lower edge. It
      // repeats the control points of the outline, so both must change together.
      return at(
        [x, y],
        { turn },
        form(
          `M${foot} ${-half}${edge(-1)}Q${foot + 30} ${half * 1.3 + bend} ${foot} ${half}Z`,
          shade(0),
          0.6,
        ),
        path(
          `M${foot} 0Q${foot + 30} ${bend} ${reach} 0Q${foot + 30} ${half * 1.3 + bend} ${foot} ${half}Z`,
          shade(i % 2 ? 1 : 0.6, turn + 60),
        ),
      );
    })
    .join('');
}

function face(): Layer[] {
  // `side` is -1 or 1 and only moves the eye. The drawing isn't mirrored, so both eyes have the
  // same slant and their highlights are on the same side.
  const eye = (side: number) =>
    at(
      [x + side * 27, y - 10],
      {},
      form('M-15 2Q-2 -12 14 0Q2 9 -15 2Z', shade(0), 0.8),
      path(circle(0, -1, 5.6), '#000'),
      path(circle(-2, -3, 1.8), shade(0)),
      stroke('M-17 -1Q-2 -17 16 -3', 2.6),
      path('M-19 -16Q-2 -32 19 -17Q0 -25 -19 -16Z', '#000'),
    );
  const cheek = (side: number) =>
    path(circle(x + side * 41, y + 20, 15), fading('.75 0, .2 1', 30));
  // The disc comes first, then the cheeks, then eyes, nose and mouth, so that the features stay on
  // top of the shading.
  return [
    {
      art: form(circle(x, y, r), fading('0 0, 0 .72, .8 1', 0, [0.1, 0.1], [0.9, 0.8]), 3),
      lines: rings(x, y, 5),
    },
    { art: cheek(-1) + cheek(1), lines: grained(4.4) },
    {
      art:
        eye(-1) +
        eye(1) +
        stroke(
          `M${x - 8} ${y - 14}Q${x - 4} ${y + 6} ${x - 11} ${y + 16}Q${x - 8} ${y + 23} ${x} ${y + 20}Q${x + 8} ${y + 23} ${x + 11} ${y + 16}`,
          2.4,
        ) +
        path(
          `M${x + 5} ${y - 12}Q${x + 5} ${y + 4} ${x + 11} ${y + 15}Q${x + 1} ${y + 10} ${x + 5} ${y - 12}Z`,
          shade(0.6),
        ) +
        path(
          `M${x - 27} ${y + 33}Q${x} ${y + 44} ${x + 27} ${y + 33}Q${x} ${y + 60} ${x - 27} ${y + 33}Z`,
          '#000',
        ) +
        stroke(`M${x - 31} ${y + 29}q3 2 4 6M${x + 31} ${y + 29}q-3 2 -4 6`, 2.4),
      lines: grained(4),
    },
  ];
}

/**
 * Long flames would reach y 296, below the picture's 240, so they are clipped at 226. The disc
 * needs no clip: it ends at 224, and the ridge, drawn later, covers everything there down to 232.
 */
export function risingSun(): Layer[] {
  const ridge = 'M28 232C110 186 190 188 250 214C300 198 380 200 420 212C480 188 550 192 612 232Z';
  const near = 'M4 237C120 206 220 214 320 224C430 210 540 210 636 237C480 240 160 240 4 237Z';
  return [
    { art: clipped('M0 0H640V226H0Z', flames()), lines: grained(4.2) },
    ...face(),
    {
      art:
        form(cloud(86, 126, 104), fading('0 0, .5 1'), 1.4) +
        form(cloud(462, 108, 112), fading('0 0, .5 1'), 1.4),
      lines: straight(0, 5.4),
    },
    { art: form(ridge, fading('.2 0, .8 1', 58), 1.6), lines: grained(5.4) },
    { art: form(near, fading('0 0, .7 1'), 0.6), lines: hoops(320, 5.4, -0.0002) },
  ];
}
