// An empty plate with cutlery.
import { at, clipped, oval, path, range, type Point } from '../pictures/kit/svg.ts';
import { form, grained, rings, shade, straight, type Layer } from './engrave.ts';
import { circle, fading } from './marks.ts';

/**
 * Each pair in the string has a value and then a position, and the positions rise from 0 to 1. The
 * two points differ only in x, so the sheen runs across a piece and not along it.
 */
const steel = fading('.12 0, 0 .3, 0 .5, .75 1', 8, [0, 0], [1, 0]);
const hollow = fading('.85 0, 0 .8', 8, [0, 0], [1, 0.6]);

/** Path of a handle, from its neck around the end and back. */
const handle = 'C3 30 4.5 70 7.5 116C8 130 -8 130 -7.5 116C-4.5 70 -3 30 -3 0';

/** Outline and fill of each part. */
type Cutlery = readonly (readonly [outline: string, fill: string])[];

/**
 * Four tines come first and the body last, so that the body covers their lower ends: tines go down
 * to y -56, while the middle of the body's upper edge is at about -59.5. `handle` begins with a
 * curve command, so the text before it must end at 3 0, and the text after it goes on from -3 0.
 */
const fork: Cutlery = [
  ...range(4).map((i): [string, string] => {
    // The tines start at -14.5, -6.3, 1.9 and 10.1. Each is 4.4 wide, so the last one ends at 14.5
    // and the row stays centred on 0, as wide as the top of the body.
    const x = -14.5 + i * 8.2;
    return [`M${x} -104Q${x + 2.2} -112 ${x + 4.4} -104V-56H${x}Z`, steel];
  }),
  [`M-14.5 -62Q0 -57 14.5 -62C15.5 -34 4 -26 3 0${handle}C-4 -26 -15.5 -34 -14.5 -62Z`, steel],
];
/**
 * The blade reaches down to y 6 and the grip starts at 4, so they overlap and leave no gap. The
 * grip is wider than `handle` and has its own outline.
 */
const knife: Cutlery = [
  ['M-7 6C-9 -40 -10 -80 -2 -112C6 -106 10 -60 7 6Z', steel],
  ['M-7 4H7C6 30 6 70 8 116C8 130 -8 130 -8 116C-6 70 -6 30 -7 4Z', steel],
];
/**
 * The stem starts at y -34 and the bowl ends at -32. The bowl comes second and hides the joint.
 */
const spoon: Cutlery = [
  [`M-3 -34H3C2 -20 2 -10 3 0${handle}C-2 -10 -2 -20 -3 -34Z`, steel],
  [
    'M0 -110C13 -110 18 -86 17 -68C16 -46 8 -32 0 -32S-16 -46 -17 -68C-18 -86 -13 -110 0 -110Z',
    hollow,
  ],
];

/** Cutlery with its shadow on the table. */
function laid(cutlery: Cutlery, [x, y]: Point, turn: number): Layer[] {
  // The shadow reuses the outlines but drops the fills, so that all parts of a piece merge into
  // one flat shape. Its shift of 5 and 6 is added to the position, not to the turned drawing, so
  // shadows fall the same way whatever `turn` is.
  const shadow = cutlery.map(([outline]) => path(outline, shade(0.55)));
  const things = cutlery.map(([outline, fill]) => form(outline, fill, 1.6));
  return [
    { art: at([x + 5, y + 6], { turn }, ...shadow), lines: straight(-32, 4.4) },
    { art: at([x, y], { turn }, ...things), lines: grained(3.4) },
  ];
}

/** A plate from above. */
function plate(x: number, y: number, r: number): Layer[] {
  // With a radius of 134 the well is 88.4 wide from its centre, the pale ring around it ends at
  // 93.4, and the wreath runs at 115.2, between that ring and the edge.
  const well = r * 0.66;
  const rim = fading('0 0, 0 .6, .6 1', 0, [0.1, 0], [0.9, 1]);
  const deep = fading('.85 0, 0 .45', 0, [0.1, 0], [0.8, 1]);
  return [
    { art: oval(x + 8, y + 12, r + 1, r + 1, shade(0.62)), lines: straight(-32, 4.4) },
    {
      art:
        form(circle(x, y, r), rim, 4) +
        form(circle(x, y, well + 5), shade(0), 1.6) +
        form(circle(x, y, well), deep, 0.6),
      lines: rings(x, y, 4.6),
    },
    { art: wreath(x, y, r * 0.86), lines: grained(2.6) },
  ];
}

/** The painted wreath on the rim. */
function wreath(x: number, y: number, r: number): string {
  const leaf = 'M0 0C4 -6 12 -6 17 0C12 5 4 5 0 0Z';
  // Sixteen sprigs stand 22.5 degrees apart. Each is drawn at distance `r` to the right of the
  // centre and then turned around it, so changing the radius moves the sprigs apart but doesn't
  // scale them.
  return range(16)
    .map((i) =>
      at(
        [x, y],
        { turn: (i * 360) / 16 },
        at([r, 0], { turn: 90 }, path('M-17 1Q0 -2 17 1Q0 0 -17 1Z', '#000')),
        at([r + 1, 2], { turn: 62, scale: 0.78 }, path(leaf, '#000')),
        at([r - 1, 2], { turn: 118, scale: 0.78 }, path(leaf, '#000')),
        path(circle(r, -14, 2), '#000'),
      ),
    )
    .join('');
}

/** A folded napkin with a woven border. */
function napkin(): string {
  const cloth = 'M-29 -122L27 -125L31 123L-27 127Z';
  // Two stripes near each end. They run from -40 to 40, wider than the cloth, and `clipped` cuts
  // them off at its slanted sides.
  const border = [-110, -104, 104, 110].map((y) =>
    path(`M-40 ${y}L40 ${y - 2}v2.4L-40 ${y + 2.4}Z`, '#000'),
  );
  const fold = fading('0 0, 0 .6, .5 1', 0, [0, 0], [1, 0]);
  return form(cloth, fold, 2.6) + clipped(cloth, ...border);
}

/**
 * The list goes from back to front: the napkin lies under the fork and shares its place and turn.
 * With a width of 640 and a gap of 192, the fork is at x 128, the knife at 492 and the spoon at
 * 534. With 400 and 158, the spoon would be at 380, too close to the edge, so narrow pictures
 * leave it out.
 */
export function emptyPlate(width: number, radius: number, gap: number): Layer[] {
  const middle = width / 2;
  return [
    { art: at([middle - gap, 158], { turn: -3 }, napkin()), lines: grained(3.4) },
    ...laid(fork, [middle - gap, 156], -3),
    ...plate(middle, 156, radius),
    ...laid(knife, [middle + gap - 20, 156], 2),
    ...(width > 500 ? laid(spoon, [middle + gap + 22, 156], 4) : []),
  ];
}
