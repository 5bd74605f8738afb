// The restaurant in the morning, seen from across the street.
import { blurred, lit } from '../pictures/kit/light.ts';
import { at, clipped, line, linear, oval, path, range } from '../pictures/kit/svg.ts';
import { foliage, glow, paperCup, pot, stamp, tree } from './goods.ts';
import { sheet, type Scene } from './morning.ts';

/**
 * The building meets the sidewalk at y = 520. The door, the sign and the fan of joints are
 * centered on 680, half the width, but with numbers of their own. The narrow scene also relies on
 * it: 680 - 180 = 500 is the middle of its 1000.
 */
const [width, height, ground] = [1360, 600, 520];
/**
 * One blue in three tones: the base, a darker one for recesses and a lighter one for ledges that
 * catch the light.
 */
const [paint, dark, bright] = ['#4f7389', '#35556a', '#6f93a8'];

/** A hanging lamp and its light. */
const pendant = (x: number, y: number): string =>
  glow(x, y + 12, 74, 0.9) +
  line(`M${x} 0V${y - 12}`, '#6b4a2a', 2) +
  path(`M${x - 24} ${y + 8}Q${x - 20} ${y - 14} ${x} ${y - 14}T${x + 24} ${y + 8}Z`, '#3f5e71') +
  oval(x, y + 9, 15, 6, '#fff6d0');

/** A guest at a table behind the window, drawn as a silhouette. */
const guest = (x: number, y: number, facing: number, shirt: string, hair: string): string =>
  at(
    [x, y],
    {},
    `<g transform="scale(${facing} 1)">` +
      path('M-30 62C-32 20 -22 2 0 0C20 2 26 20 26 62Z', shirt) +
      path('M12 14Q34 34 46 28L50 36Q30 48 8 34Z', shirt) +
      path('M-6 4V-12H9V4Q2 9 -6 4Z', '#d39a72') +
      path('M-13 -30C-13 -46 15 -46 15 -28C15 -14 8 -8 1 -8C-7 -8 -13 -16 -13 -30Z', '#e2ab82') +
      path(
        'M-15 -22C-20 -46 -6 -52 3 -50C16 -49 18 -38 14 -34C4 -40 -4 -36 -6 -26C-7 -18 -10 -10 -15 -22Z',
        hair,
      ) +
      '</g>',
  );

/**
 * The last parameter is half the width of the top. The dishes move with it but keep their size, so
 * a narrow table gets crowded.
 */
const table = (x: number, y: number, w: number): string =>
  path(`M${x - w} ${y}h${2 * w}v8h${-2 * w}Z`, '#8a5a30') +
  path(`M${x - 5} ${y + 8}h10v90h-10Z`, '#6f4522') +
  oval(x - w * 0.4, y - 2, 17, 4, '#fffaf0') +
  path(`M${x + w * 0.26} ${y - 15}h15l-2 15h-11Z`, '#fffaf0') +
  path(`M${x + w * 0.02} ${y - 26}h9v26h-9Z`, '#f0a030');

/** A large window with the room behind it. */
function window(x: number, w: number, inside: string): string {
  // Both windows share these heights. The awning hangs down to 206 and is painted later, so it
  // hides the upper edge of the frame.
  const [top, bottom] = [190, 428];
  const glass = `M${x} ${top}H${x + w}V${bottom}H${x}Z`;
  // The room is clipped to the glass, so guests, lamps and plants may extend past it. The two
  // slanted reflections come after the room and lie over it, and the frame then covers the cut
  // edges.
  return (
    path(glass, linear('#f7d594 0, #f0bd72 .7, #d49a58 1')) +
    clipped(
      glass,
      path(`M${x} ${top + 96}H${x + w}v6H${x}Z`, '#b47a42', 'opacity=".5"'),
      inside,
      path(
        `M${x + w * 0.06} ${bottom}L${x + w * 0.36} ${top}H${x + w * 0.52}L${x + w * 0.22} ${bottom}Z`,
        '#fff',
        'opacity=".2"',
      ),
      path(
        `M${x + w * 0.27} ${bottom}L${x + w * 0.57} ${top}H${x + w * 0.61}L${x + w * 0.31} ${bottom}Z`,
        '#fff',
        'opacity=".2"',
      ),
    ) +
    lit({ soft: 2, height: 3, cast: 2 }, line(`${glass}M${x + w / 2} ${top}V${bottom}`, paint, 9)) +
    lit(
      { soft: 2, height: 3, cast: 4 },
      path(`M${x - 14} ${bottom}H${x + w + 14}v14H${x - 14}Z`, bright),
    ) +
    [0, 1]
      .map((i) => {
        // Two panels under the sill, each with a margin of 8 in its half. For a window at 90 with
        // a width of 420, they run from 98 to 292 and from 308 to 502.
        const [px, pw] = [x + 8 + (i * w) / 2, w / 2 - 16];
        return (
          path(`M${px} ${bottom + 26}h${pw}v${ground - bottom - 40}h${-pw}Z`, dark) +
          lit(
            { soft: 3, height: 3, cast: 2 },
            path(`M${px + 9} ${bottom + 35}h${pw - 18}v${ground - bottom - 58}h${18 - pw}Z`, paint),
          )
        );
      })
      .join('')
  );
}

