// Objects seen from the side, such as bags, cups and plants. Their position is the center of their
// base.
import { blurred, lit, mottled } from '../pictures/kit/light.ts';
import {
  at,
  blob,
  seededRandom,
  faded,
  line,
  linear,
  oval,
  path,
  radial,
  range,
  type Point,
} from '../pictures/kit/svg.ts';

/** The shadow around an object's base. */
const standing = (w: number, depth = 16): string =>
  blurred(10, oval(w * 0.16, 0, w * 0.62, depth, '#2c1408', 'opacity=".5"')) +
  blurred(3, oval(w * 0.02, 0, w * 0.5, depth * 0.34, '#2c1408', 'opacity=".6"'));

/** The brand's stamp on bags and cups: an egg in a sun. */
export function stamp([x, y]: Point, size: number, ink = '#3f5e71'): string {
  // The ray is drawn once, pointing up between 30 and 41 units from the center, and 20 turns of 18
  // degrees close the circle at 360.
  const rays = range(20).map((i) =>
    at([0, 0], { turn: i * 18 }, path('M-1.6 -30L-2.600 -41H2.600L1.600 -30Z', ink)),
  );
  const egg = 'M0 -21C8 -21 15 -8 15 3C15 13 9 19 0 19S-15 13 -15 3C-15 -8 -8 -21 0 -21Z';
  // The ray tips lie about 41 units out, so this scale makes size the radius of the whole stamp,
  // not its width. The egg is painted twice, with a smaller pale copy inside that leaves an
  // outline in the ink color.
  return at(
    [x, y],
    { scale: size / 41 },
    ...rays,
    path(egg, ink),
    at([0, 1.4], { scale: 0.8 }, path(egg, '#fffaf0')),
    oval(0, 4, 7.4, 7.4, '#f2c230'),
  );
}

/**
 * The width covers the front and the side panel together. Both sizes are in scene units, and the
 * base stands at y 0 with the bag rising into negative y.
 */
export interface Bag {
  width: number;
  height: number;
  /** Sticks out at the top. Without it, the bag is folded shut. */
  inside?: string;
  color?: readonly [light: string, dark: string];
}
const kraft = ['#d9a66c', '#b67f45'] as const;

