// A cake with burning candles and falling confetti.
import { coffee, cream, ember, steelLight, white, yolk } from './colors.mjs';
import { animation, ellipse, group, keys, shape } from './lottie.mjs';

/**
 * Frames in the loop. A fall takes just as long and a piece turns by exactly 360 degrees
 * meanwhile, so the end runs into the beginning without a jump.
 */
const length = 96;
const confettiColors = ['#3f5e71', '#bacdb6', yolk, '#de6b86', steelLight, '#ecaf61'];

/** Each piece falls once per loop. The start times are spread over the loop. */
const confetti = Array.from({ length: 26 }, (_, index) => {
  // Spreads the pieces from x 10 to at most 289 in a fixed pattern, so each build gives the same
  // picture.
  const x = 10 + ((index * 73) % 280);
  // Starts at or before frame 0, so pieces are already in the air when the loop begins. Index 3
  // gives 111 % 96 = 15, thus -15; its second fall starts at 81 and is 15 frames along at frame
  // 96, just as the first was at frame 0.
  const start = -((index * 37) % length);
  const sway = index % 2 ? 14 : -14;
  // The last key comes 0.01 frames before the next fall starts and holds, so the piece jumps back
  // to the top instead of sliding up through the picture.
  const fall = (offset) => [
    [offset, [x, -12], 'line'],
    [offset + length / 2, [x + sway, 100], 'line'],
    [offset + length - 0.01, [x, 212], 'hold'],
  ];
  const path = index % 3 ? 'M-4 -2.5L4 -2.5L4 2.5L-4 2.5Z' : 'M-3 -3L3 -3L3 3L-3 3Z';
  return shape(path, {
    fill: confettiColors[index % confettiColors.length],
    at: keys(...fall(start), ...fall(start + length)),
    turn: keys([0, index * 40, 'line'], [length, index * 40 + (index % 2 ? 360 : -360)]),
  });
});

/**
 * Two sizes alternate every 12 frames, and four such pairs fill the 96 frames. The keys run from
 * -12 to 108 plus `shift`, so a shift between -12 and 12 still covers the whole loop.
 */
const flicker = (shift) =>
  keys(
    ...Array.from({ length: 11 }, (_, i) => [(i - 1) * 12 + shift, i % 2 ? [92, 116] : [104, 92]]),
  );

/**
 * The flame is drawn upward from 0, 0 and placed at the tip of the wick, so it stretches from its
 * base.
 */
const candle = (x, color, shift) => [
  shape(`M${x - 5} 50L${x + 5} 50L${x + 5} 84L${x - 5} 84Z`, { fill: white, line: coffee }),
  shape(`M${x - 4} 66L${x + 4} 59M${x - 4} 77L${x + 4} 70`, { line: color, width: 4 }),
  shape(`M${x} 50L${x} 45`, { line: coffee }),
  group(
    { at: [x, 45], scale: flicker(shift) },
    shape('M0 0C-8 -2 -8 -10 0 -21C8 -10 8 -2 0 0Z', { fill: ember, line: coffee, width: 2.5 }),
    shape('M0 -2C-4 -3 -4 -7 0 -12C4 -7 4 -3 0 -2Z', { fill: yolk }),
  ),
];

const sponge = 'M78 96L78 164C78 174 110 180 150 180C190 180 222 174 222 164L222 96Z';

const icing =
  'M78 96C78 82 110 78 150 78C190 78 222 82 222 96L222 112C222 122 210 122 209 113C208 106 199 107 198 114C197 130 183 130 182 116C181 108 172 109 171 115C170 123 158 123 157 115C156 108 146 108 145 116C144 134 130 133 129 117C128 109 119 109 118 115C117 124 105 124 104 114C103 107 93 107 92 114C91 122 78 122 78 112Z';

/**
 * `at` and `about` are the same point, so the parts keep their coordinates on the canvas while the
 * cake breathes from the plate upward. The sponge's line is a separate shape after the cream, so
 * that it covers the ends of the cream stripe.
 */
const cake = group(
  {
    at: [150, 176],
    about: [150, 176],
    scale: keys(
      [0, [100, 100]],
      [24, [101.5, 98]],
      [48, [100, 100]],
      [72, [101.5, 98]],
      [96, [100, 100]],
    ),
  },
  shape(ellipse(200, 26, [150, 176]), { fill: '#d5e0e7', line: coffee }),
  shape(sponge, { fill: '#ecaf61' }),
  shape('M78 138C92 146 120 148 150 148C180 148 208 146 222 138', { line: cream, width: 8 }),
  shape(sponge, { line: coffee }),
  shape(icing, { fill: '#f9dbe2', line: coffee }),
  shape(ellipse(122, 15, [150, 90]), { fill: white }),
  candle(116, '#3f5e71', 0),
  candle(150, '#de6b86', 7),
  candle(184, '#3f5e71', 3),
);

/**
 * The first 16 pieces fall behind the cake and the other ten in front of it.
 */
export const birthday = animation('Birthday', {
  size: [300, 200],
  rate: 30,
  to: length,
  parts: [confetti.slice(0, 16), cake, confetti.slice(16)],
});
