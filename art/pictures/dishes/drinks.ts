import { blueberry, citrus, ice, leaves, orangeColours, raspberry } from '../food/garden.ts';
import { blurred, lit, mottled } from '../kit/light.ts';
import { at, blob, line, oval, path, strewn } from '../kit/svg.ts';
import { bowl, butter, cream, cup, glass, rose, slate, steam, table } from '../kit/tableware.ts';

const cubes = ice(-20, 4, 17, 14) + ice(18, 0, 16, -18) + ice(0, 12, 15, 40);
const straw = (colour: string) =>
  line('M258 150L286 26', colour, 8) + line('M256 150L284 26', '#fff', 1.6, 'opacity=".6"');
const bubbles = (seed: number, count = 60) =>
  strewn(count, 44, 76, seed)
    .map(([x, y], i) =>
      oval(240 + x, 210 + y, 1 + (i % 3) * 0.7, 1 + (i % 3) * 0.7, '#fff', 'opacity=".8"'),
    )
    .join('');

export const drinks: Record<number, () => string[]> = {
  1811: () => [
    table(),
    citrus(352, 270, 44, orangeColours),
    citrus(116, 282, 38, orangeColours),
    glass(240, 92, {
      liquid: '#fb9a14',
      top: '#ffb638',
      width: 64,
      height: 196,
      garnish: at([296, 84], { turn: 12 }, citrus(0, 0, 30, orangeColours, false)),
    }),
  ],
  1812: () => [
    table(),
    glass(240, 88, {
      liquid: '#3d1a0a',
      top: '#5b2a12',
      width: 64,
      height: 200,
      inside: cubes,
      garnish: straw('#d9c3a5'),
    }),
  ],
  1813: () => [
    table(),
    raspberry(352, 280, 15),
    blueberry(380, 292, 13),
    blueberry(330, 298, 13),
    glass(240, 88, {
      liquid: '#e5486f',
      top: '#f57f98',
      width: 64,
      height: 200,
      inside: cubes + raspberry(-6, 0, 13) + blueberry(24, 6, 11),
      garnish: straw('#fff6e6') + at([184, 84], {}, citrus(0, 0, 27, undefined, false)),
    }),
  ],
  1814: () => [
    table(),
    glass(240, 88, {
      liquid: '#cfe6ea',
      top: '#e6f3f4',
      width: 62,
      height: 200,
      inside: cubes,
      garnish: bubbles(4) + at([292, 84], {}, citrus(0, 0, 27, undefined, false)),
    }),
  ],
  2003: () => [
    table(),
    glass(240, 88, {
      liquid: '#e9b64a',
      top: '#f5d383',
      width: 72,
      height: 180,
      inside: cubes,
      garnish:
        leaves(214, 96, 12, 4, 4, 'herb', 3, 1.5) +
        at(
          [262, 92],
          { turn: 20 },
          lit(
            { soft: 3, height: 5, cast: 3 },
            path(
              'M0 -40C12 -38 12 -20 20 -6C30 14 16 28 0 28S-30 14 -20 -6C-12 -20 -12 -38 0 -40Z',
              '#b7bd4a',
            ),
            path(
              'M0 -34C8 -32 9 -17 16 -5C24 12 13 23 0 23S-24 12 -16 -5C-9 -17 -8 -32 0 -34Z',
              '#fff3cf',
            ),
          ),
          oval(0, 6, 3, 5, '#6a3a18'),
        ),
    }),
    line('M120 300L190 276', '#8a4a1c', 11),
    line('M124 296L188 274', '#c07a3c', 3),
  ],
  1821: () => [
    table(),
    cup(
      232,
      150,
      96,
      '#3a1a0b',
      blurred(3, oval(-20, -18, 44, 12, '#9a5a2c', 'opacity=".7"')),
      slate,
    ),
    steam(232, 122),
  ],
  1822: () => [
    table(),
    cup(
      232,
      150,
      100,
      '#b9783e',
      [
        'M0 44C-60 20 -56 -30 0 -34C56 -30 60 20 0 44Z',
        'M0 34C-40 16 -38 -16 0 -20C38 -16 40 16 0 34Z',
        'M0 22C-22 12 -20 -4 0 -8C20 -4 22 12 0 22Z',
      ]
        .map((d, i) => path(d, i === 1 ? '#b9783e' : '#fff3df'))
        .join('') + line('M0 -36V46', '#b9783e', 3),
      cream,
    ),
  ],
  1823: () => [
    table(),
    cup(
      232,
      150,
      98,
      '#5a2a12',
      strewn(9, 52, 28, 3)
        .map(([x, y], i) =>
          at(
            [x, y],
            { turn: i * 37 },
            lit(
              { soft: 4, height: 6, cast: 3 },
              path('M-14 -10Q0 -14 14 -10V10Q0 14 -14 10Z', i % 2 ? '#fff8f0' : '#fbe3e0'),
            ),
          ),
        )
        .join('') +
        mottled('#4a1f0c', { fine: 0.3, amount: 0.22, edge: 9 }, oval(0, 0, 64, 36, '#000')),
      rose,
    ),
  ],
  2101: () => [
    table(),
    at(
      [240, 184],
      { turn: -8 },
      lit(
        { soft: 2, height: 3, cast: 9 },
        path('M-98 -122H98Q106 -122 106 -114V132Q106 140 98 140H-98Z', '#2c4b5f'),
      ),
      path('M-92 126H100V134H-92Z', '#f7efe0'),
      lit(
        { soft: 2, height: 3, grain: 0.15, fine: 0.5, cast: 0 },
        path('M-98 -122H98Q104 -122 104 -116V118Q104 124 98 124H-98Z', '#3f5e71'),
      ),
      path('M-98 -122H-78V124H-98Z', '#2c4b5f'),
      lit(
        { soft: 5, height: 6, cast: 3 },
        path(blob(58, 46, 4, 0.12, 9), '#fffaf0', 'transform="translate(12 0)"'),
      ),
      lit({ soft: 7, height: 8, shine: 0.6, cast: 2 }, oval(14, -2, 23, 22, '#fbb01f')),
    ),
  ],
  2301: () => [
    table(),
    bowl(
      240,
      186,
      150,
      66,
      lit({ soft: 5, height: 4, shine: 0.6, cast: 0 }, oval(240, 188, 140, 90, '#e79a2e')) +
        at(
          [240, 182],
          { flat: true },
          lit(
            { soft: 4, height: 5, cast: 0 },
            path(
              'M0 58C-70 18 -62 -44 -26 -44C-10 -44 0 -30 0 -22C0 -30 10 -44 26 -44C62 -44 70 18 0 58Z',
              '#fff6e2',
            ),
          ),
        ),
      butter,
    ),
    steam(240, 150),
  ],
  2401: () => [
    table(),
    at(
      [240, 180],
      { turn: -10 },
      lit({ soft: 2, height: 3, cast: 7 }, path('M-96 -118H56V122H-96Z', '#bacdb6')),
      line('M-84 -106H44V110H-84Z', '#8fa88a', 1.5),
      lit(
        { soft: 2.5, height: 4, grain: 0.15, cast: 5 },
        path(
          'M-60 -100Q-60 -112 -56 -112V-70H-50V-112H-44V-70H-38V-112Q-32 -112 -32 -100V-62Q-32 -44 -41 -38L-38 108Q-46 116 -54 108L-51 -38Q-60 -44 -60 -62Z',
          '#d9a760',
        ),
      ),
      lit(
        { soft: 2.5, height: 4, grain: 0.15, cast: 5 },
        path('M-8 108L-4 -10V-112C18 -100 20 -40 16 -8L10 -6V108Q1 116 -8 108Z', '#d9a760'),
      ),
      lit(
        { soft: 2.5, height: 5, grain: 0.15, cast: 5 },
        path(
          'M84 -112C108 -112 112 -50 90 -36L94 108Q86 116 78 108L80 -36C58 -50 62 -112 84 -112Z',
          '#d9a760',
        ),
      ),
    ),
  ],
};
