// Eggs that walk to a table. All have the same size and step length, so they can be combined in a
// queue.
import { coffee, cream, shade, steel, steelLight, toast, white, yolk } from './colors.mjs';
import { animation, ellipse, group, keys, shape } from './lottie.mjs';

/**
 * One walk lasts 24 frames, a second at the rate used below. The key times 3, 6 and 12 further
 * down are written for this length and must change with it.
 */
const cycle = 24;
const ground = 226;
const middle = 100;

/**
 * A leg from the hip to the foot. The foot moves back on the ground and swings forward above it.
 */
function leg(hip, phase, color) {
  // Nine keys, 3 frames apart, cover frames 0 to 24. The modulo gives the first and last key the
  // same turn, so the loop closes without a jump.
  const steps = Array.from({ length: 9 }, (_, index) => {
    const turn = (index / 8 + phase) % 1;
    const onGround = turn < 0.5;
    // The foot slides from 24 before the hip to 24 behind it, then returns through the air. With
    // phase 0, key 2 has turn 0.25 and is level with the hip at y 222; key 6 has turn 0.75 and
    // passes it at 207, lifted by 15.
    const x = hip + (onGround ? 24 - turn * 96 : -24 + (turn - 0.5) * 96);
    const y = ground - 4 - (onGround ? 0 : Math.sin((turn - 0.5) * 2 * Math.PI) * 15);
    const toe = onGround ? 0 : Math.sin((turn - 0.5) * 2 * Math.PI) * 5;
    // Both control points of the leg's curve share this x. Pushing it 9 past the midpoint, instead
    // of 3, bends the knee more while the foot is in the air.
    const knee = (hip + x) / 2 + (onGround ? 3 : 9);
    return [
      index * 3,
      `M${hip} 178C${knee} 192 ${knee} 200 ${x} ${y}L${x + 13} ${y + toe}`,
      'line',
    ];
  });
  return shape(keys(...steps), { line: color, width: 7 });
}

/**
 * The path starts at 0, 0, so the arm turns around its shoulder. Opposite phases make the two arms
 * swing against each other.
 */
const arm = (x, side, phase) =>
  group(
    {
      at: [x, 130],
      turn: keys([0, phase * 26], [cycle / 2, phase * -26], [cycle, phase * 26]),
    },
    shape(`M0 0C${side * 6} 12 ${side * 6} 20 ${side * 2} 30`, { line: coffee, width: 6 }),
  );

const outline =
  'M0 -66C28 -66 50 -22 50 14C50 46 29 64 0 64C-29 64 -50 46 -50 14C-50 -22 -28 -66 0 -66Z';
const crescent =
  'M33 -34C44 -18 50 -2 50 14C50 46 29 64 0 64C-13 64 -24 60 -33 53C8 58 40 26 33 -34Z';

const face = [
  shape(ellipse(9, 12, [4, -8]), { fill: coffee }),
  shape(ellipse(9, 12, [30, -8]), { fill: coffee }),
  shape(ellipse(3, 4, [5, -11]), { fill: white }),
  shape(ellipse(3, 4, [31, -11]), { fill: white }),
  shape('M10 8C13 14 22 14 25 8', { line: coffee, width: 4 }),
  shape(ellipse(11, 7, [-4, 6]), { fill: '#efa9b9' }),
  shape(ellipse(11, 7, [39, 6]), { fill: '#efa9b9' }),
];

