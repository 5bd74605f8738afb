// Writes Lottie animations as a tree of shapes, painted from back to front as in SVG.
//
// Every place, turn, scale and shape is either a value or `keys(…)`: values at frames.
import svgpath from 'svgpath';

/** How one value passes into the next: the two handles of its curve. */
const eases = {
  soft: [0.4, 0, 0.6, 1],
  rise: [0.2, 0.6, 0.5, 1],
  fall: [0.5, 0, 0.8, 0.4],
  line: [0.3, 0.3, 0.7, 0.7],
};

/** `[frame, value, ease]` in order of time; "hold" keeps a value until the next frame named. */
export const keys = (...steps) => ({ steps });

/** Each part becomes a layer of its own; the first one lies at the back. */
export function animation(name, { size: [w, h], rate, from = 0, to, parts }) {
  const layers = parts
    .flat(Infinity)
    .filter(Boolean)
    .map((part, index) => ({
      ty: 4,
      nm: `${name} ${index + 1}`,
      ind: index + 1,
      sr: 1,
      ks: transformOf({}),
      shapes: [later(part, from)],
      ip: from,
      op: to,
      st: 0,
    }));
  return {
    v: '4.8.0',
    nm: name,
    fr: rate,
    ip: from,
    op: to,
    w,
    h,
    assets: [],
    layers: layers.reverse(),
  };
}

/** Parts count their frames from the start of the animation, which need not be frame 0. */
function later(part, frames) {
  if (Array.isArray(part)) return part.map((each) => later(each, frames));
  if (part === null || typeof part !== 'object') return part;
  const copy = Object.entries(part).map(([key, value]) => [key, later(value, frames)]);
  return { ...Object.fromEntries(copy), ...('s' in part && 't' in part && { t: part.t + frames }) };
}

/** Parts that move as one: `at` where their point `about` comes to lie, `turn` in degrees. */
export const group = (placing, ...parts) => ({
  ty: 'gr',
  it: [...parts.flat(Infinity).filter(Boolean)]
    .reverse()
    .concat({ ty: 'tr', ...transformOf(placing) }),
});

/** One area: outlines as SVG path data, a fill and a line. */
export function shape(outline, { fill, line, width = 3, ...placing }) {
  const outlines = typeof outline === 'string' ? outline.split(/(?=M)/) : [outline].flat();
  const paths = outlines.map((d) => (d.ty ? d : { ty: 'sh', ks: property(d, pathOf) }));
  const paints = [];
  if (line)
    paints.push({ ty: 'st', c: colour(line), o: still(100), w: still(width), lc: 2, lj: 2 });
  if (fill) paints.push({ ty: 'fl', c: colour(fill), o: still(100), r: 1 });
  return { ty: 'gr', it: [...paths, ...paints, { ty: 'tr', ...transformOf(placing) }] };
}

export const ellipse = (width, height = width, [x, y] = [0, 0]) => ({
  ty: 'el',
  p: still([x, y]),
  s: still([width, height]),
});

function transformOf({ at = [0, 0], about = [0, 0], turn = 0, scale = 100, show = 100 }) {
  const both = (value) => (Array.isArray(value) ? value : [value, value]);
  return {
    p: property(at),
    a: property(about),
    r: property(turn),
    s: property(scale, both),
    o: property(show),
  };
}

function property(value, read = (plain) => plain) {
  if (!value?.steps) return still(read(value));
  const handle = (x, y) => (read === pathOf ? { x, y } : { x: [x], y: [y] });
  const k = value.steps.map(([t, plain, ease = 'soft'], index, { length }) => {
    const step = { t, s: [read(plain)].flat() };
    if (index === length - 1) return step;
    if (ease === 'hold') return { ...step, h: 1 };
    const [x1, y1, x2, y2] = eases[ease];
    return { ...step, o: handle(x1, y1), i: handle(x2, y2) };
  });
  return { a: 1, k };
}

const still = (k) => ({ a: 0, k });

const colour = (value) => property(value, rgba);

const rgba = (hex) => [...hex.match(/[^#]{2}/g).map((part) => parseInt(part, 16) / 255), 1];

/** Lottie keeps a path as its corners, and the two handles of each corner beside it. */
function pathOf(d) {
  const path = { i: [], o: [], v: [], c: /z\s*$/i.test(d) };
  const corner = (x, y) => {
    path.v.push([x, y]);
    path.i.push([0, 0]);
    path.o.push([0, 0]);
  };
  svgpath(d)
    .abs()
    .unarc()
    .unshort()
    .iterate(([command, ...n], _index, x, y) => {
      if (command === 'M' || command === 'L') corner(...n);
      if (command === 'H') corner(n[0], y);
      if (command === 'V') corner(x, n[0]);
      if (command === 'C') {
        path.o[path.o.length - 1] = [n[0] - x, n[1] - y];
        corner(n[4], n[5]);
        path.i[path.i.length - 1] = [n[2] - n[4], n[3] - n[5]];
      }
      if (command === 'Q') throw new Error('Write quadratic curves as cubic ones.');
    });
  const last = path.v.length - 1;
  if (
    path.c &&
    last > 0 &&
    Math.hypot(path.v[0][0] - path.v[last][0], path.v[0][1] - path.v[last][1]) < 0.01
  ) {
    path.i[0] = path.i[last];
    for (const list of [path.i, path.o, path.v]) list.pop();
  }
  return path;
}

export const textOf = (json) =>
  JSON.stringify(json, (_key, value) =>
    typeof value === 'number' ? Number(value.toFixed(3)) : value,
  );
