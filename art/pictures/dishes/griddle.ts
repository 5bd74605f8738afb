import * as bake from '../food/griddle.ts';
import { blueberry, citrus, pecan, raspberry, strawberry } from '../food/garden.ts';
import { puddle, scoop, stack, syrup } from '../food/griddle.ts';
import { butter, cream, plate, rose, skillet, slate, table } from '../kit/tableware.ts';
import { at, line, path, range } from '../kit/svg.ts';
import { lit } from '../kit/light.ts';

const berry: [string, string] = ['#b01a4a', '#6d0a2c'];

export const griddle: Record<number, () => string[]> = {
  1101: () => [
    table(),
    plate(240, 232, 182, cream),
    puddle(318, 282, 70, 26, 3),
    stack(240, 132, 122, 3, 37, 2),
    syrup(240, 132, 122, 74, 4),
    scoop(236, 116, 27),
  ],
  1102: () => [
    table(),
    plate(240, 226, 190, slate),
    stack(160, 170, 92, 2, 30, 11),
    syrup(160, 170, 92, 40, 6, berry),
    ...[
      [130, 160],
      [156, 148],
      [186, 158],
      [150, 176],
      [178, 180],
      [122, 182],
      [205, 178],
    ].map(([x = 0, y = 0]) => blueberry(x, y, 11)),
    stack(318, 196, 94, 2, 30, 21, bake.lemon),
    syrup(318, 196, 94, 40, 9, ['#f7d04a', '#d99a16']),
    citrus(304, 184, 29),
    citrus(338, 192, 27),
  ],
  1103: () => [
    table(),
    plate(240, 222, 188, rose),
    bake.slice(166, 216, -22, 1.2, bake.brioche, 24),
    bake.slice(238, 192, 6, 1.24, bake.brioche, 24),
    bake.slice(316, 206, 24, 1.2, bake.brioche, 24),
    bake.sugar(244, 194, 130, 44),
    strawberry(196, 262, 1.25, -30),
    strawberry(238, 274, 1.3, 14),
    strawberry(278, 264, 1.2, 50),
    blueberry(216, 286, 9),
    blueberry(262, 288, 9),
  ],
  1104: () => [
    table(),
    plate(240, 216, 186, cream),
    bake.waffle(240, 186, 140),
    bake.sugar(240, 186, 132, 88, 0.36),
    bake.butterPat(226, 160, 1),
    strawberry(318, 186, 1.2, 30),
    strawberry(296, 216, 1.25, -16),
    raspberry(336, 216, 11),
  ],
  1105: () => [
    table(),
    skillet(
      222,
      190,
      172,
      [
        [222, 106],
        [138, 144],
        [306, 144],
        [222, 180],
        [142, 224],
        [302, 224],
        [222, 258],
      ]
        .map(([x = 0, y = 0], i) => bake.cinnamonRoll(x, y, 50, i))
        .join(''),
    ),
    lit(
      { soft: 3, height: 6, shine: 0.6, cast: 2 },
      ...[
        [222, 104],
        [138, 142],
        [306, 142],
        [222, 178],
        [142, 222],
        [302, 222],
        [222, 256],
      ].map(([x = 0, y = 0], i) =>
        at(
          [x, y],
          { turn: i * 50 },
          line('M-30 -6C-16 -22 16 -20 26 -6S8 14 -6 12S-20 0 -8 -4', '#fffaf0', 9),
        ),
      ),
    ),
  ],
  1106: () => [
    table(),
    plate(240, 222, 158, slate),
    stack(240, 176, 108, 2, 32, 7),
    bake.butterPat(236, 164, 1.15),
  ],
  1901: () => [
    table(),
    plate(240, 216, 186, butter),
    ...range(7)
      .map((i) => {
        const a = (i / 7) * Math.PI * 2 - 2.4;
        return { x: 240 + Math.cos(a) * 102, y: 200 + Math.sin(a) * 66, i };
      })
      .sort((a, b) => a.y - b.y)
      .map(({ x, y, i }) => bake.pancake(x, y, 46, 13, 30 + i)),
    bake.pancake(240, 192, 48, 14, 44),
    raspberry(234, 180, 12),
    raspberry(254, 190, 12, 20),
    blueberry(238, 200, 10),
  ],
  2001: () => [
    table(),
    plate(240, 230, 182, slate),
    stack(240, 142, 122, 3, 34, 52, bake.pumpkin),
    syrup(240, 142, 122, 60, 14),
    scoop(214, 126, 23, '#ffe2a6'),
    pecan(256, 128, 20, 1.3),
    pecan(284, 146, -30, 1.3),
    pecan(250, 158, 70, 1.2),
    pecan(200, 164, -10, 1.2),
    pecan(130, 288, 20, 1.2),
    pecan(352, 276, -20, 1.2),
  ],
  1602: () => [
    table(),
    plate(240, 236, 160, rose),
    ...[
      [158, 232],
      [206, 222],
      [262, 222],
      [318, 230],
      [180, 266],
      [236, 268],
      [294, 264],
      [208, 186],
      [264, 184],
      [236, 226],
      [290, 212],
      [238, 150],
    ].map(([x = 0, y = 0], i) => bake.doughnutHole(x, y, 33, i + 2)),
  ],
  2901: () => [
    table(),
    at(
      [240, 150],
      {},
      lit(
        { soft: 9, height: 12, cast: 10 },
        path('M-92 0L-74 118A74 32 0 0 0 74 118L92 0Z', '#fbf5ea'),
      ),
    ),
    at(
      [240, 150],
      {},
      path('M-92 0A92 42 0 1 0 92 0A92 42 0 1 0 -92 0Z', '#f3e9d8'),
      lit(
        { soft: 6, height: 5, shine: 1, cast: 0 },
        path('M-84 4A84 36 0 1 0 84 4A84 36 0 1 0 -84 4Z', '#8f3a08'),
      ),
    ),
  ],
};