function walkingEgg(name, fill, low, { behind = [], worn = [], legs = coffee } = {}) {
  // The body is low at frames 0, 12 and 24, when the feet are furthest apart, and 7 higher at 6
  // and 18, when one foot passes the other.
  const bob = keys(
    ...[0, 12].flatMap((t) => [
      [t, [middle, 122]],
      [t + 6, [middle, 115]],
    ]),
    [cycle, [middle, 122]],
  );
  const sway = keys([0, -3], [cycle / 2, 3], [cycle, -3]);
  // Clothes and face belong to the group that bobs and sways. The legs stay outside it, because
  // the sway would drag the feet off the ground.
  return animation(name, {
    size: [200, 240],
    rate: 24,
    to: cycle,
    parts: [
      group({}, arm(middle + 42, 1, -1), leg(middle + 12, 0, legs)),
      group(
        { at: bob, turn: sway },
        behind,
        shape(outline, { fill }),
        shape(crescent, { fill: low }),
        shape(outline, { line: coffee, width: 5 }),
        face,
        worn,
      ),
      group({}, leg(middle - 12, 0.5, legs), arm(middle - 44, -1, 1)),
    ],
  });
}

const toque = [
  shape('M-34 -50C-62 -52 -62 -88 -34 -88C-28 -108 22 -110 28 -90C56 -92 58 -54 34 -50Z', {
    fill: white,
    line: coffee,
    width: 5,
  }),
  shape('M-34 -52L34 -52L32 -36C12 -30 -14 -30 -33 -36Z', { fill: white, line: coffee, width: 5 }),
  shape('M-12 -58L-13 -72M12 -58L14 -72', { line: shade, width: 4 }),
];

const kerchief = (color) =>
  group(
    { at: [0, -5] },
    shape('M-46 28C-16 42 20 42 48 26L49 36C24 50 -18 50 -46 38Z', {
      fill: color,
      line: coffee,
      width: 4,
    }),
    shape('M10 42L4 60L18 54L30 60L24 40Z', { fill: color, line: coffee, width: 4 }),
  );

/**
 * The brim comes last and covers the lower edges of crown and band.
 */
const cowboyHat = [
  shape('M-34 -48C-34 -84 -22 -96 -8 -88C0 -84 4 -84 12 -88C26 -94 36 -80 36 -48Z', {
    fill: toast,
    line: coffee,
    width: 5,
  }),
  shape('M-34 -58C-12 -50 14 -50 36 -58L36 -46L-34 -46Z', {
    fill: '#a50e3b',
    line: coffee,
    width: 4,
  }),
  shape(
    'M-72 -58C-60 -42 -34 -48 0 -46C34 -48 62 -42 74 -58C74 -36 40 -30 0 -30C-40 -30 -72 -36 -72 -58Z',
    { fill: toast, line: coffee, width: 5 },
  ),
];

/**
 * Passed as `behind`, so the shell hides the inner part of these circles.
 */
const mane = [
  ['#de6b86', [-34, -46], 34],
  [yolk, [-48, -24], 34],
  [steelLight, [-55, 2], 34],
  ['#bacdb6', [-52, 28], 30],
].map(([fill, at, size]) => shape(ellipse(size), { fill, line: coffee, width: 5, at }));

const horn = [
  shape('M2 -60L30 -106L34 -52Z', { fill: yolk, line: coffee, width: 5 }),
  shape('M13 -70L33 -64M20 -84L32 -80', { line: coffee, width: 3 }),
  shape('M-26 -50L-22 -78L-2 -62Z', { fill: white, line: coffee, width: 5 }),
  shape(ellipse(24, 20, [2, -58]), { fill: '#de6b86', line: coffee, width: 4 }),
];

export const walkingEggs = {
  White: walkingEgg('White egg', white, shade),
  Cream: walkingEgg('Cream egg', '#f6dcb4', toast),
  Red: walkingEgg('Red egg', '#dd7268', '#b94c48'),
  Yellow: walkingEgg('Yellow egg', '#f7e463', '#e2c100'),
  Blue: walkingEgg('Blue egg', '#9dbccd', steelLight),
  Chef: walkingEgg('Chef egg', cream, shade, { worn: [toque, kerchief('#a50e3b')] }),
  Cowboy: walkingEgg('Cowboy egg', cream, shade, {
    worn: [kerchief(steel), cowboyHat],
    legs: '#8a5f3c',
  }),
  Unicorn: walkingEgg('Unicorn egg', white, '#e6e2f2', { behind: mane, worn: horn }),
};