export function bag(place: Point, { width: w, height: h, inside, color = kraft }: Bag): string {
  const [light, dark] = color;
  // The side panel takes the right 24% of the width. For a width of 200 it is 48 wide, and the
  // foot of the front runs from -100 to 52.
  const side = w * 0.24;
  // A folded bag is lower by a tenth of its width: at 200 by 300 the top is at -280 instead of
  // -300. An empty string for inside also counts as folded.
  const top = inside ? -h : -h + w * 0.1;
  const front = `M${-w / 2} 0L${-w / 2 - 3} ${top}H${w / 2 - side + 2}L${w / 2 - side} 0Z`;
  // Shares its left edge with the right edge of the front, so both paths must change together or a
  // gap opens. The outer corners sit higher, which turns the panel away from the viewer.
  const flank = `M${w / 2 - side} 0L${w / 2 - side + 2} ${top}L${w / 2 + 2} ${top - 5}L${w / 2} ${-w * 0.05}Z`;
  const middle = w / 2 - side / 2;
  // The far wall of the opening, used only when something sticks out of the bag.
  const back = `M${-w / 2 - 2} ${top}L${-w / 2 + side * 0.7} ${top - 9}L${w / 2 + 2} ${top - 5}L${w / 2 - side + 2} ${top}Z`;
  const flap = `M${-w / 2 - 4} ${top - 1}L${-w / 2 - 2} ${top + w * 0.26}H${w / 2 - side + 1}L${w / 2 - side + 3} ${top - 1}L${w / 2 + 3} ${top - 6}L${-w / 2 + side * 0.5} ${top - 7}Z`;
  // Draws the line twice, dark and then pale with a small offset, so that it looks pressed into
  // the paper.
  const crease = (d: string, opacity: number) =>
    line(d, '#5b3212', 1.6, `opacity="${opacity}"`) +
    at([1.6, 1.2], {}, line(d, '#fff0d0', 1.4, `opacity="${opacity}"`));
  // The order gives the depth: back wall, contents, then the front, which hides whatever part of
  // the contents reaches below the opening. The contents have their origin at the top edge, above
  // the middle of the front, which is -side / 2 because the side panel takes up the right.
  return at(
    place,
    {},
    standing(w),
    inside ? path(back, '#6f4520') + at([-side / 2, top], {}, inside) : '',
    lit(
      { soft: 2.5, height: 3, grain: 0.12, fine: '.02 .012', cast: 0 },
      path(front, linear(`${light} 0, ${light} .6, ${dark} 1`)),
    ),
    lit({ soft: 2, height: 2, cast: 0 }, path(flank, dark)),
    path(flank, linear('#2c1408 0 .1, #2c1408 1 .34')),
    crease(
      `M${middle} ${top}L${middle - 2} ${-w * 0.3}L${w / 2 - side} 0M${middle - 2} ${-w * 0.3}L${w / 2} ${-w * 0.05}`,
      0.35,
    ),
    crease(`M${-w / 2 + 4} ${-h * 0.34}L${w / 2 - side - 2} ${-h * 0.36}`, 0.14),
    mottled(
      '#7a4a1e',
      { fine: 0.5, amount: 0.2, edge: 8, opacity: 0.3, seed: 5 },
      path(front, '#000'),
    ),
    inside
      ? ''
      : lit({ soft: 2, height: 3, cast: 4 }, path(flap, light)) +
          oval(-side / 2, top + w * 0.26, w * 0.1, w * 0.1, '#f8f1e4') +
          oval(-side / 2, top + w * 0.26, w * 0.055, w * 0.065, '#f2c230'),
    stamp([-side / 2, -h * 0.4], w * 0.21),
  );
}

export function paperCup(place: Point, h: number, color = '#fbf6ec', sleeve = '#5f8096'): string {
  // Half widths at the lid and at the foot.
  const [w, foot] = [h * 0.33, h * 0.24];
  // Half the cup's width at a share of its height, from 0 at the foot to 1 at the top. For h 100
  // it goes from 24 to 33, so half(0.5) is 28.5.
  const half = (up: number) => foot + (w - foot) * up;
  // A band of the cup between two shares of its height. It takes its sides from half, so cup and
  // sleeve follow the same slant, and its edges sag to look round.
  const ring = (from: number, to: number) =>
    `M${-half(from)} ${-h * from}Q0 ${-h * from + half(from) * 0.24} ${half(from)} ${-h * from}L${half(to)} ${-h * to}Q0 ${-h * to + half(to) * 0.2} ${-half(to)} ${-h * to}Z`;
  // Runs from left to right and is laid over the cup and its sleeve at once, so that both look
  // like one round body.
  const round = linear(
    '#fff 0 .1, #fff .25 .3, #fff .45 0, #2c1408 .6 0, #2c1408 1 .42',
    [0, 0],
    [1, 0],
  );
  return at(
    place,
    {},
    standing(foot * 2, 10),
    path(ring(0, 0.9), color),
    path(ring(0.2, 0.66), sleeve),
    path(ring(0, 0.9), round),
    lit(
      { soft: 2, height: 3, shine: 0.3, cast: 2 },
      path(
        `M${-w - 5} ${-h * 0.88}Q0 ${-h * 0.88 + 15} ${w + 5} ${-h * 0.88}L${w + 3} ${-h * 0.93}L${w - 4} ${-h}Q0 ${-h - 8} ${4 - w} ${-h}L${-w - 3} ${-h * 0.93}Z`,
        '#f4efe6',
      ),
    ),
    stamp([0, -h * 0.41], h * 0.11, '#fbf6ec'),
  );
}

