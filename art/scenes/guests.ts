// Friends around a table by the window.
import { blurred, lit } from '../pictures/kit/light.ts';
import {
  at,
  clipped,
  line,
  linear,
  oval,
  path,
  radial,
  range,
  type Point,
} from '../pictures/kit/svg.ts';
import { dish } from './dish.ts';
import { foliage, glow, paperCup, pot } from './goods.ts';
import { boards, oak, sheet, sunlight, twig, type Scene } from './morning.ts';

/**
 * The edge is the y of the table's far side. Tabletop, sleeves, hands and cups are all placed from
 * it, but the guests' own height is set separately.
 */
const [width, height, edge] = [1920, 1080, 690];

/**
 * Hair in back and front is ready-made SVG, drawn around the center of the head at 0, 0.
 */
interface Guest {
  skin: string;
  hair: string;
  shirt: string;
  /** Drawn behind the head, and in front of it. */
  back?: string;
  front: string;
  /** Tilt of the head and direction of the eyes. */
  lean?: number;
  /**
   * Moves eyes, brows, cheeks and mouth sideways, to the left when negative. The nose moves 1.5
   * times as far, which makes the head seem to turn.
   */
  look?: number;
  /**
   * Takes its color from hair, as the brows do.
   */
  beard?: boolean;
  glasses?: boolean;
}

const soft = { soft: 5, height: 4, cast: 5 };

function face({ skin, hair, look = 0, beard, glasses }: Guest): string {
  // The side is -1 or 1 and mirrors the eye around the center. With look 8, the right eye runs
  // from 22 to 48.
  const eye = (side: number) =>
    path(
      `M${side * 27 - 13 + look} -6Q${side * 27 + look} -21 ${side * 27 + 13 + look} -6`,
      'none',
      'stroke="#3b2318" stroke-width="5" stroke-linecap="round"',
    );
  const brow = (side: number) =>
    line(
      `M${side * 27 - 14 + look} -29Q${side * 27 + look} -38 ${side * 27 + 14 + look} -30`,
      hair,
      5.5,
    );
  // Kept as a path of its own because it also clips the beard, whose shape reaches beyond the chin
  // and cheeks.
  const head =
    'M0 -78C42 -78 62 -48 60 -8C58 36 34 68 0 70C-34 68 -58 36 -60 -8C-62 -48 -42 -78 0 -78Z';
  // The ears come first so that the head covers their inner halves, and the mouth comes after the
  // beard so that it stays visible.
  return (
    lit(soft, oval(-60, 0, 12, 17, skin), oval(60, 0, 12, 17, skin)) +
    lit(soft, path(head, skin)) +
    oval(-34 + look, 20, 15, 11, '#e2604a', 'opacity=".24"') +
    oval(34 + look, 20, 15, 11, '#e2604a', 'opacity=".24"') +
    (beard ? clipped(head, path('M-64 4Q-50 26 -30 24Q0 14 30 24Q50 26 64 4V90H-64Z', hair)) : '') +
    eye(-1) +
    eye(1) +
    brow(-1) +
    brow(1) +
    line(
      `M${look * 1.5 - 1} 0Q${look * 1.5 + 9} 14 ${look * 1.5 - 2} 17`,
      '#8a4a30',
      4,
      'opacity=".55"',
    ) +
    path(
      `M${look - 23} 32Q${look} 39 ${look + 23} 32Q${look + 16} 55 ${look} 55T${look - 23} 32Z`,
      '#a83a35',
    ) +
    path(
      `M${look - 19} 33.500Q${look} 39 ${look + 19} 33.500L${look + 16} 40Q${look} 45 ${look - 16} 40Z`,
      '#fff',
    ) +
    (glasses
      ? line(
          `M${look - 46} -8a19 17 0 1 0 38 0a19 17 0 1 0 -38 0M${look + 8} -8a19 17 0 1 0 38 0a19 17 0 1 0 -38 0M${look - 8} -10Q${look} -15 ${look + 8} -10`,
          '#3b3633',
          4.5,
        )
      : '')
  );
}

/** A person behind the table. The spot is between the shoulders. */
function guest(place: Point, scale: number, who: Guest): string {
  const { skin, shirt, back = '', front, lean = 0 } = who;
  // Reaches far below the table's edge: at y 470 and scale 1.16 it ends near 853, while the table
  // starts at 690 and hides the rest.
  const torso =
    'M-44 -10C-96 2 -122 26 -128 90L-138 330H138L128 90C122 26 96 2 44 -10Q0 24 -44 -10Z';
  // Back hair, body, neck and head are stacked from far to near. The back hair and the face need
  // the same offset and tilt, or the hair would slip off the head. The dark oval is the chin's
  // shadow on the neck, so it must come before the face.
  return at(
    place,
    { scale },
    at([0, -92], { turn: lean }, back),
    lit({ soft: 10, height: 8, cast: 10 }, path(torso, shirt)),
    line('M-90 130Q-82 200 -92 300M90 130Q82 200 92 300', '#2c1408', 4, 'opacity=".2"'),
    lit(soft, path('M-26 -50H26V-4Q0 22 -26 -4Z', skin)),
    oval(0, -30, 30, 14, '#6b2f16', 'opacity=".28"'),
    at([0, -92], { turn: lean }, face(who), front),
  );
}

