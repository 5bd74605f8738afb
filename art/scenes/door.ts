// A delivery at the front door.
import { blurred, lit, mottled } from '../pictures/kit/light.ts';
import { at, clipped, line, linear, oval, path, range } from '../pictures/kit/svg.ts';
import { bag, baguette, bottle, foliage, glow, paperCup, pot, tree } from './goods.ts';
import { sheet, sunlight, twig, type Scene } from './morning.ts';

/**
 * The wall meets the porch at y = 900. Door, porch and mat take their height from this value, but
 * the pots, bags and cups have fixed coordinates and don't follow it.
 */
const [width, height, floor] = [1600, 1200, 900];

/** Painted boards. Each one casts a thin shadow on the next. */
function clapboards(): string {
  const wide = 58;
  // With these numbers there are 17 boards, from y = -20 to 966. The porch is painted later and
  // hides what hangs below the floor line. The shapes also run 40 past both sides, so no edge
  // shows in the picture.
  return (
    path(sheet(width, height), '#efe6d6') +
    range(Math.ceil(floor / wide) + 1)
      .map((i) => {
        const y = i * wide - 20;
        // The shadow strip starts 2 above the board's lower edge and is 3 high. The next board is
        // painted over its last unit, so the order of the boards matters.
        return (
          path(
            `M-40 ${y}H${width + 40}v${wide}H-40Z`,
            linear('#fffaf0 0 .7, #d9cab2 .85 .5, #b7a488 1 .9'),
          ) + path(`M-40 ${y + wide - 2}H${width + 40}v3H-40Z`, '#7d6a52', 'opacity=".55"')
        );
      })
      .join('')
  );
}

/** A recessed panel of the door, with light on its lower edge. */
const panel = (x: number, y: number, w: number, h: number): string =>
  path(`M${x} ${y}h${w}v${h}h${-w}Z`, '#2f4c5e') +
  path(`M${x + 7} ${y + 7}h${w - 14}v${h - 14}h${14 - w}Z`, '#45677c') +
  lit(
    { soft: 5, height: 6, cast: 3 },
    path(`M${x + 22} ${y + 22}h${w - 44}v${h - 44}h${44 - w}Z`, '#4b6f85'),
  );

/**
 * Takes the left edge of the door leaf, not its middle. The leaf is 400 wide, which is why the
 * scene passes its middle minus 200.
 */
function door(x: number): string {
  const [w, top] = [400, 150];
  const frame = `M${x - 50} ${floor}V${top - 46}H${x + w + 50}V${floor}Z`;
  // The leaf ends 8 above the floor, and the lining behind it shows there as a threshold.
  const leaf = `M${x} ${floor - 8}V${top}H${x + w}V${floor - 8}Z`;
  // The arc's radius is 400 / 2 - 56 = 144, and the pane is 288 wide, so the top is an exact half
  // circle. Both numbers depend on the same inset of 56 and have to change together.
  const pane = `M${x + 56} ${top + 330}V${top + 186}A${w / 2 - 56} ${w / 2 - 56} 0 0 1 ${x + w - 56} ${top + 186}V${top + 330}Z`;
  const middle = x + w / 2;
  // Painted from back to front. The pane's molding is a stroke of 22, and the bright glass then
  // covers its inner half, so 11 remain visible. The right panel ends at x + 356, exactly where
  // the knob begins.
  return (
    blurred(12, path(frame, '#2c1408', 'opacity=".4" transform="translate(12 12)"')) +
    lit({ soft: 3, height: 5, cast: 0 }, path(frame, '#fffaf2')) +
    lit(
      { soft: 3, height: 4, cast: 5 },
      path(`M${x - 74} ${top - 78}H${x + w + 74}L${x + w + 62} ${top - 44}H${x - 62}Z`, '#fffaf2'),
    ) +
    path(`M${x - 14} ${floor}V${top - 14}H${x + w + 14}V${floor}Z`, '#cdbfa9') +
    lit({ soft: 2, height: 3, cast: 0 }, path(leaf, '#476a80')) +
    mottled(
      '#2f4c5e',
      { fine: '.09 .004', amount: 0.4, edge: 2, opacity: 0.2, seed: 6 },
      path(leaf, '#000'),
    ) +
    lit(
      { soft: 4, height: 5, cast: 0 },
      path(pane, '#385668', 'stroke="#567b92" stroke-width="22"'),
    ) +
    path(pane, linear('#ffe9b0 0, #f7c877 .6, #c98c4c 1')) +
    clipped(
      pane,
      glow(middle - 30, top + 210, 130),
      oval(x + 110, top + 330, 60, 70, '#8a5a2c', 'opacity=".35"'),
      line(`M${middle} ${top}V${top + 340}M${x} ${top + 200}H${x + w}`, '#476a80', 12),
      path(
        `M${x + 80} ${top + 340}L${x + 220} ${top}H${x + 270}L${x + 130} ${top + 340}Z`,
        '#fff',
        'opacity=".35"',
      ),
    ) +
    panel(x + 44, top + 400, 146, 290) +
    panel(x + w - 190, top + 400, 146, 290) +
    // Letter slot, knob, lock.
    lit(
      { soft: 3, height: 5, shine: 0.8, cast: 4 },
      path(`M${middle - 52} ${top + 356}h104v24h-104Z`, '#d9a93f'),
    ) +
    path(`M${middle - 40} ${top + 366}h80v5h-80Z`, '#6f4a14') +
    lit(
      { soft: 6, height: 10, shine: 1, cast: 8 },
      oval(x + w - 28, top + 440, 16, 16, '#e2b24a'),
    ) +
    lit({ soft: 2, height: 4, shine: 0.6, cast: 3 }, oval(x + w - 28, top + 392, 8, 8, '#d9a93f'))
  );
}

