// Two slices of bacon that sizzle and turn crisp.
import { coffee, yolk } from './colors.mjs';
import { animation, ellipse, group, keys, shape } from './lottie.mjs';

/** Returns a wavy strip along the y axis. A negative `wave` mirrors its waves. */
function band(left, right, wave) {
  // Lists the points of one long edge from y -40 to 40. Direction 1 runs down and -1 runs up, so
  // that the two edges join into one closed outline.
  const edge = (x, direction) => {
    const bends = [-2, -1, 0, 1, 2].map((i) => [x + wave * (i % 2 === 0 ? 1 : -1), i * 20]);
    if (direction < 0) bends.reverse();
    return bends.map(([bx, by], i) => {
      if (i === 0) return `${bx} ${by}`;
      const [px, py] = bends[i - 1];
      // Both handles are vertical, which keeps the edge smooth at each bend. `band(-14, 14, 5)`
      // starts with -9 -40, followed by C-9 -30 -19 -30 -19 -20.
      return `C${px} ${py + direction * 10} ${bx} ${by - direction * 10} ${bx} ${by}`;
    });
  };
  return `M${edge(left, 1).join('')}L${edge(right, -1).join('')}Z`;
}

/**
 * Morphs the strip between nine wave strengths. This works because each outline has the same
 * number of corners.
 */
const sizzle = (left, right, wave) =>
  keys(
    ...[0, 5, 10, 15, 20, 25, 30, 35, 41].map((frame, i) => {
      // One strength for each of the nine frames above; a new frame needs a new entry here. A
      // negative value flips the waves, and the last equals the first, so the shape ends as it
      // began.
      const strength = [1, -0.7, 1.2, -1, 1.1, -0.8, 1, -0.3, 1][i];
      return [frame, band(left, right, wave * strength)];
    }),
  );

const slice = (at, wave) =>
  group(
    { at, scale: keys([0, [100, 100]], [20, [104, 97]], [42, [98, 96]]) },
    shape(sizzle(-14, 14, wave), {
      fill: keys([12, '#cf6a58'], [40, '#a9432f']),
      line: coffee,
      width: 4,
    }),
    shape(sizzle(-6, 1, wave), { fill: '#fbe6cf' }),
    shape(sizzle(6, 9, wave), { fill: '#fbe6cf' }),
  );

/**
 * The scale is 0 at `start` and again ten frames later, so a spark is invisible outside its short
 * flight.
 */
const spark = ([x, y], [dx, dy], start) =>
  shape(ellipse(7), {
    fill: yolk,
    line: coffee,
    width: 2,
    at: keys([start, [x, y], 'rise'], [start + 10, [x + dx, y + dy]]),
    scale: keys([start, [0, 0]], [start + 4, [100, 100]], [start + 10, [0, 0]]),
  });

export const bacon = animation('Bacon', {
  size: [110, 110],
  rate: 24,
  to: 49,
  parts: [
    group({ at: [55, 55], turn: 18 }, slice([-18, 0], 5), slice([18, 2], -5)),
    spark([22, 40], [-12, -14], 4),
    spark([88, 34], [12, -14], 9),
    spark([55, 22], [3, -16], 15),
    spark([90, 76], [12, 6], 20),
    spark([20, 72], [-13, 5], 25),
    spark([60, 20], [-8, -12], 30),
  ],
});
