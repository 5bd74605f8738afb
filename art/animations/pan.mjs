// The pan of the egg selector and the fire under it. All its animations show them at this position.
import { coffee, ember, steel, steelDark, steelLight, toast, yolk } from './colors.mjs';
import { ellipse, group, keys, shape } from './lottie.mjs';

export const stage = { size: [375, 175], rate: 24 };

/** The center of the pan's bottom, where eggs are placed. */
export const floor = [187.5, 82];

const [x, y] = floor;

export const pan = [
  shape(`M${x + 84} ${y - 14}L${x + 118} ${y - 20}L${x + 120} ${y - 9}L${x + 88} ${y - 2}Z`, {
    fill: steelLight,
    line: coffee,
  }),
  shape(
    `M${x + 113} ${y - 22}L${x + 165} ${y - 32}C${x + 176} ${y - 34} ${x + 178} ${y - 20} ${x + 168} ${y - 17}L${x + 116} ${y - 6}Z`,
    { fill: toast, line: coffee },
  ),
  shape(
    `M${x - 98} ${y - 6}C${x - 96} ${y + 24} ${x - 62} ${y + 42} ${x} ${y + 42}C${x + 62} ${y + 42} ${x + 96} ${y + 24} ${x + 98} ${y - 6}Z`,
    { fill: steel, line: coffee },
  ),
  shape(ellipse(196, 72, [x, y - 6]), { fill: steelLight, line: coffee }),
  shape(ellipse(182, 62, [x, y - 4]), { fill: steelDark }),
  shape(ellipse(146, 46, [x, y + 1]), { fill: steel }),
];

/** Alternates between two values, `times` in 48 frames, so that the animation can loop there. */
export function swing(times, shift, from, to, rounds = 1) {
  const half = 24 / times;
  const steps = [];
  for (let i = -2; i <= times * 2 * rounds + 2; i += 1) {
    steps.push([(i + shift) * half, i % 2 === 0 ? from : to]);
  }
  return keys(...steps);
}

const tongue =
  'M0 0C-13 0 -17 -10 -12 -20C-10 -25 -5 -29 -3 -40C7 -33 16 -20 13 -10C11.5 -3.5 7 0 0 0Z';
const heart = 'M0 -2C-7 -2 -8.5 -8 -6 -13C-4 -16 -2 -18 -1 -23C4 -19 8 -13 7 -8C6 -4 4 -2 0 -2Z';

/** A fire that burns for `rounds` times 48 frames. */
export function fire(rounds = 1) {
  const flame = (at, size, times, shift) =>
    group(
      {
        at,
        scale: swing(times, shift, [size, size], [size * 0.92, size * 1.16], rounds),
        turn: swing(2, shift + 0.5, -5, 6, rounds),
      },
      shape(tongue, { fill: ember, line: coffee }),
      shape(heart, { fill: yolk }),
    );
  return [
    flame([x - 60, y + 65], 66, 4, 0.3),
    flame([x + 62, y + 65], 68, 3, 0.9),
    flame([x - 32, y + 74], 86, 3, 0.1),
    flame([x + 34, y + 74], 84, 4, 0.7),
    flame([x + 1, y + 80], 102, 3, 0.5),
  ];
}
