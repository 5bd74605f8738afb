// Pancakes, waffles, bread and baked goods, with butter and syrup.
import { blurred, lit, melted, mottled } from '../kit/light.ts';
import {
  at,
  blob,
  seededRandom,
  clipped,
  faded,
  line,
  oval,
  path,
  radial,
  range,
  round,
  smoothPath,
  tilt,
  type Point,
} from '../kit/svg.ts';

/**
 * Colors that pancake combines: the crumb for the pale side and light specks, the crust for the
 * browned face, the dark for its ring, its spots and the shadow at the base.
 */
export interface Dough {
  crust: string;
  dark: string;
  crumb: string;
}
export const buttermilk: Dough = { crust: '#c97f33', dark: '#9a4f17', crumb: '#f6d99b' };
export const pumpkin: Dough = { crust: '#c4601c', dark: '#8a3508', crumb: '#f0a04a' };
export const lemon: Dough = { crust: '#d99a3c', dark: '#b06a1c', crumb: '#fae8a8' };

/** A pancake. The center of its top is on the spot. */
export function pancake(
  [x, y]: Point,
  r: number,
  thick: number,
  seed: number,
  dough = buttermilk,
): string {
  // The top is a circle seen at an angle, so its vertical radius is the horizontal one times tilt.
  const ry = r * tilt;
  const out = thick * 0.2;
  // Outline of top and side together, in absolute coordinates, so the result is not wrapped in a
  // moving group. It runs along the back edge, down the right side, along the front of the base
  // and up the left. The base is 4 narrower at both ends, so r must be well above 4.
  const whole = `M${x - r} ${y}A${r} ${ry} 0 0 1 ${x + r} ${y}C${x + r + out} ${y + thick * 0.3} ${x + r + out} ${y + thick * 0.8} ${x + r - 4} ${y + thick}A${r - 4} ${ry} 0 0 1 ${x - r + 4} ${y + thick}C${x - r - out} ${y + thick * 0.8} ${x - r - out} ${y + thick * 0.3} ${x - r} ${y}Z`;
  // The browned top extends over the front edge.
  const face = at(
    [x, y + thick * 0.1],
    {},
    path(blob(r * 0.985, ry + thick * 0.06, seed, 0.01, 16), '#000'),
  );
  // Draws the browned face, made smaller by inset. The vertical radius shrinks by inset * tilt, so
  // the ring between two insets keeps the same perspective as the pancake.
  const tint = (color: string, inset: number) =>
    at(
      [x, y + thick * 0.08],
      {},
      path(blob(r - inset, ry + thick * 0.09 - inset * tilt, seed, 0.008, 16), color),
    );
  // The three tints must stay in this order. With r = 100 they have radii of 99, 95 and 87, so the
  // dark one remains visible as a ring about 8 wide around the lighter middle. The clip stops
  // their blur at the outline. The second mottling uses seed + 5, so its specks do not repeat the
  // pattern of the first.
  return (
    lit(
      { soft: thick * 0.3, height: 7, grain: 0.05, fine: 0.09, cast: 5, seed },
      path(whole, dough.crumb),
      clipped(
        whole,
        blurred(
          3,
          line(
            `M${x - r - 2} ${y + thick}A${r} ${ry} 0 0 0 ${x + r + 2} ${y + thick}`,
            dough.dark,
            6,
            'opacity=".7"',
          ),
        ),
        blurred(1.6, tint(dough.crust, 1)),
        blurred(3, tint(dough.dark, 5)),
        blurred(5, tint(dough.crust, 13)),
      ),
    ) +
    mottled(dough.dark, { fine: 0.035, amount: 0.44, edge: 2.2, opacity: 0.5, seed }, face) +
    mottled(dough.crumb, { fine: 0.16, amount: 0.12, edge: 5, opacity: 0.3, seed: seed + 5 }, face)
  );
}

/**
 * The spot is the center of the top pancake, give or take 4 sideways, and the stack grows downward
 * from there. Syrup or butter can therefore use the same spot for any count.
 */
