// Builds Lottie animations from a tree of shapes, drawn from back to front as in SVG.
// Each position, rotation, scale, opacity and outline is either a value or `keys(…)`, which sets
// values at frames.
import svgpath from 'svgpath';

/** Easing between two values: the two handles of the curve. */
const eases = {
  soft: [0.4, 0, 0.6, 1],
  rise: [0.2, 0.6, 0.5, 1],
  fall: [0.5, 0, 0.8, 0.4],
  line: [0.3, 0.3, 0.7, 0.7],
};

/** Takes `[frame, value, ease]` in order of time. "hold" keeps a value until the next frame. */
export const keys = (...steps) => ({ steps });

/** Builds an animation. Each part becomes a layer; the first one is at the back. */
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
      shapes: [shiftFrames(part, from)],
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

/**
 * Shifts the frames of a part, which count from the start of the animation. The animation itself
 * may start at a later frame than 0.
 */
function shiftFrames(part, frames) {
  if (Array.isArray(part)) return part.map((each) => shiftFrames(each, frames));
  if (part === null || typeof part !== 'object') return part;
  const copy = Object.entries(part).map(([key, value]) => [key, shiftFrames(value, frames)]);
  return { ...Object.fromEntries(copy), ...('s' in part && 't' in part && { t: part.t + frames }) };
}

/**
 * Groups parts that move together. `at` is the position of the group's point `about`, `turn` is in
 * degrees.
 */
export const group = (placing, ...parts) => ({
  ty: 'gr',
  it: [...parts.flat(Infinity).filter(Boolean)]
    .reverse()
    .concat({ ty: 'tr', ...transformOf(placing) }),
});

/** Creates a shape from SVG path data, with a fill and a line. */
export function shape(outline, { fill, line, width = 3, ...placing }) {
  const outlines = typeof outline === 'string' ? outline.split(/(?=M)/) : [outline].flat();
  const paths = outlines.map((d) => (d.ty ? d : { ty: 'sh', ks: property(d, pathOf) }));
  const paints = [];
  if (line) paints.push({ ty: 'st', c: color(line), o: still(100), w: still(width), lc: 2, lj: 2 });
  if (fill) paints.push({ ty: 'fl', c: color(fill), o: still(100), r: 1 });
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

const color = (value) => property(value, rgba);

const rgba = (hex) => [...hex.match(/[^#]{2}/g).map((part) => parseInt(part, 16) / 255), 1];

/**
 * Converts SVG path data to Lottie's format: a list of corners, and the two handles of each corner.
 */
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
