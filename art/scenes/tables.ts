// Tables with food, seen from a guest's seat.
import { blurred, lit } from '../pictures/kit/light.ts';
import { at, line, oval, path, type Point } from '../pictures/kit/svg.ts';
import { dish } from './dish.ts';
import {
  boards,
  limed,
  linen,
  sheet,
  sunlight,
  sunOnLargeTable,
  twig,
  type Scene,
} from './morning.ts';

/** An autumn leaf on the table. */
const fallen = (place: Point, turn: number, scale: number, color: string): string =>
  at(
    place,
    { turn, scale },
    lit(
      { soft: 2.5, height: 4, grain: 0.1, cast: 4 },
      path(
        'M0 40C-16 30 -30 14 -26 -8C-20 -30 -8 -40 0 -52C8 -40 20 -30 26 -8C30 14 16 30 0 40Z',
        color,
      ),
    ),
    line(
      'M0 58Q2 0 0 -44M0 22L-16 4M0 22L16 4M0 4L-16 -14M0 4L16 -14M0 -14L-10 -28M0 -14L10 -28',
      '#5b2a0b',
      1.8,
      'opacity=".5"',
    ),
  );

const pumpkin = (place: Point, r: number): string =>
  at(
    place,
    { scale: r / 100 },
    blurred(10, oval(14, 62, 104, 34, '#35160a', 'opacity=".5"')),
    ...[-64, 64, -38, 38, 0].map((x, i) =>
      lit(
        { soft: 10, height: 12, shine: 0.3, cast: 2 },
        oval(x, 0, 44, 72 - Math.abs(x) * 0.14, i < 2 ? '#d86f1c' : i < 4 ? '#e9822a' : '#f39439'),
      ),
    ),
    lit(
      { soft: 3, height: 5, cast: 4 },
      path('M-12 -58C-8 -84 -22 -98 -30 -102L-12 -112C2 -98 12 -78 14 -56Z', '#7f8a45'),
    ),
  );

/** Knife, fork and spoon next to a plate, with their tips up. */
const cutlery = (place: Point, turn: number, scale = 1): string => {
  const steel = { soft: 1.6, height: 4, shine: 0.9, cast: 4 };
  const fork =
    'M-4 120Q-6 30 -3 0Q-15 -12 -14 -40V-84H-10V-44H-6V-84H-2V-44H2V-84H6V-44H10V-84H14V-40Q15 -12 3 0Q6 30 4 120Q0 126 -4 120Z';
  const knife = 'M-5 120V10Q-9 -50 -4 -92Q9 -70 8 10L5 10V120Q0 126 -5 120Z';
  return at(
    place,
    { turn, scale },
    lit(steel, path(fork, '#c9cdd0')),
    at([40, 0], {}, lit(steel, path(knife, '#c9cdd0'))),
  );
};

/** The left half is empty, because the menu shows its card there. */
export function seasonalWide(): Scene {
  const [width, height] = [1920, 600];
  return {
    width,
    height,
    parts: [
      boards(width, height, 118),
      linen([1330, 300], 560, 210, -4),
      fallen([96, 110], -40, 1, '#d8862c'),
      fallen([210, 60], 70, 0.8, '#b9492a'),
      fallen([70, 520], 110, 0.9, '#c96a24'),
      pumpkin([812, 96], 92),
      pumpkin([900, 170], 62),
      dish(2003, [1060, 150], 0.8),
      dish(2002, [1640, 210], 1),
      dish(2001, [1270, 340], 1.22),
      cutlery([930, 420], -8, 1.1),
      fallen([1540, 500], 30, 0.9, '#b9492a'),
      fallen([1610, 530], -60, 0.8, '#e0a03a'),
      sunlight(
        width,
        height,
        { at: [160, 680], pane: [420, 330] },
        twig([700, 300], 30, 2),
        twig([1200, 100], 60, 2),
      ),
    ],
  };
}

