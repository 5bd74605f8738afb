// Eggs, in every way that the kitchen makes them.
import { blurred, lit, mottled } from '../kit/light.ts';
import { at, blob, chance, line, linear, oval, path, radial, strewn } from '../kit/svg.ts';

export function friedEgg(x: number, y: number, r: number, seed: number): string {
  const yolk = r * 0.4;
  const [yx, yy] = [((seed * 7) % 5) - 2, -r * 0.06];
  return at(
    [x, y],
    {},
    lit(
      { soft: 5, height: 6, grain: 0.08, fine: 0.05, shine: 0.25, cast: 4, seed },
      path(blob(r, r * 0.74, seed, 0.12, 9), '#fffaf0'),
    ),
    path(
      blob(r * 0.98, r * 0.72, seed, 0.12, 9),
      'none',
      'stroke="#e0a659" stroke-width="2.2" opacity=".55"',
    ),
    blurred(2, oval(yx, yy + 3, yolk * 1.12, yolk * 0.86, '#d9963a', 'opacity=".5"')),
    lit(
      { soft: yolk * 0.32, height: yolk * 0.35, cast: 2 },
      oval(
        yx,
        yy,
        yolk,
        yolk * 0.8,
        radial('#ffc928 0, #fba60d .7, #ee8405 1', [0.42, 0.35], 0.65),
      ),
    ),
    oval(
      yx - yolk * 0.32,
      yy - yolk * 0.32,
      yolk * 0.26,
      yolk * 0.13,
      '#fff',
      `opacity=".9" transform="rotate(-24 ${yx - yolk * 0.32} ${yy - yolk * 0.32})"`,
    ),
  );
}

/** Folded once, its open side towards us. */
export function omelet(
  x: number,
  y: number,
  w: number,
  turn: number,
  filling: string,
  colour = '#fbcf4f',
): string {
  const h = w * 0.43;
  const under = `M${-w} ${h * 0.1}C${-w * 0.9} ${h * 1.15} ${w * 0.9} ${h * 1.15} ${w} ${h * 0.1}C${w * 0.7} ${-h * 0.4} ${-w * 0.7} ${-h * 0.4} ${-w} ${h * 0.1}Z`;
  const over = `M${-w} ${h * 0.1}C${-w * 0.98} ${-h * 1.05} ${w * 0.98} ${-h * 1.05} ${w} ${h * 0.1}C${w * 0.72} ${h * 0.62} ${w * 0.3} ${h * 0.5} 0 ${h * 0.56}S${-w * 0.72} ${h * 0.66} ${-w} ${h * 0.1}Z`;
  return at(
    [x, y],
    { turn },
    lit({ soft: 5, height: 6, cast: 6 }, path(under, '#f0b334')),
    at([0, h * 0.56], {}, filling),
    lit({ soft: 9, height: 13, grain: 0.1, fine: 0.03, shine: 0.22, cast: 3 }, path(over, colour)),
    mottled(
      '#c9731b',
      { fine: '.02 .05', amount: 0.36, edge: 3.2, opacity: 0.6, seed: 5 },
      path(over, '#000'),
    ),
    line(
      `M${-w * 0.6} ${-h * 0.35}C${-w * 0.3} ${-h * 0.6} ${w * 0.1} ${-h * 0.62} ${w * 0.35} ${-h * 0.52}`,
      '#fff6cf',
      3,
      'opacity=".55"',
    ),
  );
}

/** Soft curds heaped over an ellipse. */
export function scrambled(
  x: number,
  y: number,
  rx: number,
  ry: number,
  count: number,
  seed: number,
  colours = ['#fddc62', '#fbd04a', '#ffe583', '#f7c53d'],
): string {
  const roll = chance(seed);
  return at(
    [x, y],
    {},
    ...strewn(count, rx, ry, seed).map((spot, i) =>
      at(
        spot,
        { turn: roll(-40, 40) },
        lit(
          { soft: 3.6, height: 6, shine: 0.3, cast: 2.5 },
          path(blob(roll(13, 20), roll(9, 13), seed + i, 0.22, 8), roll.pick(colours)),
        ),
      ),
    ),
  );
}

/** A poached egg under sauce; `muffin` and `layer` lie below it. */
export function benedict(
  x: number,
  y: number,
  r: number,
  seed: number,
  layer: string,
  sauce = '#f9c93a',
): string {
  const roll = chance(seed);
  const drip = (a: number, l: number) =>
    `C${a + 9} ${r * 0.3} ${a + 7} ${r * 0.3 + l} ${a} ${r * 0.3 + l}S${a - 8} ${r * 0.34} ${a - 12} ${r * 0.36}`;
  const coat = `M${-r * 0.8} ${r * 0.1}C${-r * 0.86} ${-r * 0.86} ${r * 0.86} ${-r * 0.86} ${r * 0.8} ${r * 0.1}${drip(r * 0.62, roll(12, 20))}${drip(r * 0.1, roll(18, 26))}${drip(-r * 0.48, roll(8, 18))}C${-r * 0.72} ${r * 0.36} ${-r * 0.78} ${r * 0.24} ${-r * 0.8} ${r * 0.1}Z`;
  const muffin = `M${-r} ${r * 0.42}A${r} ${r * 0.6} 0 0 1 ${r} ${r * 0.42}V${r * 0.62}A${r} ${r * 0.6} 0 0 1 ${-r} ${r * 0.62}Z`;
  return at(
    [x, y],
    {},
    lit(
      { soft: 4, height: 6, grain: 0.3, cast: 6, seed },
      path(muffin, linear('#e9b96c 0, #f7e2b4 .62, #c98a3e 1')),
    ),
    oval(0, r * 0.42, r * 0.95, r * 0.56, '#e8bd78'),
    mottled(
      '#9a5a1c',
      { fine: 0.12, amount: 0.42, edge: 5, opacity: 0.6 },
      oval(0, r * 0.42, r * 0.95, r * 0.56, '#000'),
    ),
    layer,
    lit({ soft: 8, height: 14, cast: 4 }, oval(0, r * 0.02, r * 0.74, r * 0.6, '#fffaf0')),
    lit({ soft: 6, height: 12, shine: 0.8, cast: 3 }, path(coat, sauce)),
    oval(-r * 0.28, -r * 0.34, r * 0.17, r * 0.07, '#fff', 'opacity=".8" transform="rotate(-18)"'),
  );
}
