// Bags on the pickup shelf.
import { blurred, lit, mottled } from '../pictures/kit/light.ts';
import { at, seededRandom, line, path, range } from '../pictures/kit/svg.ts';
import { bag, baguette, bottle, foliage, glow, paperCup, pot } from './goods.ts';
import { oak, sheet, sunlight, twig, type Scene } from './morning.ts';

const [width, height] = [1600, 1200];

/** Glazed tiles in slightly different colors. */
function tiles(): string {
  const [w, h] = [160, 80];
  const roll = seededRandom(12);
  const all = range(17).flatMap((row) =>
    range(12).map((column) => {
      const [x, y] = [column * w - (row % 2) * (w / 2) - 60, row * h - 50];
      return path(
        `M${x + 3} ${y + 3}h${w - 6}v${h - 6}h${6 - w}Z`,
        roll.pick(['#c4d3c0', '#bccdb7', '#cbd9c6', '#b8c9b4', '#c8d5c9']),
      );
    }),
  );
  return path(sheet(width, height), '#e9e4d6') + lit({ soft: 2.5, height: 1.6, cast: 0 }, ...all);
}

function shelf(y: number): string {
  const [left, right, thick] = [120, 1480, 40];
  const top = `M${left} ${y}L${left + 26} ${y - 22}H${right - 26}L${right} ${y}Z`;
  const front = `M${left} ${y}H${right}v${thick}H${left}Z`;
  const bracket = (x: number) =>
    lit(
      { soft: 2, height: 4, shine: 0.4, cast: 6 },
      line(
        `M${x} ${y + thick}V${y + 150}M${x} ${y + 140}Q${x + 66} ${y + 124} ${x + 80} ${y + thick + 4}`,
        '#d0a24a',
        11,
      ),
    );
  return (
    blurred(
      22,
      path(`M${left + 20} ${y + thick}H${right + 30}v70H${left + 50}Z`, '#2c1408', 'opacity=".42"'),
    ) +
    bracket(left + 130) +
    at([right - 210, 0], {}, bracket(0)) +
    path(top, oak.light) +
    lit({ soft: 2, height: 3, cast: 0 }, path(front, oak.base)) +
    mottled(
      oak.dark,
      { fine: '.004 .12', amount: 0.5, edge: 3, opacity: 0.55, seed: 8 },
      path(top + front, '#000'),
    )
  );
}

export function pickupShelf(): Scene {
  const white = ['#f6efe2', '#ddd0ba'] as const;
  const greens = foliage([0, -14], 50, 44, 28, 3, ['#4c7a3a', '#6ea34c', '#97c56a']);
  return {
    width,
    height,
    parts: [
      tiles(),
      glow(800, 40, 700, 0.5),
      shelf(520),
      shelf(990),
      pot([250, 512], 130, 110, '#f1e6d4'),
      foliage([250, 350], 104, 84, 26, 5),
      bag([470, 514], { width: 220, height: 280 }),
      bag([730, 514], {
        width: 240,
        height: 300,
        inside: baguette([-40, 60], 150, -10) + baguette([4, 60], 172, 3) + at([62, 0], {}, greens),
      }),
      paperCup([930, 512], 170),
      paperCup([1020, 512], 170, '#fbf6ec', '#c98f4f'),
      bag([1210, 514], { width: 230, height: 260, color: white }),
      bottle([1390, 512], 200, ['#ffb53d', '#ee8512']),
      bottle([230, 982], 200, ['#f2637e', '#c22a52']),
      bottle([310, 982], 200, ['#ffb53d', '#ee8512']),
      bag([500, 984], { width: 240, height: 250, color: white }),
      bag([790, 984], { width: 250, height: 310 }),
      bag([1060, 984], { width: 210, height: 230 }),
      paperCup([1222, 982], 170, '#fbf6ec', '#8fa98a'),
      pot([1370, 982], 130, 100),
      foliage([1370, 830], 100, 84, 26, 8, ['#4c7a3a', '#6ea34c', '#97c56a']),
      sunlight(
        width,
        height,
        { at: [-60, 1290], pane: [640, 620], lean: -0.45, columns: 2, rows: 2, shade: 0.3 },
        twig([300, 160], 30, 2.6),
        twig([900, 560], 60, 2.6),
      ),
    ],
  };
}
