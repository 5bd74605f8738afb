// An avocado that looks for a place on a map. It moves from left to right and back.
import { coffee, white } from './colors.mjs';
import { animation, ellipse, group, keys, shape } from './lottie.mjs';

/**
 * The same outline is drawn three times at different scales for the skin and the two layers of
 * flesh. It is centered near 0, 0, so the scaled copies stay inside the full one.
 */
const body =
  'M0 -64C17 -64 26 -44 31 -24C36 -4 47 6 47 30C47 54 27 68 0 68C-27 68 -47 54 -47 30C-47 6 -36 -4 -31 -24C-26 -44 -17 -64 0 -64Z';

/**
 * The x positions between which it jumps. The magnifying glass and the pupils swing to the other
 * side before each jump.
 */
const [left, right] = [98, 204];
const ground = 212;

/** Frames at which the avocado jumps to the right and back, and length of a jump. */
const [there, back, hop] = [34, 94, 14];

/**
 * Makes the keys for one value around both jumps. For the jump at 34 they fall at 28, 34, 38, 46,
 * 50 and 56, so the crouch after landing comes two frames after touchdown at 48. Keys must stay in
 * order of time, so a longer `hop` or a smaller `back` must still leave the first jump's last key
 * before the second one's first.
 */
const jumps = (rest, crouch, fly) =>
  keys(
    [0, rest],
    ...[there, back].flatMap((t) => [
      [t - 6, rest],
      [t, crouch, 'rise'],
      [t + 4, fly],
      [t + hop - 2, fly, 'fall'],
      [t + hop + 2, crouch, 'rise'],
      [t + hop + 8, rest],
    ]),
    [120, rest],
  );

/**
 * Horizontal movement only, through x 151 at frame 41. The second jump ends at `left`, where the
 * loop starts again.
 */
const place = keys(
  [there, [left, ground], 'line'],
  [there + hop / 2, [(left + right) / 2, ground], 'line'],
  [there + hop, [right, ground]],
  [back, [right, ground], 'line'],
  [back + hop, [left, ground]],
);

/**
 * The vertical part of a jump is kept apart from `place`, so that the shadow can follow sideways
 * without leaving the ground.
 */
const height = keys(
  ...[there, back].flatMap((t) => [
    [t, [0, 0], 'rise'],
    [t + hop / 2, [0, -46], 'fall'],
    [t + hop, [0, 0]],
  ]),
);

/** Offset of the pupils and the magnifying glass, in the direction in which the avocado looks. */
const look = (reach) =>
  keys(
    [0, [-reach, 0]],
    [10, [-reach, 1]],
    [16, [reach, 1]],
    [28, [reach, 0]],
    [there + hop + 6, [reach, 0]],
    [there + hop + 12, [-reach, 1]],
    [there + hop + 24, [-reach, 1]],
    [there + hop + 30, [reach, 0]],
    [back - 4, [-reach, 0]],
    [120, [-reach, 0]],
  );

/**
 * The reach keeps the pupil inside the white: for size 12 the white has a radius of 12.6, and the
 * pupil's edge gets to about 5 + 6 = 11.
 */
const eye = (at, size) =>
  group(
    { at },
    shape(ellipse(size * 2.1), { fill: white, line: coffee, width: 2.5 }),
    group({ at: look(size * 0.42) }, shape(ellipse(size), { fill: coffee })),
  );

const legs = [-15, 15].map((x) =>
  shape(`M${x} 60L${x} 80L${x + 7} 80`, { line: coffee, width: 5 }),
);

/**
 * The pupil in the glass moves with the glass and also by its own reach, so it travels further
 * than the glass. The handle is a thin light line over a wider dark one, which leaves a dark
 * border.
 */
const glass = group(
  { at: look(3) },
  shape('M26 -2L42 22', { line: coffee, width: 9 }),
  shape('M26 -2L42 22', { line: '#ecaf61', width: 4 }),
  shape(ellipse(40, 40, [14, -20]), { fill: '#e4eef2', line: coffee, width: 4 }),
  eye([14, -20], 12),
  shape('M41 14C50 18 52 24 46 30', { line: coffee, width: 5 }),
);

/**
 * The shadow lies inside `place` but outside `height`. The innermost group moves the drawing up by
 * 82, which puts the feet, at y 80, next to the origin; squashing and tilting therefore pivot on
 * the ground.
 */
const avocado = group(
  { at: place },
  shape(ellipse(80, 14), {
    fill: '#3f5e71',
    show: 18,
    scale: jumps([100, 100], [108, 100], [70, 70]),
  }),
  group(
    { at: height },
    group(
      {
        scale: jumps([100, 100], [108, 90], [95, 106]),
        turn: keys(
          [0, -3],
          [14, -3],
          [22, 3],
          [there, 5],
          [there + hop, -3],
          [66, -3],
          [76, 3],
          [back, -6],
          [back + hop, 2],
          [120, -3],
        ),
      },
      group(
        { at: [0, -82] },
        legs,
        shape('M-44 22C-56 26 -60 34 -56 42', { line: coffee, width: 5 }),
        shape(body, { fill: '#5c7d57', line: coffee, width: 4 }),
        shape(body, { fill: '#b9cd96', scale: [84, 87], at: [0, 1] }),
        shape(body, { fill: '#f1f2d2', scale: [70, 77], at: [0, 2] }),
        shape(ellipse(40, 40, [0, 32]), { fill: '#8a5f3c', line: coffee, width: 3 }),
        shape('M-11 28C-10 23 -7 20 -3 19', { line: '#c79a74', width: 4 }),
        eye([-13, -20], 8),
        shape('M-8 -3C-5 1 2 1 5 -3', { line: coffee, width: 3 }),
        glass,
      ),
    ),
  ),
);

/**
 * The outline is drawn again at the end, because the fill of the middle panel and the white road
 * cover parts of the first line.
 */
const map = [
  shape('M34 172L108 158L182 172L262 156L284 236L196 254L110 238L18 254Z', {
    fill: '#e9edc9',
    line: coffee,
    width: 4,
  }),
  shape('M108 158L182 172L196 254L110 238Z', { fill: '#d7e2c0' }),
  shape('M28 212C70 190 100 232 140 214C190 190 220 224 276 204', { line: white, width: 9 }),
  shape('M108 158L110 238M182 172L196 254', { line: coffee, width: 2 }),
  shape('M34 172L108 158L182 172L262 156L284 236L196 254L110 238L18 254Z', {
    line: coffee,
    width: 4,
  }),
];

export const avocadoSearch = animation('Avocado', {
  size: [300, 300],
  rate: 30,
  to: 120,
  parts: [group({ at: [0, 16] }, map), avocado],
});