const short = (hair: string): string =>
  lit(
    { soft: 4, height: 5, cast: 4 },
    path(
      'M-64 -8C-76 -74 -40 -104 8 -100C56 -98 76 -62 64 -8C60 -30 54 -42 44 -50C10 -40 -24 -44 -42 -54C-54 -42 -60 -28 -64 -8Z',
      hair,
    ),
  );
/**
 * A closed shape that would cover the whole face, so it belongs in back, with another piece such
 * as parting in front.
 */
const long = (hair: string): string =>
  lit(
    { soft: 5, height: 5, cast: 4 },
    path(
      'M0 -104C62 -104 84 -58 80 0C78 56 90 92 76 124Q0 150 -76 124C-90 92 -78 56 -80 0C-84 -58 -62 -104 0 -104Z',
      hair,
    ),
  );
const parting = (hair: string): string =>
  lit(
    { soft: 4, height: 5, cast: 4 },
    path(
      'M-66 8C-80 -60 -50 -102 0 -102S80 -60 66 8C62 -26 44 -52 8 -70C-20 -50 -58 -36 -66 8Z',
      hair,
    ),
  );
/**
 * Sets circles along an arc around the upper head. Angles are in degrees and run clockwise from
 * the right, so 130 to 410 goes from the lower left over the top to the lower right.
 */
const curls = (hair: string, count: number, from: number, to: number, r: number): string =>
  lit(
    { soft: 7, height: 7, cast: 4 },
    ...range(count).map((i) => {
      // Dividing by count - 1 puts the last curl exactly on the end angle: 15 curls from 130 to
      // 410 are 20 degrees apart. A count of 1 would divide by zero.
      const a = ((from + ((to - from) * i) / (count - 1)) * Math.PI) / 180;
      return oval(Math.cos(a) * 62, -22 + Math.sin(a) * 62, r, r, hair);
    }),
  );

/** A large window with a garden behind it. */
function window(): string {
  // The top lies above the picture and its margin, so the upper end of the window never shows.
  const [left, top, w, h] = [230, -40, 1460, 640];
  const view = `M${left} ${top}h${w}v${h}h${-w}Z`;
  // The garden is clipped after the blur, which keeps the window's outline sharp, and the frame
  // then runs along that outline.
  return (
    path(sheet(width, height), '#ecdcc2') +
    path(view, linear('#fdf6da 0, #fdeab8 .55, #e9e2a8 1')) +
    clipped(
      view,
      glow(560, 120, 420, 1),
      blurred(
        7,
        foliage([330, 470], 240, 200, 70, 3, ['#a8bd84', '#bccd96', '#d5dfae']),
        foliage([1560, 440], 270, 240, 70, 5, ['#a8bd84', '#bccd96', '#d5dfae']),
        foliage([960, 560], 420, 110, 70, 7, ['#b5c68e', '#c7d5a0', '#dfe6b8']),
      ),
    ) +
    lit(
      { soft: 4, height: 5, cast: 8 },
      line(
        `M${left} ${top}V${top + h}M${left + w} ${top}V${top + h}M${left + w / 3} ${top}V${top + h}M${left + (2 * w) / 3} ${top}V${top + h}M${left} 150H${left + w}`,
        '#fffaf0',
        22,
      ),
      path(`M${left - 40} ${top + h - 10}h${w + 80}v40h${-w - 80}Z`, '#fffaf0'),
    )
  );
}

/**
 * Only x varies. The cord starts above the picture's margin, so it seems to hang from a ceiling
 * out of view.
 */
const lampshade = (x: number): string =>
  glow(x, 190, 210, 0.6) +
  line(`M${x} -40V96`, '#6b4a2a', 5) +
  lit(
    { soft: 5, height: 7, shine: 0.4, cast: 6 },
    path(`M${x - 86} 178Q${x - 74} 92 ${x} 92T${x + 86} 178Q${x} 196 ${x - 86} 178Z`, '#3f5e71'),
  ) +
  oval(x, 181, 66, 9, '#fff3c4');