/** Many small leaves around a spot, with dark ones behind light ones. */
export function foliage(
  place: Point,
  rx: number,
  ry: number,
  size: number,
  seed: number,
  greens = ['#4c6b45', '#6c8c5c', '#98b582'],
): string {
  // All layers draw from this one sequence, so one more or one fewer roll changes every leaf after
  // it.
  const roll = seededRandom(seed);
  const leaf = 'M-16 0C-9 -7 6 -8 16 0C6 7 -9 7 -16 0Z';
  // A solid shape in the first color closes the gaps between leaves. The colors must go from dark
  // to light, since each later layer covers the ones before it.
  return at(
    place,
    {},
    path(blob(rx * 0.86, ry * 0.86, seed, 0.08, 14), greens[0] ?? ''),
    ...greens.map((green, layer) => {
      // Each layer spreads a tenth less than the first, which leaves a rim of darker leaves
      // visible.
      const reach = 1 - layer * 0.1;
      // The count grows with the area and shrinks with the square of the leaf size: 170 by 190
      // with size 40 gives 101 leaves per layer. The size must not be 0.
      const leaves = range(Math.round(((rx * ry) / (size * size)) * 5)).map(() => {
        const angle = roll(0, Math.PI * 2);
        // The square root spreads the leaves evenly over the area. Without it they would crowd in
        // the middle, as a roll of 0.25 has to land halfway out, not a quarter.
        const far = Math.sqrt(roll(0, 1)) * reach;
        const [x, y] = [Math.cos(angle) * rx * far, Math.sin(angle) * ry * far];
        // Lighter layers move up and to the left. A leaf points outward, give or take 60 degrees,
        // and its path is 32 long, so size is its average length.
        return at(
          [x - layer * 4, y - layer * 5],
          { turn: (angle * 180) / Math.PI + roll(-60, 60), scale: (size / 32) * roll(0.8, 1.2) },
          path(leaf, green),
        );
      });
      return lit({ soft: 1.5, height: 2.5, cast: 3 }, ...leaves);
    }),
  );
}

export function pot(place: Point, w: number, h: number, color = '#c9764a'): string {
  // Narrows from w / 2 at the top to 0.36 w at the foot, on each side of the center.
  const wall = `M${-w / 2} ${-h}L${-w * 0.36} 0Q0 ${w * 0.09} ${w * 0.36} 0L${w / 2} ${-h}Z`;
  const rim = `M${-w * 0.55} ${-h - 4}Q0 ${-h + w * 0.07} ${w * 0.55} ${-h - 4}L${w * 0.53} ${-h * 0.8}Q0 ${-h * 0.8 + w * 0.1} ${-w * 0.53} ${-h * 0.8}Z`;
  const round = linear(
    '#fff 0 .05, #fff .28 .28, #fff .5 0, #2c1408 .6 0, #2c1408 1 .45',
    [0, 0],
    [1, 0],
  );
  // The soil comes before the rim, whose curved upper edge then covers the front of it. The plant
  // is not included, so callers draw it afterwards.
  return at(
    place,
    {},
    standing(w * 0.8, 14),
    path(wall, color),
    path(wall, linear('#2c1408 0 .4, #2c1408 .4 0')),
    path(wall, round),
    mottled(
      '#f3c9a6',
      { fine: '.02 .05', amount: 0.4, edge: 2, opacity: 0.35, seed: 4 },
      path(wall, '#000'),
    ),
    oval(0, -h - 4, w * 0.53, w * 0.07, '#4a2c18'),
    lit({ soft: 2, height: 3, cast: 4 }, path(rim, color)),
    path(rim, round),
  );
}

