// Food and tableware for the ornaments. Each one is centered at 0, 0 or stands on it.
import { at, blade, body, carved, cut, seededRandom, ink, range, round } from './woodcut.mjs';

/**
 * w and h are half the width and height. eggEdge() repeats these curve numbers for the right side,
 * so both must change together or the shading leaves the shell.
 */
function eggOutline(w, h, x = 0, y = 0) {
  const p = (dx, dy) => `${round(x + dx * w)} ${round(y + dy * h)}`;
  return `M${p(0, -1)}C${p(0.56, -1)} ${p(1, -0.3)} ${p(1, 0.22)}C${p(1, 0.68)} ${p(0.56, 1)} ${p(0, 1)}C${p(-0.56, 1)} ${p(-1, 0.68)} ${p(-1, 0.22)}C${p(-1, -0.3)} ${p(-0.56, -1)} ${p(0, -1)}Z`;
}

/** Returns the distance of an egg's right edge from its axis at height t. Both are from -1 to 1. */
function eggEdge(t) {
  // The right side consists of two curves that meet at the widest point, 0.22 below the center.
  // Each pair holds the control values for y, then for x.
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
  // Finds the curve position whose height is t by halving the interval, which works because y does
  // not fall along either curve. Ten rounds bring it below 0.001.
  while (high - low > 0.001) {
    const middle = (low + high) / 2;
    if (bezier(y, middle) < t) low = middle;
    else high = middle;
  }
  return bezier(x, low);
}

/** An upright egg, 60 wide and 80 high, lit from the upper left. */
export function egg() {
  // The strokes start just inside the right edge and get longer downwards. The first, at t -0.72,
  // reaches about 5 to the left; from t 0.5 on they reach the full 23.
  const shade = range(17).map((i) => {
    const t = -0.72 + i * 0.1;
    const x = 30 * eggEdge(t) - 1.2;
    const reach = 4 + 19 * Math.min(1, (t + 0.8) / 1.3);
    return cut([x, t * 40], [x - reach, t * 40 + 4], 2.3, -2.5);
  });
  const light = range(4).map((i) =>
    blade([-21 + i * 1.2, -2 + i * 7], [-15 + i * 2.4, 4 + i * 7], 0.8, -1),
  );
  // The inner egg is shifted to the upper left, so the rim is 1.5 thick on the left and 3.3 on the
  // right, the side away from the light.
  return body(eggOutline(30, 40), eggOutline(27.6, 37.6, -0.9, -0.8)) + ink(shade, light);
}

/** A leaf from its stalk at 0, 0 to its tip at 40, 0. */
export function leaf() {
  const outer = 'M0 0C8 -13 27 -14 40 0C27 12 9 12 0 0Z';
  const inner = 'M2.5 -.3C10 -11 26 -11.5 36.5 -.3C26 9.5 10 9.5 2.5 -.3Z';
  // The veins reach lowest near the third one, where the leaf is broad, and get shorter towards
  // both ends.
  const veins = range(7).map((i) =>
    cut([6 + i * 4.4, 0.4], [10.5 + i * 4.2, 8.6 - Math.abs(i - 2.4) * 1.1], 2, 1),
  );
  const upper = range(4).map((i) =>
    cut([9 + i * 6, -0.3], [14 + i * 5.4, -6.6 + Math.abs(i - 1) * 0.8], 1, -0.8),
  );
  return body(outer, inner) + ink(cut([-6, 1.5], [37, -0.2], 1.8, 0.6), veins, upper);
}

/** Straws of a nest, along a rim that is lower in the middle. */
export function straw(seed, count, sag, thickness) {
  // The same seed repeats the same nest in each build. Every straw takes its numbers in a fixed
  // order, so an added or moved roll() changes all that follow.
  const roll = seededRandom(seed);
  return range(count)
    .map(() => {
      const x = roll(-78, 78);
      const y = (1 - (x / 86) ** 2) * sag + roll(-thickness, thickness);
      const half = roll(16, 30);
      // The slope of the rim at x, times half the length, keeps a straw along the curve. At x 43
      // with sag 30 and half 20 this is about -7, so the right end lies 7 higher, before the
      // random tilt.
      const slope = (-x / 86 ** 2) * 2 * sag * half + roll(-5, 5);
      const ends = [
        [x - half, y - slope],
        [x + half, y + slope],
      ];
      const bend = roll(0, 3);
      // The narrower carved blade leaves a dark edge on both sides. Ink and carving must stay
      // together per straw, so that a later straw covers the earlier ones.
      return ink(blade(...ends, 4, bend)) + carved(blade(...ends, 2.1, bend));
    })
    .join('');
}