/** A striped awning with a scalloped edge. */
function awning(x: number, w: number): string {
  // Rounds to whole stripes and then fits their width, so they fill the awning without a
  // remainder. A width of 460 gives 10 stripes of 46.
  const count = Math.round(w / 44);
  const wide = w / count;
  const [top, low, out] = [128, 206, 16];
  const strips = range(count).map((i) => {
    // Maps a stripe's edge to the lower border, which is 16 wider on both sides. For an awning at
    // 70 with a width of 460, it runs from 54 to 546, so the stripes fan out.
    const spread = (n: number) => x - out + (n * (w + 2 * out)) / count;
    const [a, b] = [x + i * wide, x + (i + 1) * wide];
    const [c, d] = [spread(i), spread(i + 1)];
    const color = i % 2 ? '#fffaf0' : paint;
    // The slope and its hanging flap share the lower corners, so no gap opens between them. The
    // flap's curve has its control point at 30 but reaches only 21 below the border, halfway
    // between 12 and 30.
    return (
      path(`M${a} ${top}H${b}L${d} ${low}H${c}Z`, color) +
      path(
        `M${c} ${low}H${d}V${low + 12}Q${(c + d) / 2} ${low + 30} ${c} ${low + 12}Z`,
        i % 2 ? '#e9ddc8' : dark,
      )
    );
  });
  // The shadow on the wall goes first, beneath the stripes. The closing gradient covers the slope
  // alone and leaves the flaps as they are.
  return (
    blurred(
      9,
      path(`M${x - out} ${low}H${x + w + out + 14}v54H${x - out + 20}Z`, '#2c1408', 'opacity=".5"'),
    ) +
    strips.join('') +
    path(
      `M${x} ${top}H${x + w}L${x + w + out} ${low}H${x - out}Z`,
      linear('#2c1408 0 .2, #fff .35 .12, #fff 1 .2'),
    )
  );
}

/**
 * Takes the left edge of the door. With 605 and a width of 150, the middle is 680, right under the
 * round sign.
 */
function entrance(x: number): string {
  const [w, top] = [150, 178];
  const leaf = `M${x} ${top}h${w}V${ground}h${-w}Z`;
  const glass = `M${x + 24} ${top + 26}h${w - 48}v190h${48 - w}Z`;
  return (
    path(`M${x - 16} ${top - 16}h${w + 32}V${ground}h${-w - 32}Z`, '#fff6e6') +
    lit({ soft: 2, height: 4, cast: 0 }, path(leaf, paint)) +
    path(glass, linear('#fbdc9c 0, #e9b469 1')) +
    clipped(
      glass,
      path(
        `M${x} ${top + 250}L${x + 110} ${top}h26L${x + 26} ${top + 250}Z`,
        '#fff',
        'opacity=".35"',
      ),
    ) +
    lit({ soft: 2, height: 3, cast: 0 }, line(glass, dark, 6)) +
    lit(
      { soft: 3, height: 3, cast: 2 },
      path(`M${x + 26} ${top + 244}h${w - 52}v70h${52 - w}Z`, bright),
    ) +
    lit(
      { soft: 2, height: 5, shine: 0.8, cast: 4 },
      line(`M${x + w - 12} ${top + 130}v70`, '#dca83f', 8),
    ) +
    stamp([x + w / 2, top + 108], 34, '#fff6e0')
  );
}

/** A round table on the sidewalk with two chairs. */
function terrace(x: number): string {
  // The feet stand 42 below the wall's base, so the furniture is out on the sidewalk, in front of
  // the building.
  const y = ground + 42;
  // The chair is drawn once with its back at the right. A side of -1 puts it left of the table and
  // mirrors it, so both backs point outward.
  const chair = (side: number) =>
    `<g transform="translate(${x + side * 74} ${y}) scale(${side} 1)">` +
    lit(
      { soft: 1.5, height: 3, cast: 3 },
      line('M-22 -44H20M-18 -44L-24 0M16 -44L24 0M18 -44Q26 -70 24 -98M-2 -44', '#b3854f', 6),
      path('M19 -98Q26 -104 30 -98L27 -62Q22 -58 18 -62Z', '#b3854f'),
    ) +
    '</g>';
  // The tabletop reaches 58 from the middle and the chairs begin at 50, so it has to follow them
  // to cover their inner edges.
  return (
    blurred(8, oval(x + 10, y + 2, 130, 12, '#2c1408', 'opacity=".4"')) +
    chair(-1) +
    chair(1) +
    lit(
      { soft: 1.5, height: 3, cast: 3 },
      line(`M${x} ${y - 66}V${y - 4}M${x - 26} ${y}Q${x} ${y - 12} ${x + 26} ${y}`, '#3b3633', 6),
    ) +
    lit({ soft: 2, height: 3, cast: 3 }, oval(x, y - 68, 58, 9, '#fffaf0')) +
    at([x + 22, y - 68], { scale: 0.2 }, paperCup([0, 0], 180)) +
    oval(x - 16, y - 71, 19, 4, '#e8ddcc') +
    path(`M${x - 30} ${y - 73}Q${x - 16} ${y - 92} ${x - 2} ${y - 73}Z`, '#d48f3c')
  );
}

