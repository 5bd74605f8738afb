// Strokes and shapes that look cut in wood: lines of uneven width in one ink. Objects are filled
// with the colour of the paper, so that what lies in front hides what lies behind.

const paper = '#fdfdfb';

export const at = (x, y, angle, scale, ...parts) =>
  `<g transform="translate(${x} ${y}) rotate(${angle}) scale(${scale})">${parts.join('')}</g>`;

/** A cut that starts wide and runs out in a point; `bend` pushes its middle aside. */
export function cut([x1, y1], [x2, y2], width, bend = 0) {
  const length = Math.hypot(x2 - x1, y2 - y1) || 1;
  const [nx, ny] = [(y1 - y2) / length, (x2 - x1) / length];
  const [mx, my] = [(x1 + x2) / 2 + nx * bend, (y1 + y2) / 2 + ny * bend];
  const w = width / 2;
  return `M${n(x1 + nx * w)} ${n(y1 + ny * w)}Q${n(mx + nx * w)} ${n(my + ny * w)} ${n(x2)} ${n(y2)}Q${n(mx - nx * w)} ${n(my - ny * w)} ${n(x1 - nx * w)} ${n(y1 - ny * w)}Z`;
}

/** A cut that is widest in its middle. */
export function blade([x1, y1], [x2, y2], width, bend = 0) {
  const length = Math.hypot(x2 - x1, y2 - y1) || 1;
  const [nx, ny] = [(y1 - y2) / length, (x2 - x1) / length];
  const [mx, my] = [(x1 + x2) / 2, (y1 + y2) / 2];
  const side = (by) => `${n(mx + nx * by)} ${n(my + ny * by)}`;
  return `M${n(x1)} ${n(y1)}Q${side(2 * bend + width)} ${n(x2)} ${n(y2)}Q${side(2 * bend - width)} ${n(x1)} ${n(y1)}Z`;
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

export function eggOutline(w, h, x = 0, y = 0) {
  const p = (dx, dy) => `${n(x + dx * w)} ${n(y + dy * h)}`;
  return `M${p(0, -1)}C${p(0.56, -1)} ${p(1, -0.3)} ${p(1, 0.22)}C${p(1, 0.68)} ${p(0.56, 1)} ${p(0, 1)}C${p(-0.56, 1)} ${p(-1, 0.68)} ${p(-1, 0.22)}C${p(-1, -0.3)} ${p(-0.56, -1)} ${p(0, -1)}Z`;
}

/** How far the right edge of an egg outline lies from its axis at height t, both from -1 to 1. */
function eggEdge(t) {
  const [y, x] =
    t < 0.22
      ? [
          [-1, -1, -0.3, 0.22],
          [0, 0.56, 1, 1],
        ]
      : [
          [0.22, 0.68, 1, 1],
          [1, 1, 0.56, 0],
        ];
  const bezier = ([a, b, c, d], u) =>
    a * (1 - u) ** 3 + 3 * b * u * (1 - u) ** 2 + 3 * c * u * u * (1 - u) + d * u ** 3;
  let [low, high] = [0, 1];
  while (high - low > 0.001) {
    const middle = (low + high) / 2;
    if (bezier(y, middle) < t) low = middle;
    else high = middle;
  }
  return bezier(x, low);
}

/** An upright egg, 60 wide and 80 high, lit from the upper left. */
export function egg() {
  const shade = range(17).map((i) => {
    const t = -0.72 + i * 0.1;
    const x = 30 * eggEdge(t) - 1.2;
    const reach = 4 + 19 * Math.min(1, (t + 0.8) / 1.3);
    return cut([x, t * 40], [x - reach, t * 40 + 4], 2.3, -2.5);
  });
  const light = range(4).map((i) =>
    blade([-21 + i * 1.2, -2 + i * 7], [-15 + i * 2.4, 4 + i * 7], 0.8, -1),
  );
  return body(eggOutline(30, 40), eggOutline(27.6, 37.6, -0.9, -0.8)) + ink(shade, light);
}

/** A leaf from its stalk at 0, 0 to its tip at 40, 0. */
export function leaf() {
  const outer = 'M0 0C8 -13 27 -14 40 0C27 12 9 12 0 0Z';
  const inner = 'M2.5 -.3C10 -11 26 -11.5 36.5 -.3C26 9.5 10 9.5 2.5 -.3Z';
  const veins = range(7).map((i) =>
    cut([6 + i * 4.4, 0.4], [10.5 + i * 4.2, 8.6 - Math.abs(i - 2.4) * 1.1], 2, 1),
  );
  const upper = range(4).map((i) =>
    cut([9 + i * 6, -0.3], [14 + i * 5.4, -6.6 + Math.abs(i - 1) * 0.8], 1, -0.8),
  );
  return body(outer, inner) + ink(cut([-6, 1.5], [37, -0.2], 1.8, 0.6), veins, upper);
}

function n(value) {
  return Math.round(value * 10) / 10;
}
