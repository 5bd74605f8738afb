// Animations for the egg selector of the product page. It shows several of them on top of each
// other, so the egg is at the same position in all of them, and each one starts where the previous
// one ends.
import { coffee, cream, ember, shade, toast, white } from './colors.mjs';
import { curdColors, eggWhite, friedEggs, puddle, scrambled, yolkDome } from './fried-eggs.mjs';
import { animation, ellipse, group, keys, shape } from './lottie.mjs';
import { fire, floor, pan, stage } from './pan.mjs';

/**
 * Position of the pan's floor on the canvas. The eggs are drawn around 0, 0 and moved there by
 * their groups.
 */
const [x, y] = floor;

/**
 * Frames of the first animation, counted from its start: the shell opens, the egg lands in the pan,
 * and is turned.
 */
const opens = 18;
/**
 * Counted from the start of the animation: `animation` adds `from`, so with a start at 72 the egg
 * lands at frame 100.
 */
const lands = 28;
const turns = 62;

/** The pan moves down a little when the egg lands. */
const giveWay = keys(
  [lands, [0, 0]],
  [lands + 3, [0, 4]],
  [lands + 8, [0, -1]],
  [lands + 12, [0, 0]],
);

/**
 * The pan, its bubbles, the steam and the fire for the first frying. It uses the same `lands` as
 * the egg, which is a separate animation, so both must keep the same timing.
 */
function firstFrying() {
  const bubbles = [
    [-72, 4],
    [-50, 22],
    [-18, 28],
    [24, 27],
    [56, 20],
    [74, 2],
    [48, -18],
    [-46, -18],
  ].map(([dx, dy], index) => {
    // Staggers the bubbles: the eight indexes give eight different starts from 34 to 49, for
    // example 34 + 5 = 39 for index 1.
    const start = lands + 6 + ((index * 5) % 16);
    const rounds = [0, 1, 2].map((round) => start + round * 16);
    // A bubble grows for eight frames, bursts within one, and stays hidden until its next round,
    // 16 frames after the last.
    const size = rounds.flatMap((t) => [
      [t, 0, 'rise'],
      [t + 8, 100, 'hold'],
      [t + 9, 0, 'hold'],
    ]);
    return shape(ellipse(9, 6), {
      line: white,
      width: 2,
      at: [x + dx, y + dy],
      scale: keys(...size),
    });
  });
  // The three wisps start at frames 42, 51 and 60 and last 40 frames each, so the last one is gone
  // at 100, before the range of 105 frames ends.
  const steam = [-34, 0, 34].map((dx, index) => {
    const t = lands + 14 + index * 9;
    return shape('M0 0C-7 -6 7 -12 0 -18C-6 -23 5 -28 1 -33', {
      line: '#d5e0e7',
      width: 4,
      at: keys([t, [x + dx, y - 34], 'line'], [t + 40, [x + dx, y - 52]]),
      show: keys([t, 0], [t + 12, 100], [t + 26, 100], [t + 40, 0]),
    });
  });
  // The steam comes first and so rises from behind the pan. The bubbles share the pan's group,
  // because they must give way with it when the egg lands.
  return [
    steam,
    group({ at: giveWay }, pan, bubbles),
    group({ show: keys([0, 0, 'hold'], [1, 100, 'hold'], [84, 100], [98, 0]) }, fire(3)),
  ];
}

/**
 * The two halves share the same jagged edge, point for point. Together they fill the whole shell,
 * so the swap at `opens` doesn't show; change the edge in both.
 */
const shellBack = 'M2 -21L-4 -13L4 -5L-4 3L4 11L0 21C-18 21 -30 12 -30 0C-30 -12 -18 -21 2 -21Z';
const shellFront = 'M2 -21L-4 -13L4 -5L-4 3L4 11L0 21C17 19 34 10 34 0C34 -10 18 -20 2 -21Z';
const shell =
  'M0 -21C17 -21 34 -11 34 0C34 11 17 21 0 21C-18 21 -30 12 -30 0C-30 -12 -18 -21 0 -21Z';