/** The tabletop in the foreground. */
function tabletop(): string {
  // Widens from 1700 at the far side to 2200 below the picture, which gives the table its depth.
  const top = `M110 ${edge}H1810L2060 ${height + 40}H-140Z`;
  // The boards are drawn flat from the table's edge downward, and only the clip gives them the
  // slanted sides.
  return (
    blurred(16, path(`M110 ${edge - 8}H1810v30H110Z`, '#2c1408', 'opacity=".5"')) +
    clipped(top, at([0, edge], {}, boards(width, height - edge, 92, oak))) +
    path(top, linear('#fff 0 .35, #fff .1 0')) +
    path(`M110 ${edge}H1810v5H110Z`, '#fff3da', 'opacity=".8"')
  );
}

export function friends(): Scene {
  /** Forearms on the table, with both hands around a cup. */
  const arms = (x: number, skin: string, shirt: string) => {
    // Mirrored by side, like the eyes. It bows outward from the upper arm and ends in a cuff 50
    // units from the center, where the hand begins.
    const sleeve = (side: number) =>
      path(
        `M${x + side * 128} ${edge - 200}Q${x + side * 168} ${edge - 130} ${x + side * 168} ${edge}Q${x + side * 168} ${edge + 44} ${x + side * 124} ${edge + 42}L${x + side * 50} ${edge + 34}V${edge - 4}Q${x + side * 96} ${edge - 8} ${x + side * 110} ${edge - 50}Q${x + side * 122} ${edge - 110} ${x + side * 128} ${edge - 200}Z`,
        shirt,
      );
    const hand = (side: number) =>
      lit(
        soft,
        path(
          `M${x + side * 56} ${edge - 2}Q${x + side * 34} ${edge - 16} ${x + side * 18} ${edge - 4}Q${x + side * 10} ${edge + 22} ${x + side * 24} ${edge + 32}Q${x + side * 44} ${edge + 40} ${x + side * 58} ${edge + 32}Z`,
          skin,
        ),
      );
    // The cup goes between sleeves and hands so that the fingers lie over its sides. Its sleeve
    // has the cup's own color and so does not stand out.
    return (
      lit({ soft: 8, height: 7, cast: 8 }, sleeve(-1), sleeve(1)) +
      at([x, edge + 34], { scale: 0.5 }, paperCup([0, 0], 170, '#fffaf0', '#fffaf0')) +
      hand(-1) +
      hand(1)
    );
  };
  // Each number is the x of a guest's center. The hair color appears again in the calls for back
  // and front, so change them together or the brows and beard will no longer match.
  const people: [number, Guest][] = [
    [
      420,
      {
        skin: '#b9784e',
        hair: '#2e1d16',
        shirt: '#e7b04a',
        back: curls('#2e1d16', 15, 130, 410, 36),
        front: curls('#2e1d16', 8, 205, 335, 25),
        lean: 5,
        look: 8,
      },
    ],
    [
      790,
      {
        skin: '#f0c19c',
        hair: '#7a4424',
        shirt: '#5f8096',
        front: short('#7a4424'),
        beard: true,
        lean: -4,
        look: 6,
      },
    ],
    [
      1150,
      {
        skin: '#f3c9a8',
        hair: '#c77b35',
        shirt: '#f6ead6',
        back: long('#c77b35'),
        front: parting('#c77b35'),
        lean: 4,
        look: -7,
      },
    ],
    [
      1510,
      {
        skin: '#8f5a3a',
        hair: '#241914',
        shirt: '#a9c0a0',
        front: short('#241914'),
        glasses: true,
        lean: -6,
        look: -9,
      },
    ],
  ];
  // Later parts cover earlier ones. The guests are gone through twice because the tabletop must
  // hide their bodies but lie under their arms. The sunlight and the last warm tint go over
  // everything, dishes included.
  return {
    width,
    height,
    parts: [
      window(),
      pot([110, 760], 190, 170),
      foliage([110, 460], 170, 190, 40, 6),
      lampshade(620),
      lampshade(1320),
      ...people.map(([x, who]) => guest([x, 470], 1.16, who)),
      tabletop(),
      ...people.map(([x, who]) => arms(x, who.skin, who.shirt)),
      dish(1811, [250, 830], 0.62),
      dish(1301, [520, 900], 0.92),
      dish(1822, [800, 830], 0.6),
      dish(1101, [1010, 900], 0.98),
      dish(1702, [1300, 860], 0.62),
      dish(1105, [1570, 900], 0.84),
      sunlight(
        width,
        height,
        { at: [-40, 1200], pane: [760, 620], columns: 2, shade: 0.2 },
        twig([500, 500], 30, 3),
        twig([1200, 100], 60, 3),
      ),
      path(sheet(width, height), radial('#fff1c0 0 .22, #fff1c0 1 0', [0.3, 0.05], 0.5)),
    ],
  };
}
