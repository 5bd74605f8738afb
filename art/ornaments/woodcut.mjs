// Strokes and shapes that look like a woodcut: lines of uneven width in one color. Shapes are
// filled with the color of the paper, so they cover what is behind them.

const paper = '#fdfdfb';

export const at = ([x, y], { turn = 0, scale = 1 }, ...parts) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${parts.join('')}</g>`;

/** A line that starts wide and ends in a point. `bend` moves its middle to the side. */
export function cut([x1, y1], [x2, y2], width, bend = 0) {
  const length = Math.hypot(x2 - x1, y2 - y1) || 1;
  const [nx, ny] = [(y1 - y2) / length, (x2 - x1) / length];
  const [mx, my] = [(x1 + x2) / 2 + nx * bend, (y1 + y2) / 2 + ny * bend];
  const w = width / 2;
  return `M${round(x1 + nx * w)} ${round(y1 + ny * w)}Q${round(mx + nx * w)} ${round(my + ny * w)} ${round(x2)} ${round(y2)}Q${round(mx - nx * w)} ${round(my - ny * w)} ${round(x1 - nx * w)} ${round(y1 - ny * w)}Z`;
}

/** A line that is widest in the middle. */
export function blade([x1, y1], [x2, y2], width, bend = 0) {
  const length = Math.hypot(x2 - x1, y2 - y1) || 1;
  const [nx, ny] = [(y1 - y2) / length, (x2 - x1) / length];
  const [mx, my] = [(x1 + x2) / 2, (y1 + y2) / 2];
  const side = (by) => `${round(mx + nx * by)} ${round(my + ny * by)}`;
  return `M${round(x1)} ${round(y1)}Q${side(2 * bend + width)} ${round(x2)} ${round(y2)}Q${side(2 * bend - width)} ${round(x1)} ${round(y1)}Z`;
}

export const ink = (...cuts) => `<path d="${cuts.flat(3).join('')}"/>`;

/** Fills the area between two outlines, which makes a line of uneven width. */
export const body = (outer, inner) =>
  `<path fill="${paper}" d="${outer}"/><path fill-rule="evenodd" d="${outer}${inner}"/>`;

/** Lines in the color of the paper. */
export const carved = (...cuts) => `<path fill="${paper}" d="${cuts.flat(3).join('')}"/>`;

export const range = (count) => Array.from({ length: count }, (_, index) => index);

/** Returns a random number generator with a seed, so that each run gives the same picture. */
export function seededRandom(seed) {
  let state = seed;
  return (from, to) => {
    state = (state * 16807) % 2147483647;
    return from + ((to - from) * state) / 2147483647;
  };
}

export function round(value) {
  return Math.round(value * 10) / 10;
}
