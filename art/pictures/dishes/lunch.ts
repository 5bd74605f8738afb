import * as garden from '../food/garden.ts';
import {
  blueberry,
  chives,
  chunks,
  leaves,
  raspberry,
  seeds,
  strawberry,
  tomato,
} from '../food/garden.ts';
import * as bake from '../food/griddle.ts';
import { bacon, sausage } from '../food/meat.ts';
import { friedEgg, scrambled } from '../food/eggs.ts';
import { lit, mottled } from '../kit/light.ts';
import { at, blob, line, linear, oval, path, strewn } from '../kit/svg.ts';
import {
  board,
  bowl,
  butter,
  cream,
  cup,
  glass,
  plate,
  rose,
  sage,
  slate,
  table,
} from '../kit/tableware.ts';

/** A sandwich cut in triangles, seen at its cut side. */
function club(x: number, y: number, s: number): string {
  const layer = (dy: number, h: number, fill: string, more = 0) =>
    lit(
      { soft: 2, height: 4, grain: 0.2, cast: 2 },
      path(
        `M${-58 - more} ${dy}Q0 ${dy + 4} ${58 + more} ${dy}V${dy + h}Q0 ${dy + h + 5} ${-58 - more} ${dy + h}Z`,
        fill,
      ),
    );
  const top = 'M-58 -40L0 -76L58 -40Q0 -34 -58 -40Z';
  return at(
    [x, y],
    { scale: s },
    layer(32, 12, '#e9bd76'),
    layer(24, 8, '#7fb044', 4),
    layer(16, 9, '#d8402c', 1),
    layer(6, 10, '#f5d9bf', 2),
    layer(-6, 12, '#e9bd76'),
    layer(-14, 8, '#7fb044', 4),
    layer(-21, 7, '#9c3319', 2),
    layer(-29, 8, '#f5d9bf', 2),
    layer(-42, 13, '#e9bd76'),
    lit({ soft: 3, height: 4, grain: 0.2, cast: 0 }, path(top, '#c98338')),
    mottled('#8a4a16', { fine: 0.06, amount: 0.45, opacity: 0.6 }, path(top, '#000')),
    line('M0 -56V-112', '#d9a760', 3.5),
    lit({ soft: 3, height: 5, shine: 0.6, cast: 0 }, oval(0, -106, 10, 11, '#6c8f2f')),
  );
}

function burger(x: number, y: number): string {
  const bun = 'M-104 0C-108 -92 108 -92 104 0C104 12 -104 12 -104 0Z';
  return at(
    [x, y],
    {},
    lit({ soft: 8, height: 9, cast: 9 }, path('M-100 74C-102 108 102 108 100 74Z', '#d98d3c')),
    lit(
      { soft: 5, height: 9, grain: 0.5, fine: 0.06, shine: 0.3, cast: 3 },
      path(blob(112, 20, 4, 0.06, 16), '#5c2b14', 'transform="translate(0 64)"'),
    ),
    lit(
      { soft: 2, height: 4, shine: 0.5, cast: 3 },
      path('M-108 46L108 46L84 54L64 78L44 54L-20 54L-44 82L-66 54Z', '#fbb01f'),
    ),
    lit(
      { soft: 5, height: 9, grain: 0.5, fine: 0.06, shine: 0.3, cast: 3 },
      path(blob(110, 18, 7, 0.06, 16), '#66321a', 'transform="translate(0 34)"'),
    ),
    lit(
      { soft: 2.5, height: 6, grain: 0.2, cast: 3 },
      path(
        'M-112 14Q-96 4 -80 14T-48 14T-16 14T16 14T48 14T80 14T112 14L104 24Q88 32 72 24T40 26T8 24T-24 26T-56 24T-88 26Z',
        '#86b847',
      ),
    ),
    lit(
      { soft: 14, height: 22, shine: 0.5, cast: 4 },
      path(bun, linear('#d98836 0, #e8a24e .7, #f4cd86 1')),
    ),
    seeds(-6, -38, 66, 20, 22, ['#fff0cd', '#f8dfae']),
  );
}

const parfait = (fruit: string, layers: readonly (readonly [string, number, number])[]) =>
  glass(240, 92, {
    liquid: '#fffaf0',
    top: '#fffaf0',
    width: 76,
    height: 200,
    level: 0.06,
    garnish: at(
      [240, 92],
      {},
      ...layers.map(([colour, from, to]) =>
        lit(
          { soft: 2, height: 3, grain: 0.4, fine: 0.12, cast: 0 },
          path(
            `M${-72 + from * 0.075} ${from}Q0 ${from + 24} ${72 - from * 0.075} ${from}L${72 - to * 0.075} ${to}Q0 ${to + 24} ${-72 + to * 0.075} ${to}Z`,
            colour,
          ),
        ),
      ),
      fruit,
    ),
  });