export function seasonalNarrow(): Scene {
  const [width, height] = [800, 800];
  return {
    width,
    height,
    parts: [
      boards(width, height, 118),
      linen([420, 470], 350, 300, -8),
      pumpkin([96, 150], 84),
      fallen([214, 96], 30, 0.8, '#b9492a'),
      dish(2003, [640, 190], 0.85),
      dish(2001, [370, 460], 1.35),
      fallen([690, 640], -40, 1, '#d8862c'),
      fallen([80, 700], 60, 0.9, '#c96a24'),
      fallen([612, 724], 80, 0.8, '#b9492a'),
      sunlight(
        width,
        height,
        { at: [-60, 860], pane: [380, 400] },
        twig([160, 260], 30, 1.8),
        twig([500, 60], 60, 1.8),
      ),
    ],
  };
}

/** A table with dishes from the whole menu. */
export function brunchWide(): Scene {
  const [width, height] = [1920, 600];
  return {
    width,
    height,
    parts: [
      boards(width, height, 118, limed),
      linen([960, 310], 1000, 190, -1, '#8fa9b8', '#fffaf0'),
      dish(1811, [120, 130], 0.85),
      dish(1403, [330, 400], 1),
      dish(1105, [600, 170], 0.95),
      dish(1301, [830, 430], 1.1),
      dish(1822, [1010, 140], 0.72),
      dish(1101, [1270, 350], 1.25),
      dish(1504, [1560, 130], 0.86),
      dish(1702, [1700, 440], 0.96),
      dish(1813, [1850, 130], 0.8),
      sunlight(
        width,
        height,
        { at: [200, 680], pane: [420, 330] },
        twig([500, 260], 30, 2),
        twig([1200, 60], 60, 2),
      ),
    ],
  };
}

/** On a plain cloth, because a PNG without texture is small. */
export function brunchTall(): Scene {
  const [width, height] = [800, 1000];
  const cloth = '#9db6c4';
  return {
    width,
    height,
    parts: [
      path(sheet(width, height), cloth),
      path(
        `M40 -40V${height + 40}h8V-40ZM56 -40V${height + 40}h3V-40ZM752 -40V${height + 40}h8V-40ZM741 -40V${height + 40}h3V-40Z`,
        '#fffaf0',
      ),
      dish(1811, [130, 150], 0.95),
      dish(1105, [570, 190], 1.1),
      dish(1101, [330, 500], 1.35),
      dish(1822, [690, 500], 0.8),
      dish(1301, [560, 810], 1.15),
      dish(1702, [150, 850], 0.8),
    ],
  };
}

/** Food around an empty middle, where pages show a form. */
export function breakfast(): Scene {
  const [width, height] = [1920, 1200];
  return {
    width,
    height,
    parts: [
      boards(width, height, 142),
      linen([960, 620], 620, 420, -3),
      dish(1811, [250, 200], 1.3),
      dish(1204, [690, 230], 1.25),
      dish(1822, [1200, 190], 1),
      dish(1105, [1620, 250], 1.4),
      dish(1101, [320, 720], 1.6),
      dish(1301, [1610, 760], 1.5),
      dish(1403, [820, 1020], 1.3),
      dish(1702, [1230, 1030], 1.1),
      cutlery([960, 620], -20, 1.6),
      dish(1704, [130, 1130], 1),
      sunOnLargeTable(),
    ],
  };
}

export function fullTable(): Scene {
  const [width, height] = [1200, 630];
  return {
    width,
    height,
    parts: [
      boards(width, height, 122),
      linen([600, 330], 500, 230, -3),
      dish(1811, [130, 170], 0.9),
      dish(1105, [380, 160], 0.9),
      dish(1822, [690, 130], 0.72),
      dish(1702, [1010, 170], 0.95),
      dish(1403, [220, 490], 1),
      dish(1101, [600, 420], 1.3),
      dish(1301, [980, 480], 1.06),
      sunlight(
        width,
        height,
        { at: [-60, 700], pane: [420, 330] },
        twig([300, 300], 30, 2),
        twig([800, 60], 60, 2),
      ),
    ],
  };
}