/**
 * The shell drops in, hits at frame 10, bounces, and hits again at 16, where the crack appears. At
 * 18 the whole shell is replaced by its halves.
 */
function cracking() {
  // `side` is -1 for the left half and 1 for the right one and mirrors both path and rotation. A
  // half first parts by 20, then flies up and out, and is hidden at frame 33.
  const half = (outline, side) =>
    group(
      {
        at: keys(
          [opens, [0, 0]],
          [opens + 6, [side * 20, -2], 'fall'],
          [opens + 15, [side * 74, -96]],
        ),
        turn: keys([opens, 0], [opens + 6, side * 34], [opens + 15, side * 90]),
        show: keys([0, 0, 'hold'], [opens, 100, 'hold'], [opens + 15, 0]),
      },
      shape(outline, { fill: cream, line: coffee }),
    );
  // The halves are inside the moving group, so they start exactly where the whole shell stopped.
  return group(
    {
      at: keys(
        [0, [x, -30], 'rise'],
        [10, [x, 34], 'hold'],
        [12, [x, 34]],
        [14, [x, 27], 'fall'],
        [16, [x, 37], 'rise'],
        [opens, [x, 34]],
      ),
    },
    group(
      { turn: keys([0, -24], [11, 0]), show: keys([0, 100, 'hold'], [opens, 0]) },
      shape(shell, { fill: cream, line: coffee }),
      shape('M-24 8C-18 16 -6 18 4 17', { line: shade, width: 4 }),
      shape('M2 -20L-4 -13L4 -5L-2 2', {
        line: coffee,
        width: 2,
        show: keys([0, 0, 'hold'], [16, 100]),
      }),
    ),
    half(shellBack, -1),
    half(shellFront, 1),
  );
}

/** The raw egg drops out of its shell, spreads and turns white. */
function rawEgg({ yellow = true } = {}) {
  // The egg's group is already at the pan's floor, so `34 - y` leads back to y 34 on the canvas,
  // the height at which the shell opened.
  const drop = keys([opens + 1, [0, 34 - y], 'fall'], [lands, [0, 0]]);
  // Used for both the raw and the cooked white, so that they cover each other exactly while the
  // cooked one fades in from frame 42 to 60.
  const spread = keys(
    [opens + 1, [18, 50]],
    [lands, [26, 110], 'rise'],
    [lands + 4, [112, 82]],
    [lands + 8, [97, 106]],
    [lands + 12, [100, 100]],
  );
  // Without `yellow` the last part is `false`, which `group` leaves out.
  return group(
    { at: drop, show: keys([0, 0, 'hold'], [opens + 1, 100]) },
    group({ scale: spread }, eggWhite('#d9cfae', '#f3ecd0')),
    group({ scale: spread, show: keys([lands + 14, 0], [lands + 32, 100]) }, eggWhite()),
    yellow &&
      group(
        {
          at: [-2, -3],
          scale: keys(
            [opens + 1, [60, 70]],
            [lands, [66, 96], 'rise'],
            [lands + 4, [112, 80]],
            [lands + 8, [95, 108]],
            [lands + 12, [100, 100]],
          ),
        },
        yolkDome(),
      ),
  );
}

/** A spatula from the upper right. `tip` is the position of its edge. */
const spatula = (tip, turn = 0) =>
  group(
    { at: tip, turn },
    shape('M26 -16L120 -96L127 -88L34 -8Z', { fill: toast, line: coffee }),
    shape('M-4 3L14 -14C18 -18 24 -20 29 -18L38 -9C40 -4 37 0 33 2L10 10C2 13 -8 8 -4 3Z', {
      fill: '#b98a4e',
      line: coffee,
    }),
  );

/**
 * Where the spatula waits, above the top edge and to the right of the pan.
 */
const away = [x + 150, -60];

