// From the griddle and the oven: dough, butter and syrup.
import { blurred, lit, mottled } from '../kit/light.ts';
import {
  at,
  blob,
  chance,
  clipped,
  disc,
  line,
  linear,
  oval,
  path,
  radial,
  range,
  round,
  strewn,
  through,
  tilt,
  type Point,
} from '../kit/svg.ts';

export interface Dough {
  crust: string;
  dark: string;
  crumb: string;
}
export const buttermilk: Dough = { crust: '#c97f33', dark: '#9a4f17', crumb: '#f6d99b' };
export const pumpkin: Dough = { crust: '#c4601c', dark: '#8a3508', crumb: '#f0a04a' };
export const lemon: Dough = { crust: '#d99a3c', dark: '#b06a1c', crumb: '#fae8a8' };

/** The middle of its upper face lies at x, y. */
export function pancake(
  x: number,
  y: number,
  r: number,
  thick: number,
  seed: number,
  dough = buttermilk,
): string {
  const ry = r * tilt;
  const out = thick * 0.22;
  const whole = `M${x - r} ${y}A${r} ${ry} 0 0 1 ${x + r} ${y}C${x + r + out} ${y + thick * 0.3} ${x + r + out} ${y + thick * 0.8} ${x + r - 3} ${y + thick}A${r - 3} ${ry} 0 0 1 ${x - r + 3} ${y + thick}C${x - r - out} ${y + thick * 0.8} ${x - r - out} ${y + thick * 0.3} ${x - r} ${y}Z`;
  const face = at(
    [x, y],
    {},
    path(
      blob(r * 0.965, ry * 0.955, seed, 0.012, 14),
      radial(
        `${dough.crust} 0, ${dough.crust} .62, ${dough.dark} .9, ${dough.crust} .97, ${dough.crumb} 1 .2`,
      ),
    ),
  );
  return (
    lit(
      { soft: thick * 0.3, height: 6, grain: 0.25, fine: 0.06, cast: 5, seed },
      path(whole, dough.crumb),
    ) +
    clipped(
      whole,
      blurred(
        2,
        line(
          `M${x - r} ${y + thick + 1}A${r} ${ry} 0 0 0 ${x + r} ${y + thick + 1}`,
          dough.dark,
          5,
          'opacity=".75"',
        ),
      ),
    ) +
    face +
    mottled(
      dough.dark,
      { fine: 0.045, amount: 0.42, edge: 3, opacity: 0.55, seed },
      disc(x, y, r * 0.94, '#000'),
    ) +
    mottled(
      dough.crumb,
      { fine: 0.09, amount: 0.3, edge: 5, opacity: 0.4, seed: seed + 5 },
      disc(x, y, r * 0.93, '#000'),
    )
  );
}

export function stack(
  x: number,
  y: number,
  r: number,
  count: number,
  thick: number,
  seed: number,
  dough = buttermilk,
): string {
  const roll = chance(seed);
  return range(count)
    .map((i) =>
      pancake(
        x + roll(-4, 4),
        y + (count - 1 - i) * thick * 0.98,
        r + roll(-3, 3),
        thick,
        seed + i,
        dough,
      ),
    )
    .join('');
}

/** Syrup that has run over the edge of a stack whose upper face has the radius r. */
export function syrup(
  x: number,
  y: number,
  r: number,
  drop: number,
  seed: number,
  colour: [string, string] = ['#b2510f', '#6f2405'],
): string {
  const roll = chance(seed);
  const ry = r * tilt;
  const top = range(6).map((i): Point => {
    const a = Math.PI * (1 + (i + 0.4) / 6);
    return [Math.cos(a) * r * roll(0.56, 0.7), Math.sin(a) * ry * roll(0.5, 0.68)];
  });
  const runs = range(9).flatMap((i): Point[] => {
    const a = Math.PI * (0.03 + (i + 0.5) / 9.6);
    const [cx, cy] = [Math.cos(a) * r, Math.sin(a) * ry];
    if (i % 2) return [[cx * 0.8, cy * roll(0.72, 0.85)]];
    const length = drop * roll(0.35, 1) * Math.sin(a);
    return [
      [cx * 0.97 + 7, cy * 0.94],
      [cx + 6.5, cy + length * 0.7],
      [cx, cy + length + 6],
      [cx - 6.5, cy + length * 0.7],
      [cx * 0.97 - 7, cy * 0.94],
    ];
  });
  const pool = through([...top, ...runs]);
  return at(
    [x, y],
    {},
    lit(
      { soft: 3.2, height: 7, shine: 1.1, cast: 2 },
      path(pool, linear(`${colour[0]} 0 .82, ${colour[1]} 1 .94`)),
    ),
    line(
      `M${round(-r * 0.5)} ${round(-ry * 0.22)}C${round(-r * 0.4)} ${round(-ry * 0.5)} ${round(-r * 0.1)} ${round(-ry * 0.55)} ${round(r * 0.1)} ${round(-ry * 0.52)}`,
      '#ffe9c4',
      2.6,
      'opacity=".75"',
    ),
  );
}