function lamp(x: number, y: number): string {
  // The outline of the glass serves twice: filled as the lit glass, then stroked as the metal
  // frame with a middle bar added to the same path.
  const glass = `M${x - 26} ${y}L${x - 34} ${y + 76}H${x + 34}L${x + 26} ${y}Z`;
  return (
    glow(x, y + 40, 150, 0.7) +
    lit(
      { soft: 2, height: 4, shine: 0.4, cast: 6 },
      line(`M${x} ${y - 70}V${y - 20}`, '#3b3633', 9),
      path(`M${x - 34} ${y + 2}L${x - 12} ${y - 26}H${x + 12}L${x + 34} ${y + 2}Z`, '#3b3633'),
    ) +
    path(glass, linear('#fff3c4 0, #ffd877 1')) +
    line(`${glass}M${x} ${y}V${y + 76}`, '#3b3633', 6) +
    path(`M${x - 38} ${y + 74}h76v10h-76Z`, '#3b3633')
  );
}

/** Stone slabs in front of the door. */
function porch(): string {
  // The joints between the slabs spread out from this x, which gives the porch its depth. At 760
  // the joint is vertical. The next one starts at 890 on the floor line and ends at 760 + 130 *
  // 1.7 = 981, below the picture's lower edge.
  const vanish = 760;
  const joints = range(15).map((i) => {
    const x = (i - 7) * 130 + vanish;
    return `M${x} ${floor}L${vanish + (x - vanish) * 1.7} ${height + 60}`;
  });
  // The gradient strip comes last, so the shadow at the foot of the wall also darkens the joints.
  return (
    path(
      `M-40 ${floor}H${width + 40}V${height + 40}H-40Z`,
      linear('#c9b79f 0, #e0cfb6 .3, #d0bb9e 1'),
    ) +
    mottled(
      '#8f7a60',
      { fine: '.02 .05', amount: 0.4, edge: 2, opacity: 0.3, seed: 2 },
      path(`M-40 ${floor}H${width + 40}V${height + 40}H-40Z`, '#000'),
    ) +
    line(
      joints.join('') + `M-40 ${floor + 74}H${width + 40}M-40 ${floor + 184}H${width + 40}`,
      '#7d6a52',
      4,
      'opacity=".5"',
    ) +
    path(`M-40 ${floor}H${width + 40}v26H-40Z`, linear('#2c1408 0 .42, #2c1408 1 0'))
  );
}

function mat(x: number, y: number): string {
  // The point is the middle of the far edge. The near edge is 700 wide against 580 at the back, to
  // match the perspective of the porch.
  const shape = `M${x - 290} ${y}H${x + 290}L${x + 350} ${y + 120}H${x - 350}Z`;
  const inner = `M${x - 262} ${y + 12}H${x + 262}L${x + 312} ${y + 106}H${x - 312}Z`;
  return (
    blurred(8, path(shape, '#2c1408', 'opacity=".5" transform="translate(8 9)"')) +
    lit({ soft: 2, height: 4, grain: 0.6, fine: '.5 .25', cast: 3 }, path(shape, '#b98a52')) +
    line(inner, '#3f5e71', 9, 'opacity=".8"')
  );
}

export function frontDoor(): Scene {
  const middle = 800;
  // The parts are painted in this order, so things closer to the viewer come later. The sunlight
  // is last because it has to fall on everything before it.
  return {
    width,
    height,
    parts: [
      clapboards(),
      lamp(480, 330),
      lamp(1120, 330),
      door(middle - 200),
      porch(),
      mat(middle, floor + 48),
      pot([330, 990], 190, 170),
      tree([330, 822], 250, 160, 4),
      pot([1290, 1000], 170, 140, '#f1e6d4'),
      foliage([1290, 800], 130, 110, 26, 9, ['#56784a', '#7d9f62', '#a9c486']),
      ...range(13).map((i) => {
        // Places the flowers on a spiral. Turns of 2.4 radians are close to the golden angle, and
        // the square root keeps the density even, so the flowers spread without visible rows. The
        // last one is about 97 from the center sideways but 79 at most up or down, which flattens
        // the cluster.
        const [fx, fy] = [
          1290 + Math.cos(i * 2.4) * 27 * Math.sqrt(i + 1),
          790 + Math.sin(i * 2.4) * 22 * Math.sqrt(i + 1),
        ];
        // The six petals share one call, so they are shaded as a single shape. The yellow center
        // follows and covers their inner ends.
        return (
          lit(
            { soft: 3, height: 4, cast: 3 },
            ...range(6).map((p) => at([fx, fy], { turn: p * 60 }, oval(0, -11, 7, 10, '#fffaf0'))),
          ) + oval(fx, fy, 6, 6, '#f2c230')
        );
      }),
      bag([690, 1040], {
        width: 250,
        height: 310,
        inside:
          baguette([-34, 60], 190, -12) +
          baguette([14, 60], 210, 4) +
          foliage([62, -14], 44, 40, 28, 3, ['#4c7a3a', '#6ea34c', '#97c56a']),
      }),
      bottle([586, 1052], 190, ['#ffb53d', '#ee8512']),
      paperCup([900, 1054], 190),
      paperCup([990, 1066], 190, '#fbf6ec', '#c98f4f'),
      bag([800, 1092], { width: 190, height: 220 }),
      sunlight(
        width,
        height,
        { at: [-60, 1290], pane: [700, 640], lean: -0.4, columns: 2, rows: 2, shade: 0.3 },
        twig([300, 260], 30, 2.6),
        twig([900, 60], 70, 2.6),
        twig([1020, 720], 24, 2.2),
      ),
    ],
  };
}
