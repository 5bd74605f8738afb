// Strokes and shapes that look cut in wood: lines of uneven width in one ink. Objects are filled
// with the colour of the paper, so that what lies in front hides what lies behind.

const paper = '#fdfdfb';

export const at = ([x, y], { turn = 0, scale = 1 }, ...parts) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${scale})">${parts.join('')}</g>`;

/** A cut that starts wide and runs out in a point; `bend` pushes its middle aside. */
export function cut([x1, y1], [x2, y2], width, bend = 0) {
  const length = Math.hypot(x2 - x1, y2 - y1) || 1;
  const [nx, ny] = [(y1 - y2) / length, (x2 - x1) / length];
  const [mx, my] = [(x1 + x2) / 2 + nx * bend, (y1 + y2) / 2 + ny * bend];
  const w = width / 2;
  return `M${round(x1 + nx * w)} ${round(y1 + ny * w)}Q${round(mx + nx * w)} ${round(my + ny * w)} ${round(x2)} ${round(y2)}Q${round(mx - nx * w)} ${round(my - ny * w)} ${round(x1 - nx * w)} ${round(y1 - ny * w)}Z`;
}

/** A cut that is widest in its middle. */
export function blade([x1, y1], [x2, y2], width, bend = 0) {
  const length = Math.hypot(x2 - x1, y2 - y1) || 1;
  const [nx, ny] = [(y1 - y2) / length, (x2 - x1) / length];
  const [mx, my] = [(x1 + x2) / 2, (y1 + y2) / 2];
  const side = (by) => `${round(mx + nx * by)} ${round(my + ny * by)}`;
  return `M${round(x1)} ${round(y1)}Q${side(2 * bend + width)} ${round(x2)} ${round(y2)}Q${side(2 * bend - width)} ${round(x1)} ${round(y1)}Z`;
}

export const ink = (...cuts) => `<path d="${cuts.flat(3).join('')}"/>`;

/** The area between two outlines is the line: it swells where they part. */
export const body = (outer, inner) =>
  `<path fill="${paper}" d="${outer}"/><path fill-rule="evenodd" d="${outer}${inner}"/>`;

/** Paper showing between cuts, as where the block was carved away. */
export const carved = (...cuts) => `<path fill="${paper}" d="${cuts.flat(3).join('')}"/>`;

export const range = (count) => Array.from({ length: count }, (_, index) => index);

/** The same "random" numbers at each run. */
export function dice(seed) {
  let state = seed;
  return (from, to) => {
    state = (state * 16807) % 2147483647;
    return from + ((to - from) * state) / 2147483647;
  };
}

export function round(value) {
  return Math.round(value * 10) / 10;
}
