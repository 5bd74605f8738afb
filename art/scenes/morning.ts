// Shared by all scenes: a table in the morning sun, with shadows of a window and leaves.
import { blurred, lit, mottled } from '../pictures/kit/light.ts';
import {
  at,
  seededRandom,
  clipped,
  line,
  linear,
  path,
  radial,
  range,
  type Point,
} from '../pictures/kit/svg.ts';

/**
 * Scenes are drawn with this margin, which is cut off at the end, because blur fades out at the
 * edges.
 */
export const bleed = 32;

export interface Scene {
  width: number;
  height: number;
  parts: string[];
}

export const sheet = (width: number, height: number): string =>
  `M${-bleed} ${-bleed}H${width + bleed}V${height + bleed}H${-bleed}Z`;

interface Wood {
  base: string;
  dark: string;
  light: string;
}
export const oak: Wood = { base: '#e3bd8b', dark: '#b98450', light: '#f4dcb4' };
export const limed: Wood = { base: '#efe3d0', dark: '#cdb595', light: '#fbf4e6' };

/** Long boards, for tabletops and walls. */
export function boards(width: number, height: number, wide: number, wood = oak): string {
  const roll = seededRandom(wide);
  const count = Math.ceil((height + bleed) / wide);
  const all = sheet(width, height);
  const tints = range(count).map((i) =>
    path(
      `M${-bleed} ${i * wide}H${width + bleed}v${wide}H${-bleed}Z`,
      roll.pick([wood.dark, wood.light]),
      `opacity="${roll(0.05, 0.28).toFixed(2)}"`,
    ),
  );
  const gaps = range(count).map(
    (i) =>
      path(
        `M${-bleed} ${i * wide - 1.5}H${width + bleed}v3.5H${-bleed}Z`,
        '#3d1d0b',
        'opacity=".5"',
      ) + path(`M${-bleed} ${i * wide + 2}H${width + bleed}v2H${-bleed}Z`, '#fff', 'opacity=".3"'),
  );
  return (
    path(all, wood.base) +
    tints.join('') +
    mottled(
      wood.dark,
      { fine: '.0035 .07', amount: 0.5, edge: 3, opacity: 0.5, seed: 8 },
      path(all, '#000'),
    ) +
    mottled(
      wood.light,
      { fine: '.0025 .05', amount: 0.4, edge: 4, opacity: 0.55, seed: 3 },
      path(all, '#000'),
    ) +
    gaps.join('')
  );
}

const shadow = '#96807e';

/** The shadow of a twig with long leaves. */
export function twig(place: Point, turn: number, scale: number, count = 9): string {
  const leaf = 'M0 0C10 -13 34 -14 52 0C34 9 12 9 0 0Z';
  return at(
    place,
    { turn, scale },
    line(`M0 0Q${count * 12} -14 ${count * 24} 6`, shadow, 3),
    ...range(count).map((i) =>
      at(
        [i * 24, -Math.sin((i / count) * 3) * 8],
        { turn: i % 2 ? 46 : -44, scale: 1.15 - i * 0.05 },
        path(leaf, shadow),
      ),
    ),
  );
}

export interface Sun {
  /** Position and size of the lower left pane's light. */
  at: Point;
  pane: Point;
  columns?: number;
  rows?: number;
  lean?: number;
  shade?: number;
}

/** The top layer of a scene: shade, the light of the window's panes, and shadows of leaves. */
export function sunlight(width: number, height: number, sun: Sun, ...leaves: string[]): string {
  const {
    at: [x, y],
    pane: [w, h],
    columns = 3,
    rows = 2,
    lean = -0.5,
    shade = 0.34,
  } = sun;
  const panes = range(columns * rows)
    .map((i) => {
      const [column, row] = [i % columns, Math.floor(i / columns)];
      const [px, py] = [x + column * (w + 22) + row * (h + 22) * -lean, y - row * (h + 22)];
      return `M${px} ${py}L${px - h * lean} ${py - h}L${px - h * lean + w} ${py - h - w * 0.1}L${px + w} ${py - w * 0.1}Z`;
    })
    .join('');
  const multiply = 'style="mix-blend-mode:multiply"';
  const glow = 'style="mix-blend-mode:soft-light"';
  const all = sheet(width, height);
  return (
    // Warm near the window, darker farther into the room.
    path(all, radial('#fff3cf 0 .3, #fff3cf .5 0', [0.2, 0], 0.9)) +
    path(all, radial('#35160a .55 0, #35160a 1 .3', [0.35, 0.35], 0.95)) +
    `<g ${multiply} opacity="${shade}">${blurred(9, path(`M-99 -99H${width + 99}V${height + 99}H-99Z${panes}`, shadow, 'fill-rule="evenodd"'))}</g>` +
    `<g ${glow} opacity=".6">${blurred(9, path(panes, '#fff0b8'))}</g>` +
    `<g ${multiply} opacity="${shade * 0.9}">${clipped(panes, blurred(5, ...leaves))}</g>`
  );
}

/** Sunlight on a table of 1920 by 1200. */
export const sunOnLargeTable = (): string =>
  sunlight(
    1920,
    1200,
    { at: [-40, 1300], pane: [760, 620], columns: 2 },
    twig([500, 500], 30, 3),
    twig([1200, 100], 60, 3),
  );

/** A linen cloth with woven borders on its long sides. */
export function linen(
  place: Point,
  w: number,
  h: number,
  turn: number,
  color = '#f7f1e6',
  stripe = '#5f8096',
): string {
  const shape = `M${-w} ${-h}Q0 ${-h - 8} ${w} ${-h + 4}Q${w + 6} 0 ${w - 3} ${h}Q0 ${h + 7} ${-w} ${h - 3}Q${-w - 6} 0 ${-w} ${-h}Z`;
  const folds = range(3).map((i) => {
    const x = -w + ((i + 1) * w * 2) / 4;
    return path(
      `M${x} ${-h - 9}L${x + 5} ${h + 9}L${x + 26} ${h + 9}L${x + 20} ${-h - 9}Z`,
      linear('#35160a 0 .16, #35160a 1 0', [0, 0], [1, 0]),
    );
  });
  const stripes = [-h + 16, -h + 26, h - 30, h - 20].map((y, i) =>
    path(`M${-w - 9} ${y}H${w + 9}v${i % 3 ? 3 : 6}H${-w - 9}Z`, stripe, 'opacity=".85"'),
  );
  return at(
    place,
    { turn },
    lit({ soft: 4, height: 3, grain: 0.06, fine: '.3 .3', cast: 7 }, path(shape, color)),
    clipped(shape, ...stripes, ...folds),
  );
}