export function stack(
  [x, y]: Point,
  r: number,
  count: number,
  thick: number,
  seed: number,
  dough = buttermilk,
): string {
  const roll = seededRandom(seed);
  // The lowest pancake comes first, so the ones above cover it. With count 4 and thick 20 they are
  // 58.8, 39.2, 19.6 and 0 below the spot. The factor 0.98 makes neighbors overlap a little
  // instead of leaving a gap.
  return range(count)
    .map((i) =>
      pancake(
        [x + roll(-4, 4), y + (count - 1 - i) * thick * 0.98],
        r + roll(-3, 3),
        thick,
        seed + i,
        dough,
      ),
    )
    .join('');
}

/**
 * The order is body color, then glow. The puddle uses only the first as its default.
 */
const maple = ['#a1450a', '#ea8524'] as const;

/** Syrup on a stack with radius r, which runs over the edge. */
export function syrup(
  [x, y]: Point,
  r: number,
  drop: number,
  seed: number,
  [color, glow]: readonly [string, string] = maple,
): string {
  const roll = seededRandom(seed);
  const ry = r * tilt;
  // Fractions of half a turn, from the right over the front to the left. Even with the random
  // shift they stay between 0.17 and 0.84, so syrup runs down only at the front, where the side of
  // the stack is visible.
  const runs = [0.2, 0.33, 0.45, 0.58, 0.7, 0.81].map((turn, i) => {
    const a = Math.PI * (turn + roll(-0.03, 0.03));
    const [cx, cy] = [Math.cos(a) * r, Math.sin(a) * ry];
    // Odd runs are long and even ones short, and the sine shortens those near the sides. With drop
    // 40, a run at 0.33 that rolls 0.8 gets 40 * 0.8 * 0.86 + 6, about 33.5. The 6 keeps the round
    // end below the point 5 under the rim where the straight part starts, even for a drop of 0.
    const [length, half] = [
      drop * (i % 2 ? roll(0.65, 1) : roll(0.2, 0.5)) * Math.sin(a) + 6,
      roll(5, 7.5),
    ];
    // Starts halfway to the center, under the pool, widens toward the rim, then narrows to a strip
    // with a round end. The overlap with the pool is what lets the two merge.
    return path(
      `M${round(cx * 0.5)} ${round(cy * 0.5)}L${round(cx * 0.9 + half * 2.2)} ${round(cy * 0.84)}L${round(cx + half)} ${round(cy + 5)}L${round(cx + half)} ${round(cy + length)}A${half} ${half} 0 0 1 ${round(cx - half)} ${round(cy + length)}L${round(cx - half)} ${round(cy + 5)}L${round(cx * 0.9 - half * 2.2)} ${round(cy * 0.84)}Z`,
      color,
    );
  });
  // Stays inside the rim: its front edge is near 0.92 ry, apart from the random waves. Only the
  // runs cross the edge.
  const pool = at([0, ry * 0.14], {}, path(blob(r * 0.8, ry * 0.78, seed, 0.17, 11), color));
  // A thin crescent on the left of the pool. Two curves share their rough direction but have
  // different control points, and the space between them is the reflection.
  const mirror = `M${round(-r * 0.62)} ${round(ry * 0.12)}Q${round(-r * 0.5)} ${round(-ry * 0.28)} ${round(-r * 0.06)} ${round(-ry * 0.36)}Q${round(-r * 0.42)} ${round(-ry * 0.14)} ${round(-r * 0.5)} ${round(ry * 0.18)}Z`;
  // Pool and runs are merged first, then lit, then faded. Lighting them one by one would show an
  // edge where each run leaves the pool.
  return at(
    [x, y + 3],
    {},
    faded(0.93, lit({ soft: 3, height: 8, shine: 1.3, cast: 2 }, melted(3.2, pool, ...runs))),
    blurred(5, oval(r * 0.12, ry * 0.46, r * 0.46, ry * 0.2, glow, 'opacity=".55"')),
    blurred(1.2, path(mirror, '#fff6e4', 'opacity=".6"')),
  );
}