function turnedOver(style) {
  // The egg leaves the pan at frame 62, is highest at 70 and lands at 78.
  const toss = keys([turns, [0, 0], 'rise'], [turns + 8, [0, -46], 'fall'], [turns + 16, [0, 0]]);
  // At the top of the toss the egg is only 4% high, as if seen from its edge. The two sides are
  // exchanged at that frame, so the change isn't noticed. After the landing it is squashed and
  // springs back.
  const face = keys(
    [turns, [100, 100]],
    [turns + 8, [100, 4], 'hold'],
    [turns + 9, [100, 4]],
    [turns + 16, [100, 100], 'rise'],
    [turns + 18, [110, 84]],
    [turns + 22, [97, 105]],
    [turns + 26, [100, 100]],
  );
  return [
    group(
      { at: toss, scale: face },
      group({ show: keys([0, 100, 'hold'], [turns + 8, 0]) }, rawEgg()),
      group({ show: keys([0, 0, 'hold'], [turns + 8, 100]) }, friedEggs[style]),
    ),
  ];
}

/**
 * Shrinks the raw egg to nothing by frame 86 while curds grow in its place, in front of it.
 */
function stirred(style) {
  // True for the style without yolk. Inside this function the name hides the imported color
  // `white`.
  const white = style !== 'scrambled';
  const grow = (size, index) => {
    // The ten curds get ten different delays from 0 to 27 frames, in a mixed order: index 1 starts
    // 21 frames after index 0. The last starts at 79 and has its final size at 90, inside the
    // range of 106 frames.
    const t = turns - 10 + ((index * 7) % 10) * 3;
    return keys([t, [0, 0], 'rise'], [t + 7, [size * 1.12, size * 1.12]], [t + 11, [size, size]]);
  };
  // For whole eggs a yellow puddle fades in over white and yolk from frame 48 to 58, as if they
  // were mixed by the spatula.
  return [
    group(
      {
        scale: keys(
          [turns - 14, [100, 100]],
          [turns - 4, [96, 92]],
          [turns + 12, [70, 66]],
          [turns + 24, [0, 0]],
        ),
        turn: keys([turns - 14, 0], [turns - 8, 5], [turns, -6], [turns + 8, 5]),
      },
      rawEgg({ yellow: !white }),
      !white &&
        shape(puddle, {
          fill: '#f6e358',
          scale: [93, 88],
          show: keys([turns - 14, 0], [turns - 4, 100]),
        }),
    ),
    scrambled(...curdColors[style], grow),
  ];
}

/**
 * Is under the egg at `turns`, when the toss begins, and follows it upward before it leaves.
 */
const lifting = spatula(
  keys(
    [turns - 18, away, 'rise'],
    [turns - 6, [x + 62, y + 4]],
    [turns, [x + 30, y + 8], 'rise'],
    [turns + 6, [x + 44, y - 30]],
    [turns + 18, away],
  ),
);

/**
 * Four strokes to the left and back, nine frames each, from frame 52 to 83.5. The curds start to
 * grow during these strokes.
 */
const stirring = spatula(
  keys(
    [turns - 26, away, 'rise'],
    [turns - 15, [x + 40, y]],
    ...[0, 1, 2, 3].flatMap((round) => [
      [turns - 10 + round * 9, [x - 34, y + 8]],
      [turns - 5.5 + round * 9, [x + 36, y - 4]],
    ]),
    [turns + 32, away],
  ),
);

/**
 * Picks the way to cook by the style's name: curds are stirred, names that start with "over" are
 * turned, and the others stay as they are. The spatula is outside the group at `floor`, because
 * its keys are positions on the canvas.
 */
function firstAppearance(style) {
  if (style in curdColors) return [group({ at: floor }, stirred(style)), stirring];
  if (style.startsWith('over')) return [group({ at: floor }, turnedOver(style)), lifting];
  // The raw egg stays fully visible until one frame after the done egg has faded in. If both faded
  // at once, the pan would shine through.
  const raw = group({ show: keys([0, 100, 'hold'], [turns + 17, 0]) }, rawEgg());
  const done = group({ show: keys([turns, 0], [turns + 16, 100]) }, friedEggs[style]);
  return group({ at: floor }, raw, done);
}

/**
 * The parts must be drawn around 0, 0. They dip, hop and fly off to the upper left, and are hidden
 * from frame 14 on.
 */