/** One pancake of a stack. Its upper edge is at height y. */
export function pancake(y, wobble) {
  // w is half the width, h the bulge of the upper and lower curves and d the thickness. The sides
  // swell a little beyond w.
  const shape = (w, h, d) =>
    `M${-w} ${y}C${-w} ${y - h} ${w} ${y - h} ${w} ${y}C${w + 4} ${y + 3} ${w + 4} ${y + 8} ${w} ${y + d}C${w - 4} ${y + d + h} ${4 - w} ${y + d + h} ${-w} ${y + d}C${-w - 4} ${y + 8} ${-w - 4} ${y + 3} ${-w} ${y}Z`;
  const sides = range(31).map((i) => {
    const x = -60 + i * 4;
    // Follows the front edge of the top as part of an ellipse. x stays within 60, so the root is
    // real; at 68 it would reach zero.
    const front = y + 15.5 * Math.sqrt(1 - (x / 68) ** 2);
    return cut([x + wobble, front + 10], [x + wobble, front + 3.5 - (i % 3)], i > 18 ? 2.4 : 1.5);
  });
  return at([wobble, 0], {}, body(shape(66, 21, 11), shape(64.2, 19.4, 9.6)), ink(sides));
}

/**
 * Two half arcs, because SVG draws nothing for an arc that ends where it starts.
 */
const circle = (r, x = 0, y = 0) =>
  `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0Z`;

/** A cut orange, 40 across. */
export function slice() {
  const segments = range(9).map((i) => {
    const turn = (i * 2 * Math.PI) / 9;
    const point = (r, by) =>
      `${(Math.cos(turn + by) * r).toFixed(1)} ${(Math.sin(turn + by) * r).toFixed(1)}`;
    const flesh = [-0.16, 0, 0.16].map((by) =>
      cut(
        [Math.cos(turn + by) * 14.5, Math.sin(turn + by) * 14.5],
        [Math.cos(turn + by) * 7, Math.sin(turn + by) * 7],
        1.2,
      ),
    );
    // With the evenodd rule the outer contour is filled, the smaller one inside it is cut out, and
    // flesh strokes within that hole are filled again. All of them must therefore share one path.
    return `M${point(3, 0)}L${point(15, -0.27)}Q${point(17, 0)} ${point(15, 0.27)}ZM${point(4.6, 0)}L${point(14, -0.21)}Q${point(15.6, 0)} ${point(14, 0.21)}Z${flesh.join('')}`;
  });
  return (
    body(circle(20), circle(18.2, -0.3, -0.3)) +
    `<path fill-rule="evenodd" d="${segments.join('')}"/>`
  );
}

/** A glass of juice that stands on 0, 0. */
export function glass() {
  // The right ends move from 13.2 to 10.6 as the glass narrows. The left ends step through 2, -1
  // and -4, which makes the hatching uneven.
  const juice = range(11).map((i) =>
    cut(
      [13.4 - i * 0.28 - (10 - i) * 0.02, -38 + i * 3.3],
      [2 - (i % 3) * 3, -37 + i * 3.3],
      1.8,
      -1,
    ),
  );
  // The inner path has two parts, the wall and the mouth, and the strip between them is the rim.
  // Two blades with opposite bends form the surface of the juice.
  return (
    body(
      'M-16 -54C-16 -58 16 -58 16 -54L12 -1C11 3 -11 3 -12 -1Z',
      'M-14.6 -53L-10.8 -2C-10 1 9 1 10.2 -2L14 -53C10 -50.5 -10 -50.5 -14.6 -53ZM-14 -54.2C-10 -56.4 10 -56.4 14 -54.2C10 -52 -10 -52 -14 -54.2Z',
    ) +
    ink(
      blade([-13.4, -42], [13, -42], 1.6, -1.6),
      blade([-13.4, -42], [13, -42], 1.3, 1.6),
      juice,
      cut([-9.5, -36], [-7.5, -10], 1.4),
    )
  );
}

export function strawberry() {
  const seeds = [
    [-8, -2],
    [0, -3],
    [8, -2],
    [-4, 4],
    [4, 4],
    [-7, 9],
    [0, 10],
    [7, 9],
    [0, 16],
  ].map(([x, y]) => blade([x, y - 1.6], [x, y + 1.6], 1.3));
  const shade = range(7).map((i) =>
    cut([13.6 - i * i * 0.2, -1 + i * 3.2], [9 - i * i * 0.18, 0.5 + i * 3.2], 1.5),
  );
  // The leaves fan out from the top and hang over the fruit. Angle 0 points straight down to 0,
  // -2, while 70 ends far to the side at about -12, -7.
  const crown = [-70, -35, 0, 35, 70].map((angle) => {
    const turn = ((angle - 90) * Math.PI) / 180;
    return blade([0, -9], [Math.cos(turn) * -13, -9 - Math.sin(turn) * 7], 4);
  });
  return (
    body(
      'M0 -9C10 -14 17 -8 15.5 2C14 12 6 20 0 23C-6 20 -14 12 -15.5 2C-17 -8 -10 -14 0 -9Z',
      'M0 -7.5C9 -12 15 -7 13.5 2C12 11 5 18 -.5 21C-6 18 -13 11 -14.3 2C-15.5 -7 -9 -12 0 -7.5Z',
    ) + ink(seeds, shade, crown, cut([0, -9], [3, -17], 2, 1))
  );
}