/** A puddle of sauce or syrup on the plate. */
export const puddle = (
  [x, y]: Point,
  rx: number,
  ry: number,
  seed: number,
  color: string = maple[0],
): string =>
  at(
    [x, y],
    {},
    faded(
      0.92,
      lit({ soft: 3, height: 7, shine: 1.3, cast: 1.5 }, path(blob(rx, ry, seed, 0.14, 9), color)),
    ),
    blurred(4, oval(rx * 0.1, ry * 0.3, rx * 0.5, ry * 0.3, '#ea8524', 'opacity=".5"')),
  );

/**
 * Has a fixed size of about 50 wide, so scale is the only way to resize it. The wide blurred oval
 * looks like melted butter around the pat, and the pale top face leaves the two front sides in the
 * darker color.
 */
export function butterPat([x, y]: Point, scale = 1): string {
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
    path('M-24 -2L-3 -12Q0 -13.5 3 -12L24 -3L2 6.500Z', '#fff0a6'),
  );
}

/** A scoop of whipped butter or cream. */
export function scoop([x, y]: Point, r: number, color = '#fff0b8'): string {
  // The outline uses a fixed seed, so scoops of equal radius have the same shape. The two creases
  // scale with r, but their line width does not.
  return at(
    [x, y],
    {},
    lit(
      { soft: r * 0.3, height: r * 0.4, grain: 0.16, fine: 0.07, shine: 0.15, cast: 4 },
      path(blob(r, r * 0.78, 3, 0.05), color),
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

/** Powdered sugar on the ellipse, with less of it toward the edge. */
export function sugar([x, y]: Point, rx: number, ry: number): string {
  // The blur follows the smaller radius, so a flat ellipse keeps a solid middle. With 80 by 40 it
  // is 12.
  const cloud = blurred(Math.min(rx, ry) * 0.3, oval(x, y, rx, ry, '#000'));
  // Both layers use the same soft cloud but different grain and seeds, so fine and coarse sugar do
  // not fall on the same places.
  return blurred(
    0.5,
    mottled('#fffdf6', { fine: 0.04, amount: 0.5, edge: 2, opacity: 0.6, seed: 9 }, cloud),
    mottled('#fff', { fine: 0.34, amount: 0.3, edge: 6, opacity: 0.85, seed: 4 }, cloud),
  );
}

/** Outline of a slice of bread, 100 wide. */
const loaf =
  'M-44 40C-50 20 -46 2 -50 -10C-56 -32 -34 -44 0 -44S56 -32 50 -10C46 2 50 20 44 40C42 46 -42 46 -44 40Z';

/**
 * The crust colors the side and rim, the crumb the cut face, and toasted the browning on top of
 * it.
 */
interface Bread {
  crumb: string;
  crust: string;
  toasted: string;
  /**
   * When it is left out, slice adds an empty string in place of the seed layer.
   */
  seeds?: boolean;
}
export const sourdough: Bread = { crumb: '#fbe3b2', crust: '#a8652a', toasted: '#dc9c50' };
export const brioche: Bread = { crumb: '#fbd06e', crust: '#b5651d', toasted: '#d98a2e' };
export const multigrain: Bread = {
  crumb: '#d9ab6c',
  crust: '#7a431a',
  toasted: '#a8692c',
  seeds: true,
};

export function slice(
  spot: Point,
  turn: number,
  scale: number,
  bread = sourdough,
  thick = 9,
): string {
  // The slice is turned and scaled first and flattened after that, so it seems to rotate on the
  // table. In the other order the flattened outline itself would tilt. The shift down is on the
  // outer group and stays vertical at any turn.
  const layer = (down: number, fill: string, size = 1) =>
    at([0, down], { flat: true }, at([0, 0], { turn, scale: scale * size }, path(loaf, fill)));
  // Copies of the outline, lowest first, build the side. A thickness of 9 gives them at 9, 7, 5, 3
  // and 1 below the top, then one at 0. The crumb at 0.92 leaves a rim of crust. The blur is
  // applied outside the scaled group, so it has to be multiplied by scale itself.
  return at(
    spot,
    {},
    lit(
      { soft: 2.5, height: 4, cast: 4 + thick * 0.25 },
      ...range(Math.ceil(thick / 2)).map((i) => layer(thick - i * 2, bread.crust)),
      layer(0, bread.crust),
    ),
    lit({ soft: 3, height: 3, grain: 0.35, fine: 0.16, cast: 0 }, layer(-0.5, bread.crumb, 0.92)),
    // The middle is toasted more than the edge.
    blurred(5 * scale, layer(0, bread.toasted, 0.72)),
    mottled(
      bread.toasted,
      { fine: 0.025, amount: 0.55, edge: 1.8, opacity: 0.8, seed: 2 },
      layer(-0.5, '#000', 0.92),
    ),
    mottled(
      bread.crust,
      { fine: 0.24, amount: 0.2, edge: 7, opacity: 0.4, seed: 6 },
      layer(-0.5, '#000', 0.9),
    ),
    bread.seeds
      ? mottled(
          '#4f2c10',
          { fine: 0.3, amount: 0.2, edge: 14, opacity: 0.8, seed: 11 },
          layer(-0.5, '#000', 0.9),
        )
      : '',
  );
}

/** A round waffle. */
export function waffle([x, y]: Point, r: number): string {
  const outline = blob(r, r, 4, 0.025, 16);
  // The grid is centered on cell 4, 4 and uses coordinates of the waffle before it is turned and
  // flattened.
  const cells = range(9).flatMap((i) =>
    range(9).map((j) => {
      const [cx, cy] = [(i - 4) * r * 0.245, (j - 4) * r * 0.245];
      // Leaves out cells whose center is too close to the edge. A cell 3 and 2 steps away is at
      // 0.883 r and stays, one at 3 and 3 steps is at 1.039 r and goes.
      if (Math.hypot(cx, cy) > r * 0.9) return '';
      // Half the width of a cell. With r = 100 a cell is 17 wide and the next starts 24.5 further
      // on, which leaves ribs of 7.5, less the stroke. Because the cell is scaled by s, its line
      // widths are fractions of s.
      const s = r * 0.085;
      return at(
        [cx, cy],
        { scale: s },
        path(
          'M-1 -1H1V1H-1Z',
          '#a9580f',
          'stroke="#a9580f" stroke-width=".24" stroke-linejoin="round"',
        ),
        line('M-1 1V-1H1', '#7a3504', 0.27),
        line('M-1 1H1V-1', '#f9c96d', 0.13, 'opacity=".8"'),
      );
    }),
  );
  // Every layer passes through here, so outline, cells and browning share the same turn and
  // perspective. The shift dy stays vertical because it is outside the turned group.
  const flat = (dy: number, ...parts: string[]) =>
    at([x, y + dy], { flat: true }, at([0, 0], { turn: 24 }, ...parts));
  // Eight copies from 14 down to 0 form the side, lowest first. This thickness does not depend on
  // r. The lit top, the clipped cells and the browning follow, and they must come later to stay
  // visible.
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
export function cinnamonRoll(spot: Point, r: number, turn: number): string {
  // Sets 26 points 0.62 radians apart, which makes about two and a half turns. From 0.1 the reach
  // grows from 0.09 r to 0.91 r.
  const spiral = (from: number) =>
    smoothPath(
      range(26).map((i): Point => {
        // Here turn is in radians, not in degrees as for at. It also feeds the seeds below, so
        // another turn changes the outline and the browning too.
        const a = i * 0.62 + turn;
        const reach = (from + i / 26) * r * 0.86;
        // Turns are about 0.34 r apart and the dough line is 0.185 r wide, so sideways about 0.15
        // r of the dark cinnamon stays visible between them.
        return [Math.cos(a) * reach, Math.sin(a) * reach * 0.8];
      }),
      false,
    );
  // Hides the imported round function inside this function. The outline is used as the dark base,
  // as the clip, as the browned shape and as the outer edge of the dough ring, where evenodd cuts
  // out the middle.
  const round = blob(r, r * 0.84, turn * 7 + 3, 0.02);
  // The dough bulges between the lines of cinnamon.
  return at(
    spot,
    {},
    lit({ soft: 6, height: 9, cast: 5 }, path(round, '#7a3a10')),
    clipped(
      round,
      lit(
        { soft: r * 0.07, height: r * 0.13, grain: 0.06, cast: 0 },
        line(spiral(0.1), '#f0b45c', r * 0.185),
        path(
          `${round}M${-r * 0.8} 0a${r * 0.8} ${r * 0.66} 0 1 0 ${r * 1.6} 0a${r * 0.8} ${r * 0.66} 0 1 0 ${-r * 1.6} 0Z`,
          '#eba850',
          'fill-rule="evenodd"',
        ),
      ),
    ),
    mottled(
      '#a9571a',
      { fine: 0.03, amount: 0.4, edge: 2.2, opacity: 0.5, seed: turn + 2 },
      path(round, '#000'),
    ),
  );
}

/** A tall buttermilk biscuit with flaky sides. */
export function biscuit([x, y]: Point, r: number, seed: number): string {
  const ry = r * tilt;
  const thick = r * 0.72;
  // The base is 3 wider at both ends. Its arc spans 2 r + 6, more than radii of r can reach, so
  // SVG enlarges them to fit: with r = 50 they become 53.
  const side = `M${-r} 0A${r} ${ry} 0 0 1 ${r} 0L${r + 3} ${thick}A${r} ${ry} 0 0 1 ${-r - 3} ${thick}Z`;
  // Lines at three heights follow the front curve of the side, in turn dark, light and dark, like
  // layers of dough. They are clipped to the side when drawn.
  const flakes = [0.3, 0.52, 0.76].map((down, i) =>
    line(
      `M${-r} ${thick * down}A${r} ${ry} 0 0 0 ${r} ${thick * down}`,
      i % 2 ? '#fff3d2' : '#c98f4a',
      2,
      'opacity=".6"',
    ),
  );
  const top = blob(r * 0.98, ry * 0.98, seed, 0.025, 12);
  // The side comes first and the top covers its upper edge. Only the side has a cast, since the
  // top rests directly on it.
  return at(
    [x, y],
    {},
    lit(
      { soft: 4, height: 7, grain: 0.25, fine: '.05 .14', cast: 6, seed },
      path(side, '#f7dfa8'),
      clipped(side, ...flakes),
    ),
    lit({ soft: 6, height: 7, grain: 0.2, fine: 0.06, cast: 0, seed }, path(top, '#e2a552')),
    mottled(
      '#b4691f',
      { fine: 0.04, amount: 0.42, edge: 3, opacity: 0.6, seed },
      path(top, '#000'),
    ),
  );
}

export function doughnutHole(spot: Point, r: number, seed: number): string {
  // Shared by the dough and the sugar. The sugar uses it at 0.97, so the specks end just inside
  // the edge, at 19.4 for a radius of 20.
  const ball = blob(r, r * 0.95, seed, 0.025);
  return at(
    spot,
    {},
    lit(
      { soft: r * 0.3, height: r * 0.4, grain: 0.1, cast: 6, seed },
      path(ball, radial('#f2b767 0, #dd8f3e .5, #a85716 1', [0.36, 0.3], 0.72)),
    ),
    mottled(
      '#fffaf0',
      { fine: 0.55, amount: 0.32, edge: 7, opacity: 0.9, seed },
      at([0, 0], { scale: 0.97 }, path(ball, '#000')),
    ),
  );
}