/** A pool on the plate. */
export const puddle = (
  x: number,
  y: number,
  rx: number,
  ry: number,
  seed: number,
  colour = '#9a430c',
): string =>
  at(
    [x, y],
    {},
    lit(
      { soft: 3, height: 6, shine: 1, cast: 1 },
      path(blob(rx, ry, seed, 0.14, 9), colour, 'opacity=".88"'),
    ),
  );

export function butterPat(x: number, y: number, scale = 1): string {
  return at(
    [x, y],
    { scale },
    blurred(2, oval(3, 10, 28, 11, '#ffd34d', 'opacity=".7"')),
    lit(
      { soft: 2.5, height: 3, shine: 0.25, cast: 3 },
      path(
        'M-25 -2L-3 -13Q0 -14 3 -13L25 -3V7Q25 9 23 10L4 18Q1 19 -2 18L-23 9Q-25 8 -25 6Z',
        '#f9cf55',
      ),
    ),
    path('M-24 -2L-3 -12Q0 -13.500 3 -12L24 -3L2 6.500Z', '#fff0a6'),
  );
}

/** A scoop of whipped butter or cream. */
export function scoop(x: number, y: number, r: number, colour = '#fff0b8'): string {
  return at(
    [x, y],
    {},
    lit(
      { soft: r * 0.3, height: r * 0.4, grain: 0.16, fine: 0.07, shine: 0.15, cast: 4 },
      path(blob(r, r * 0.78, 3, 0.05), colour),
    ),
    line(
      `M${-r * 0.55} ${r * 0.05}C${-r * 0.4} ${-r * 0.5} ${r * 0.3} ${-r * 0.55} ${r * 0.5} ${-r * 0.1}`,
      '#d9a53f',
      1.6,
      'opacity=".45"',
    ),
    line(
      `M${-r * 0.4} ${r * 0.3}C${-r * 0.2} ${-r * 0.1} ${r * 0.2} ${-r * 0.15} ${r * 0.4} ${r * 0.2}`,
      '#d9a53f',
      1.6,
      'opacity=".4"',
    ),
  );
}

/** Sugar dust over the ellipse. */
export const sugar = (x: number, y: number, rx: number, ry: number, amount = 0.42): string =>
  blurred(
    0.4,
    mottled(
      '#fff',
      { fine: 0.22, amount, edge: 6, opacity: 0.95, seed: 9 },
      oval(x, y, rx, ry, '#000'),
    ),
  );

/** Bread seen from above, a slice with its crust: 100 wide. */
export const loaf =
  'M-44 40C-50 20 -46 2 -50 -10C-56 -32 -34 -44 0 -44S56 -32 50 -10C46 2 50 20 44 40C42 46 -42 46 -44 40Z';

export interface Bread {
  crumb: string;
  crust: string;
  toasted: string;
  seeds?: boolean;
}
export const sourdough: Bread = { crumb: '#f3d6a0', crust: '#9c5a22', toasted: '#c98238' };
export const brioche: Bread = { crumb: '#f2c05e', crust: '#a85a18', toasted: '#c4701f' };
export const multigrain: Bread = {
  crumb: '#d9ab6c',
  crust: '#7a431a',
  toasted: '#a8692c',
  seeds: true,
};

export function slice(
  x: number,
  y: number,
  turn: number,
  scale: number,
  bread = sourdough,
  thick = 9,
): string {
  const shape = (dy: number, fill: string) =>
    at([0, dy], { flat: true }, at([0, 0], { turn, scale }, path(loaf, fill)));
  const inner = at(
    [0, 0],
    { flat: true },
    at([0, -1], { turn, scale: scale * 0.9 }, path(loaf, '#000')),
  );
  return at(
    [x, y],
    {},
    lit(
      { soft: 2.5, height: 4, cast: 5 },
      ...range(Math.ceil(thick / 2)).map((i) => shape(thick - i * 2, bread.crust)),
      shape(0, bread.crust),
    ),
    at([0, 0], { flat: true }, at([0, -1], { turn, scale: scale * 0.9 }, path(loaf, bread.crumb))),
    mottled(bread.toasted, { fine: 0.05, amount: 0.5, edge: 3, opacity: 0.75, seed: 2 }, inner),
    mottled(bread.crust, { fine: 0.2, amount: 0.24, edge: 8, opacity: 0.55, seed: 6 }, inner),
    bread.seeds
      ? mottled('#4f2c10', { fine: 0.3, amount: 0.2, edge: 14, opacity: 0.8, seed: 11 }, inner)
      : '',
  );
}

