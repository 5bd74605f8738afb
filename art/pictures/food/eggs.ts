// Eggs, in every way that the kitchen makes them.
import { blurred, lit, melted, mottled } from '../kit/light.ts';
import {
  at,
  blob,
  chance,
  line,
  linear,
  oval,
  path,
  radial,
  round,
  tilt,
  type Piece,
  type Point,
} from '../kit/svg.ts';

export function friedEgg([x, y]: Point, r: number, seed: number): string {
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
  [x, y]: Point,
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

/** Soft curds; their colours, from shade to light. */
export const curds =
  (colours = ['#fbd04a', '#fddc62', '#ffe583', '#f9c93f']): Piece =>
  (spot, i, roll) =>
    at(
      spot,
      { turn: roll(-40, 40) },
      lit(
        { soft: 4.5, height: 7, shine: 0.25, cast: 2.5 },
        path(blob(roll(17, 25), roll(11, 16), i + 2, 0.2, 9), roll.pick(colours)),
      ),
    );

export const hollandaise = '#fbcb3c';

/** A poached egg under sauce on half a muffin, with something between the two. */
export function benedict(
  [x, y]: Point,
  r: number,
  seed: number,
  layer: string,
  sauce = hollandaise,
): string {
  const ry = r * tilt;
  const thick = r * 0.34;
  const muffin = `M${-r} 0A${r} ${ry} 0 0 1 ${r} 0C${r + 5} ${thick * 0.3} ${r + 5} ${thick * 0.8} ${r - 3} ${thick}A${r - 3} ${ry} 0 0 1 ${3 - r} ${thick}C${-r - 5} ${thick * 0.8} ${-r - 5} ${thick * 0.3} ${-r} 0Z`;
  const roll = chance(seed);
  const drips = [-0.56, -0.2, 0.16, 0.5].map((place) => {
    const [length, half] = [roll(0.34, 0.74) * r, roll(6, 9)];
    return `M${round(place * r - half)} 0V${round(length)}A${round(half)} ${round(half)} 0 0 0 ${round(place * r + half)} ${round(length)}V0Z`;
  });
  return at(
    [x, y],
    {},
    lit(
      { soft: 6, height: 8, grain: 0.16, fine: 0.1, cast: 6, seed },
      path(muffin, linear('#d9a050 0, #f8e3b4 .74, #f4d79c .86, #c98a3e 1')),
    ),
    oval(0, 0, r * 0.95, ry * 0.94, '#eec583'),
    mottled(
      '#a5611c',
      { fine: 0.1, amount: 0.42, edge: 4, opacity: 0.6, seed },
      oval(0, 0, r * 0.95, ry * 0.94, '#000'),
    ),
    layer,
    lit({ soft: 8, height: 10, cast: 4 }, oval(0, -r * 0.16, r * 0.74, r * 0.56, '#fffaf0')),
    lit(
      { soft: 7, height: 12, shine: 0.7, cast: 3 },
      melted(
        4,
        path(
          blob(r * 0.76, r * 0.52, seed, 0.05, 10),
          sauce,
          `transform="translate(0 ${-r * 0.24})"`,
        ),
        path(drips.join(''), sauce),
      ),
    ),
    blurred(
      0.8,
      oval(-r * 0.3, -r * 0.5, r * 0.2, r * 0.07, '#fff', 'opacity=".85" transform="rotate(-14)"'),
    ),
  );
}