/** A young olive tree with a round crown. */
export const tree = (place: Point, height: number, crown: number, seed: number): string =>
  at(
    place,
    {},
    lit(
      { soft: 3, height: 5, cast: 3 },
      line(
        `M0 0C-6 ${-height * 0.3} 8 ${-height * 0.5} -2 ${-height}M2 ${-height * 0.6}Q${crown * 0.3} ${-height * 0.8} ${crown * 0.4} ${-height * 1.1}`,
        '#8a6a4c',
        13,
      ),
    ),
    foliage([0, -height - crown * 0.45], crown, crown * 0.9, 30, seed),
  );

/**
 * The color fades to nothing at the radius, so the circle shows no edge. The strength scales the
 * whole fade.
 */
export const glow = (x: number, y: number, r: number, strength = 0.8): string =>
  faded(strength, oval(x, y, r, r, radial('#fff1b8 0, #ffdf8a .3 .5, #ffdf8a 1 0')));

/** A baguette that sticks out of a bag. */
export function baguette(place: Point, length: number, turn: number): string {
  // Grows upward from a flat end at y 0, which is meant to be covered, and needs a length above 20
  // for the rounded tip.
  const loaf = `M-19 0V${-length + 20}Q-16 ${-length} 0 ${-length}T19 ${-length + 20}V0Z`;
  // One cut for each full 42 units: a length of 300 gives 7, from y -266 down to -14. Below 42
  // there are none.
  const cuts = range(Math.floor(length / 42)).map((i) => {
    const y = -length + 34 + i * 42;
    return path(`M-13 ${y + 16}Q-4 ${y - 6} 14 ${y - 10}Q6 ${y + 8} -13 ${y + 16}Z`, '#f6dca6');
  });
  return at(
    place,
    { turn },
    lit({ soft: 8, height: 10, grain: 0.1, cast: 4 }, path(loaf, '#c9803a')),
    mottled(
      '#8f4a16',
      { fine: 0.03, amount: 0.45, edge: 3, opacity: 0.5, seed: 3 },
      path(loaf, '#000'),
    ),
    lit({ soft: 2, height: 3, cast: 0 }, ...cuts),
  );
}

/** A bottle of juice with a paper lid. */
export function bottle(place: Point, h: number, juice: readonly [string, string]): string {
  // Half the width of the body, so a bottle of 300 is 102 wide.
  const w = h * 0.17;
  const shape = `M${-w} ${-h * 0.05}V${-h * 0.6}Q${-w} ${-h * 0.72} ${-w * 0.55} ${-h * 0.8}V${-h * 0.94}H${w * 0.55}V${-h * 0.8}Q${w} ${-h * 0.72} ${w} ${-h * 0.6}V${-h * 0.05}Q${w} 0 ${w * 0.8} 0H${-w * 0.8}Q${-w} 0 ${-w} ${-h * 0.05}Z`;
  // The label lies over the shaded glass and therefore needs shading of its own. It spans 20% to
  // 50% of the height, and the stamp sits in its middle at 35%.
  return at(
    place,
    {},
    standing(w * 2, 8),
    path(shape, linear(`${juice[0]} 0, ${juice[1]} 1`)),
    path(
      shape,
      linear(
        '#2c1408 0 .3, #2c1408 .2 0, #fff .3 .4, #fff .42 0, #2c1408 .75 0, #2c1408 1 .4',
        [0, 0],
        [1, 0],
      ),
    ),
    path(`M${-w} ${-h * 0.5}H${w}V${-h * 0.2}H${-w}Z`, '#fbf6ec'),
    path(
      `M${-w} ${-h * 0.5}H${w}V${-h * 0.2}H${-w}Z`,
      linear('#2c1408 0 .2, #2c1408 .4 0, #2c1408 1 .3', [0, 0], [1, 0]),
    ),
    stamp([0, -h * 0.35], h * 0.11),
    lit(
      { soft: 2, height: 3, cast: 2 },
      path(`M${-w * 0.66} ${-h * 0.9}V${-h}H${w * 0.66}V${-h * 0.9}Z`, '#5f8096'),
    ),
  );
}