/** A round waffle, its middle at x, y. */
export function waffle(x: number, y: number, r: number): string {
  const outline = blob(r, r, 4, 0.025, 16);
  const cells = range(9).flatMap((i) =>
    range(9).map((j) => {
      const [cx, cy] = [(i - 4) * r * 0.245, (j - 4) * r * 0.245];
      if (Math.hypot(cx, cy) > r * 0.9) return '';
      const s = r * 0.085;
      return `<path d="M${round(cx - s)} ${round(cy - s)}h${round(2 * s)}v${round(2 * s)}h${round(-2 * s)}z" fill="#a9580f" stroke="#a9580f" stroke-width="3" stroke-linejoin="round"/><path d="M${round(cx - s)} ${round(cy + s)}v${round(-2 * s)}h${round(2 * s)}" fill="none" stroke="#7a3504" stroke-width="3.4" stroke-linejoin="round" stroke-linecap="round"/><path d="M${round(cx - s)} ${round(cy + s)}h${round(2 * s)}v${round(-2 * s)}" fill="none" stroke="#f9c96d" stroke-width="1.6" opacity=".8"/>`;
    }),
  );
  const flat = (dy: number, ...parts: string[]) =>
    at([x, y + dy], { flat: true }, at([0, 0], { turn: 24 }, ...parts));
  return (
    lit(
      { soft: 4, height: 5, cast: 6 },
      ...range(8).map((i) => flat(14 - i * 2, path(outline, '#c87a28'))),
    ) +
    lit({ soft: 3, height: 4, grain: 0.2, cast: 0 }, flat(0, path(outline, '#e39d42'))) +
    flat(0, clipped(outline, ...cells)) +
    mottled(
      '#9a4c0c',
      { fine: 0.03, amount: 0.4, edge: 3, opacity: 0.4 },
      flat(0, path(outline, '#000')),
    )
  );
}

/** A baked roll with its spiral. */
export function cinnamonRoll(x: number, y: number, r: number, turn: number): string {
  const spiral = through(
    range(34).map((i): Point => {
      const a = i * 0.5 + turn;
      const reach = (i / 34) * r * 0.92;
      return [Math.cos(a) * reach, Math.sin(a) * reach * 0.8];
    }),
    false,
  );
  return at(
    [x, y],
    {},
    lit(
      { soft: 5, height: 8, grain: 0.15, cast: 4 },
      path(blob(r, r * 0.86, turn * 7 + 3, 0.04), '#dd9646'),
    ),
    line(spiral, '#7c3509', r * 0.14, 'opacity=".9"'),
    at([0, -1.5], {}, line(spiral, '#f3c071', r * 0.07, 'opacity=".8"')),
  );
}

export function doughnutHole(x: number, y: number, r: number, seed: number): string {
  return at(
    [x, y],
    {},
    lit(
      { soft: r * 0.32, height: r * 0.55, grain: 0.2, cast: 4, seed },
      path(blob(r, r * 0.95, seed, 0.03), '#cb7d33'),
    ),
    mottled(
      '#fff3dc',
      { fine: 0.5, amount: 0.34, edge: 9, opacity: 0.85, seed },
      oval(0, 0, r * 0.95, r * 0.9, '#000'),
    ),
    mottled(
      '#7d3a0d',
      { fine: 0.3, amount: 0.26, edge: 7, opacity: 0.5, seed: seed + 3 },
      oval(0, 0, r * 0.95, r * 0.9, '#000'),
    ),
  );
}

export const crumbs = (
  x: number,
  y: number,
  rx: number,
  ry: number,
  count: number,
  colour: string,
  seed = 5,
  size = 1.6,
): string =>
  at(
    [x, y],
    {},
    ...strewn(count, rx, ry, seed).map(([cx, cy], i) =>
      oval(cx, cy, size * (0.7 + (i % 4) * 0.2), size * (0.5 + (i % 3) * 0.2), colour),
    ),
  );