const leaving = (...parts) =>
  group(
    {
      at: keys([0, floor], [2, [x, y + 5], 'rise'], [5, [x, y - 6]], [13, [x - 80, -60], 'hold']),
      turn: keys([4, 0, 'fall'], [13, -80]),
      show: keys([0, 100, 'hold'], [14, 0]),
    },
    parts,
  );

/**
 * The counterpart of `leaving`, from the upper right. The egg is hidden until frame 4, touches the
 * pan at 12 and comes to rest at 17, before the range of 19 frames ends.
 */
const arriving = (...parts) =>
  group(
    {
      at: keys([4, [x + 95, -50], 'fall'], [12, [x, y]], [14, [x, y + 5]], [17, [x, y]]),
      turn: keys([4, 50], [12, 0]),
      scale: keys([11, [96, 108]], [13, [111, 84]], [15, [97, 104]], [17, [100, 100]]),
      show: keys([0, 0, 'hold'], [4, 100]),
    },
    parts,
  );

/**
 * Begins and ends at rest, so the pan fits the still one before and after.
 */
const shaking = group(
  {
    at: keys(
      [0, [0, 0]],
      [2, [0, 5], 'rise'],
      [5, [0, -6]],
      [9, [0, 0]],
      [11, [0, 0]],
      [13, [0, 5]],
      [16, [0, 0]],
    ),
  },
  pan,
);

/**
 * Must have as many corners as `sliceMelted`, since the outline is changed corner by corner. Both
 * consist of four curves.
 */
const sliceFlat =
  'M0 -24C14 -18 36 -8 50 -2C36 6 16 16 2 22C-14 16 -36 6 -50 0C-36 -8 -14 -18 0 -24Z';
const sliceMelted =
  'M0 -25C24 -24 40 -13 50 4C56 18 22 14 4 24C-10 32 -30 10 -48 10C-62 6 -26 -24 0 -25Z';
/**
 * Starts one frame after the slice has landed and is finished at 26, so the last five frames show
 * the melted slice at rest.
 */
const melting = keys([9, sliceFlat], [26, sliceMelted]);

/**
 * Takes either path data or `keys`. The darker copy, three units lower, gives the slice its
 * thickness.
 */
const slice = (outline) => [
  shape(outline, { fill: ember, line: coffee, at: [0, 3] }),
  shape(outline, { fill: '#f6b73c', line: coffee, width: 2 }),
  shape(ellipse(9, 4, [-20, -3]), { fill: ember }),
  shape(ellipse(7, 3.5, [14, 6]), { fill: ember }),
  shape(ellipse(6, 3, [10, -10]), { fill: ember }),
];

/**
 * Ends six units above the floor, the same offset that `cheese_out` uses, so the slice leaves from
 * where it lies.
 */
const melts = group(
  {
    at: keys([0, [x, -40], 'fall'], [8, [x, y - 6]]),
    scale: keys([7, [96, 108]], [10, [108, 86]], [13, [98, 103]], [16, [100, 100]]),
  },
  slice(melting),
);

/**
 * `from` and `to` are frames on a common timeline, but the keys of the parts start at 0;
 * `animation` adds the difference.
 */
const part = (name, from, to, ...parts) => animation(name, { ...stage, from, to, parts });

export const eggset = {
  flames: part('Flames', 0, 48, fire()),
  pan_fry: part('Pan', 72, 177, firstFrying()),
  pan_shake: part('Pan shaken', 340, 358, shaking),
  cheese: part('Cheese', 455, 486, melts),
  cheese_out: part('Cheese leaves', 340, 358, leaving(group({ at: [0, -6] }, slice(sliceMelted)))),
};

// Adds three animations for each style, so a new egg in `friedEggs` gets them without a change
// here. The shell is passed last and therefore opens in front of the egg.
for (const [style, egg] of Object.entries(friedEggs)) {
  eggset[style] = part(style, 72, 178, firstAppearance(style), cracking());
  eggset[`${style}_in`] = part(`${style} comes`, 339, 358, arriving(egg));
  eggset[`${style}_out`] = part(`${style} leaves`, 339, 358, leaving(egg));
}