function facade(): string[] {
  // Shows scattered bricks without random numbers, about 3 of 11. In the first row, the columns 0,
  // 5 and 8 come first. Odd rows shift by 32, half a brick's step, as in a real wall. The other
  // places yield empty strings, which draw nothing.
  const bricks = range(8).flatMap((row) =>
    range(24).map((i) =>
      (row * 5 + i * 7) % 11 < 3
        ? path(`M${i * 64 - (row % 2) * 32} ${row * 17 - 4}h58v12h-58Z`, '#f9f0e0')
        : '',
    ),
  );
  // Painted from back to front: wall, windows and door, then the awnings over the windows, the
  // sign, the sidewalk, and what stands on it. The light comes last and tints the whole picture.
  // The joints of the sidewalk spread by 1.25 around x = 680, so the one that starts at 750 ends
  // at 767.5.
  return [
    path(sheet(width, height), '#eee0c8'),
    ...bricks,
    // The front of the building.
    lit({ soft: 3, height: 4, cast: 8 }, path(`M-40 104H${width + 40}v30H-40Z`, bright)),
    path(`M-40 130H${width + 40}V${ground}H-40Z`, paint),
    window(
      90,
      420,
      pendant(190, 250) +
        pendant(400, 240) +
        guest(180, 352, 1, '#a9c0a4', '#4a2f20') +
        guest(330, 356, -1, '#e9a65c', '#7a4020') +
        table(256, 396, 66) +
        at([462, 380], { scale: 0.4 }, foliage([0, 0], 112, 130, 30, 3)),
    ),
    entrance(605),
    window(
      850,
      420,
      pendant(950, 240) +
        pendant(1170, 250) +
        at([890, 384], { scale: 0.4 }, foliage([0, 0], 102, 126, 30, 6)) +
        guest(1020, 354, 1, '#c7624e', '#2e2320') +
        guest(1180, 352, -1, '#7f9fb2', '#a8713a') +
        table(1100, 396, 70),
    ),
    awning(70, 460),
    awning(830, 460),
    // The sign over the door.
    blurred(6, oval(688, 92, 74, 74, '#2c1408', 'opacity=".4"')),
    lit({ soft: 4, height: 5, cast: 0 }, oval(680, 84, 72, 72, '#fffaf0')),
    stamp([680, 84], 56),
    path(
      `M-40 ${ground}H${width + 40}V${height + 40}H-40Z`,
      linear('#cbb798 0, #e2d1b5 .4, #d5c1a2 1'),
    ),
    path(`M-40 ${ground}H${width + 40}v9H-40Z`, '#2c1408', 'opacity=".25"'),
    line(
      range(14)
        .map((i) => `M${i * 110 - 20} ${ground}L${(i * 110 - 700) * 1.25 + 680} ${height + 40}`)
        .join('') + `M-40 ${ground + 36}H${width + 40}`,
      '#a58e6e',
      2.5,
      'opacity=".7"',
    ),
    pot([566, ground + 16], 76, 66),
    at([566, ground - 52], { scale: 0.36 }, tree([0, 0], 250, 160, 4)),
    pot([794, ground + 16], 76, 66),
    at([794, ground - 52], { scale: 0.36 }, tree([0, 0], 250, 160, 7)),
    terrace(300),
    terrace(1060),
    path(
      sheet(width, height),
      linear('#fff0b8 0 .34, #fff0b8 .5 0, #35160a 1 .2', [0, 0], [1, 0.4]),
    ),
  ];
}

/**
 * Both scenes call facade for themselves and get a new list of parts, so a change to the building
 * shows up in the wide and the narrow picture.
 */
export const restaurantFront = (): Scene => ({ width, height, parts: facade() });

/** The same scene without its sides, for narrow screens. */
export const restaurantFrontNarrow = (): Scene => ({
  width: 1000,
  height,
  parts: [at([-180, 0], {}, ...facade())],
});
