import { benedict, friedEgg, omelet, scrambled } from '../food/eggs.ts';
import * as garden from '../food/garden.ts';
import {
  avocado,
  chives,
  chunks,
  citrus,
  leaves,
  mushroom,
  strip,
  tomato,
} from '../food/garden.ts';
import * as bake from '../food/griddle.ts';
import { folds, steak } from '../food/meat.ts';
import { lit } from '../kit/light.ts';
import { at, blob, oval, path, strewn } from '../kit/svg.ts';
import {
  board,
  bowl,
  butter,
  cream,
  plate,
  rose,
  sage,
  skillet,
  slate,
  table,
} from '../kit/tableware.ts';

const ham = folds(0, 20, 62, ['#ee9d92', '#e58a80', '#f2aba0']);
const trout = folds(0, 20, 64, ['#f0895c', '#e67548', '#f59c70']);

export const eggs: Record<number, () => string[]> = {
  1201: () => [
    table(),
    plate(240, 206, 196, slate),
    bake.slice(350, 166, 28, 0.95),
    chunks(330, 246, 62, 34, 13, 17, 3),
    friedEgg(164, 172, 74, 4),
    friedEgg(198, 244, 72, 8),
    chives(180, 210, 80, 54, 14),
  ],
  1202: () => [
    table(),
    plate(240, 206, 196, cream),
    omelet(
      236,
      192,
      146,
      -4,
      [
        strip(-96, -6, '#d5342a', 20),
        mushroom(-66, 2, 1.1, -20),
        strip(-36, 8, '#e9a41d', -10),
        mushroom(-6, 10, 1.1, 10),
        strip(26, 8, '#d5342a', 30),
        mushroom(56, 4, 1, -30),
        strip(86, -4, '#a04a86', 10),
      ].join(''),
    ),
    chives(236, 176, 90, 30, 16),
    leaves(352, 268, 26, 14, 7, 'arugula', 4),
  ],
  1203: () => [
    table(),
    skillet(222, 196, 166, scrambled(222, 200, 128, 76, 34, 3) + ''),
    ...strewn(9, 108, 62, 6).map(([x, y], i) =>
      i % 3 === 0
        ? tomato(222 + x, 196 + y, 13, i * 40)
        : i % 3 === 1
          ? at(
              [222 + x, 196 + y],
              { turn: i * 33 },
              lit({ soft: 2, height: 4, cast: 3 }, path('M-11 -9H11V9H-11Z', '#e8857b')),
            )
          : garden.leaf([222 + x, 206 + y], 'spinach', i * 50, 0.8),
    ),
    chives(222, 190, 110, 60, 18),
  ],
  1204: () => [
    table(),
    plate(240, 206, 196, sage),
    at(
      [200, 190],
      {},
      lit(
        { soft: 8, height: 9, grain: 0.15, fine: 0.03, cast: 7 },
        path(blob(118, 78, 5, 0.02, 14), '#fdf3d8'),
      ),
    ),
    ...strewn(7, 84, 50, 4).map(([x, y], i) => tomato(200 + x, 188 + y, 14, i * 50)),
    leaves(200, 196, 84, 50, 12, 'herb', 3, 1),
    leaves(352, 222, 34, 40, 15, 'arugula', 5, 0.95),
  ],
  1205: () => [
    table(),
    plate(240, 206, 196, rose),
    omelet(238, 184, 144, 3, leaves(0, 0, 104, 8, 16, 'spinach', 3, 0.8)),
    leaves(234, 176, 60, 22, 13, 'arugula', 9, 0.9),
  ],
  1206: () => [
    table(),
    board(240, 200, 206, 128, -2),
    steak(156, 206, -62),
    friedEgg(300, 148, 72, 3),
    friedEgg(318, 236, 74, 9),
    leaves(226, 292, 30, 8, 6, 'herb', 4, 1.4),
  ],
  1301: () => [
    table(),
    plate(240, 210, 196, cream),
    benedict(160, 166, 78, 3, ham),
    benedict(312, 186, 80, 7, ham),
    chives(160, 136, 40, 18, 10),
    chives(312, 156, 40, 18, 10),
    chunks(214, 284, 50, 14, 7, 14, 5),
  ],
  1302: () => [
    table(),
    plate(240, 210, 196, slate),
    benedict(164, 176, 78, 4, trout, '#f7e08a'),
    benedict(316, 176, 80, 9, trout, '#f7e08a'),
    leaves(164, 152, 34, 12, 6, 'herb', 3, 0.9),
    leaves(316, 152, 34, 12, 6, 'herb', 6, 0.9),
    citrus(240, 272, 28),
  ],
  1303: () => [
    table(),
    plate(240, 210, 196, butter),
    benedict(
      164,
      176,
      78,
      5,
      leaves(0, 34, 60, 10, 9, 'spinach', 3, 0.8) + oval(0, 26, 58, 26, '#d93a22'),
    ),
    benedict(
      316,
      176,
      80,
      8,
      leaves(0, 34, 60, 10, 9, 'spinach', 4, 0.8) + oval(0, 26, 58, 26, '#d93a22'),
    ),
    tomato(226, 276, 18),
    tomato(262, 282, 18, 50),
  ],
  1304: () => [
    table(),
    plate(240, 206, 198, cream),
    omelet(152, 198, 88, -14, leaves(0, 0, 58, 6, 9, 'spinach', 3, 0.6)),
    bake.stack(322, 168, 78, 2, 26, 4),
    bake.syrup(322, 168, 78, 34, 4),
    bake.butterPat(320, 160, 0.8),
  ],
  2002: () => [
    table(),
    skillet(
      222,
      196,
      168,
      chunks(222, 200, 132, 80, 24, 18, 3, garden.squash) +
        chunks(222, 196, 110, 64, 9, 16, 7, garden.potato) +
        leaves(222, 200, 120, 70, 9, 'kale', 4, 0.8),
    ),
    friedEgg(176, 176, 56, 4),
    friedEgg(268, 206, 58, 9),
  ],
  1704: () => [
    table(),
    bowl(
      240,
      176,
      158,
      60,
      chunks(240, 172, 124, 70, 26, 20, 5) +
        at(
          [240, 160],
          {},
          lit(
            { soft: 4, height: 7, shine: 0.6, cast: 2 },
            path(blob(92, 48, 6, 0.25, 12), '#f9a81c'),
          ),
        ) +
        chunks(240, 156, 60, 26, 5, 17, 9),
      slate,
    ),
    chives(240, 158, 90, 48, 26),
  ],
  1402: () => [
    table(),
    board(240, 200, 206, 120, 2),
    ...[
      [150, 200, -8],
      [326, 204, 6],
    ].map(
      ([x = 0, y = 0, turn = 0]) =>
        bake.slice(x, y, turn, 1.62, bake.multigrain, 12) +
        at(
          [x, y - 4],
          {},
          lit(
            { soft: 4, height: 7, grain: 0.4, fine: 0.06, shine: 0.2, cast: 3 },
            path(blob(64, 42, x, 0.08, 12), '#a9c14c'),
          ),
        ),
    ),
    ...[
      [126, 186],
      [160, 200],
      [140, 220],
      [306, 190],
      [340, 186],
      [326, 214],
    ].map(([x = 0, y = 0]) =>
      lit(
        { soft: 1.5, height: 2, cast: 2 },
        oval(x, y, 17, 11, '#d32f5a'),
        oval(x, y, 14.5, 9, '#fff6f2'),
      ),
    ),
    garden.seeds(150, 200, 50, 32, 24, ['#fff3d6', '#3b2a1a']),
    garden.seeds(326, 204, 50, 32, 24, ['#fff3d6', '#3b2a1a']),
    avocado(240, 280, 0.95, 80),
  ],
  1401: () => [
    table(),
    plate(240, 210, 176, sage),
    bake.slice(188, 190, -16, 1.5),
    bake.slice(286, 210, 14, 1.56),
    bake.butterPat(280, 196, 0.85),
  ],
};