export const lunch: Record<number, () => string[]> = {
  1403: () => [
    table(),
    bowl(
      240,
      170,
      168,
      66,
      mottled('#a8743a', { fine: 0.22, amount: 0.5, edge: 6 }, oval(240, 172, 156, 100, '#000')) +
        oval(240, 172, 156, 100, '#d9b27a', 'opacity=".5"') +
        leaves(164, 158, 50, 44, 14, 'kale', 3, 0.95) +
        chunks(296, 134, 62, 36, 13, 18, 4, garden.squash) +
        strewn(16, 44, 28, 5)
          .map(([x, y]) =>
            lit({ soft: 2.5, height: 4, cast: 2 }, oval(306 + x, 212 + y, 9, 8, '#ecc98a')),
          )
          .join('') +
        seeds(222, 214, 44, 24, 40, ['#6f8f3c', '#f0dcae', '#8a5a2a']),
      slate,
    ),
  ],
  1404: () => [
    table(),
    parfait(
      [
        strawberry(-30, -8, 1.1, -20),
        blueberry(2, -16, 13),
        blueberry(24, -2, 13),
        raspberry(-2, 10, 13),
        raspberry(42, -10, 12),
      ].join(''),
      [['#ecd9b4', 20, 190]],
    ),
  ],
  1405: () => [
    table(),
    parfait(
      [
        raspberry(-26, -6, 14),
        blueberry(4, -12, 13),
        strawberry(32, -2, 1.1, 20),
        raspberry(4, 10, 13),
      ].join(''),
      [
        ['#c98a3c', 20, 56],
        ['#fffaf0', 56, 96],
        ['#c92f52', 96, 122],
        ['#fffaf0', 122, 160],
        ['#c98a3c', 160, 190],
      ],
    ),
  ],
  1501: () => [table(), board(240, 218, 206, 112, 0), club(150, 206, 1.2), club(318, 214, 1.25)],
  1502: () => [
    table(),
    board(240, 206, 210, 126, 0),
    bake.slice(150, 210, -20, 1.5, bake.brioche, 26),
    at(
      [150, 222],
      {},
      lit(
        { soft: 3, height: 6, shine: 0.6, cast: 2 },
        path(
          'M-70 18C-40 40 40 44 66 14C70 30 50 34 44 58C40 66 34 44 20 46S-10 70 -18 50S-60 40 -70 18Z',
          '#fbb01f',
        ),
      ),
    ),
    bake.slice(154, 186, -20, 1.5, bake.brioche, 12),
    bowl(
      334,
      172,
      86,
      44,
      oval(334, 174, 80, 52, '#e2542a') +
        lit({ soft: 5, height: 4, shine: 0.8, cast: 0 }, oval(334, 174, 78, 50, '#e65c2c')) +
        leaves(334, 176, 20, 8, 3, 'herb', 3, 1.3),
      cream,
    ),
  ],
  1503: () => [table(), plate(240, 240, 178, slate), burger(240, 158)],
  1504: () => [
    table(),
    bowl(
      240,
      172,
      166,
      64,
      leaves(240, 172, 134, 80, 40, 'arugula', 3, 0.9) +
        strewn(26, 124, 72, 6)
          .map(([x, y], i) =>
            i % 4 === 0
              ? tomato(240 + x, 166 + y, 14, i * 40)
              : i % 4 === 1
                ? lit(
                    { soft: 2, height: 3, cast: 3 },
                    path(`M${230 + x} ${158 + y}h18v14h-18z`, '#fffaf2'),
                  )
                : i % 4 === 2
                  ? lit(
                      { soft: 1.5, height: 3, cast: 3 },
                      oval(240 + x, 166 + y, 17, 12, '#5f9a3c'),
                      oval(240 + x, 165 + y, 14.5, 9.5, '#dcebb0'),
                    )
                  : lit({ soft: 3, height: 5, cast: 3 }, oval(240 + x, 166 + y, 10, 9, '#e6bf7c')),
          )
          .join(''),
      cream,
    ),
  ],
  1505: () => [
    table(),
    plate(240, 220, 184, sage),
    at(
      [230, 176],
      {},
      lit(
        { soft: 4, height: 7, grain: 0.25, cast: 8 },
        path('M-130 20L96 -62Q128 -20 124 30L124 66Q112 84 96 92L-130 66Z', '#d59245'),
      ),
      path('M-128 24L98 40V86L-128 62Z', '#f7d978'),
      mottled(
        '#5f9a3c',
        { fine: 0.09, amount: 0.3, edge: 10 },
        path('M-128 26L98 42V84L-128 60Z', '#000'),
      ),
      mottled(
        '#d9634c',
        { fine: 0.08, amount: 0.22, edge: 10, seed: 5 },
        path('M-128 26L98 42V84L-128 60Z', '#000'),
      ),
      lit(
        { soft: 5, height: 6, grain: 0.2, cast: 0 },
        path('M-130 20L90 -58Q116 -18 100 40Z', '#f6c24c'),
      ),
      mottled(
        '#b8601a',
        { fine: 0.05, amount: 0.42, edge: 4, opacity: 0.7 },
        path('M-130 20L90 -58Q116 -18 100 40Z', '#000'),
      ),
      lit(
        { soft: 5, height: 9, grain: 0.2, cast: 4 },
        line('M94 -60Q132 -14 108 42', '#c9833a', 20),
      ),
    ),
    leaves(190, 290, 50, 12, 9, 'arugula', 5, 0.9),
  ],
  1701: () => [
    table(),
    plate(240, 206, 184, butter),
    bacon(112, 156, 250, -5, 1),
    bacon(108, 190, 262, 2, 3),
    bacon(112, 222, 256, -3, 5),
    bacon(126, 254, 232, 3, 8),
  ],
  1702: () => [
    table(),
    bowl(
      240,
      158,
      136,
      78,
      strewn(26, 108, 66, 6)
        .map(([x, y], i) =>
          i % 5 === 0
            ? strawberry(240 + x, 150 + y, 1.15, i * 40)
            : i % 5 === 1
              ? lit(
                  { soft: 4, height: 6, shine: 0.5, cast: 3 },
                  oval(240 + x, 150 + y, 18, 16, '#8fb63e'),
                )
              : i % 5 === 2
                ? lit(
                    { soft: 3, height: 5, shine: 0.3, cast: 3 },
                    path(
                      blob(21, 17, i, 0.1, 6),
                      '#f7a24c',
                      `transform="translate(${240 + x} ${150 + y})"`,
                    ),
                  )
                : i % 5 === 3
                  ? blueberry(240 + x, 150 + y, 13)
                  : lit(
                      { soft: 3, height: 5, shine: 0.3, cast: 3 },
                      path(
                        blob(20, 17, i, 0.1, 6),
                        '#cfe3a0',
                        `transform="translate(${240 + x} ${150 + y})"`,
                      ),
                    ),
        )
        .join(''),
      rose,
    ),
  ],
  1703: () => [
    table(),
    plate(240, 206, 180, cream),
    sausage(232, 152, 196, -10, 1),
    sausage(240, 198, 204, -6, 4),
    sausage(250, 246, 194, -9, 7),
    leaves(352, 268, 14, 6, 4, 'herb', 4, 1.5),
  ],
  2201: () => [
    table(480, 360),
    board(240, 190, 236, 170, 0),
    at(
      [116, 96],
      { scale: 0.5 },
      plate(0, 30, 170, slate),
      bake.stack(0, -30, 118, 3, 34, 2),
      bake.syrup(0, -30, 118, 60, 4),
      bake.scoop(0, -44, 24),
    ),
    at([356, 96], { scale: 0.52 }, bowl(0, 0, 160, 46, scrambled(0, 0, 122, 70, 28, 3), cream)),
    at(
      [118, 262],
      { scale: 0.52 },
      plate(0, 0, 174, butter),
      bacon(-124, -46, 244, -3, 1),
      bacon(-128, -14, 250, 2, 3),
      bacon(-124, 20, 246, -3, 5),
      bacon(-112, 52, 226, 3, 8),
    ),
    at(
      [262, 236],
      { scale: 0.46 },
      bowl(
        0,
        0,
        130,
        60,
        strewn(18, 100, 58, 6)
          .map(([x, y], i) =>
            i % 3 === 0
              ? strawberry(x, y, 1.3, i * 40)
              : i % 3 === 1
                ? blueberry(x, y, 17)
                : raspberry(x, y, 18),
          )
          .join(''),
        sage,
      ),
    ),
    at([392, 248], { scale: 0.6 }, cup(0, 0, 74, '#3b1c0d')),
    at([250, 92], { scale: 0.42 }, friedEgg(0, 0, 70, 4)),
    chives(356, 96, 50, 24, 12),
  ],
};
