// Laid tables, seen as a guest sits down.
import { drinks } from '../pictures/dishes/drinks.ts';
import { eggs } from '../pictures/dishes/eggs.ts';
import { griddle } from '../pictures/dishes/griddle.ts';
import { lunch } from '../pictures/dishes/lunch.ts';
import { at, type Point } from '../pictures/kit/svg.ts';
import { boards, linen, oak, sunlight, twig, vignette, type Scene } from './morning.ts';

const dishes: Record<number, () => string[]> = { ...griddle, ...eggs, ...lunch, ...drinks };

/** A dish of the menu, its plate around the spot. */
const dish = (number: number, place: Point, scale = 1): string =>
  at(place, { scale }, at([-240, -216], {}, ...(dishes[number]?.() ?? [])));

export function seasonalWide(): Scene {
  const [w, h] = [1920, 600];
  return {
    width: w,
    height: h,
    parts: [
      boards(w, h, 118, oak),
      linen([1330, 300], 560, 210, -4),
      dish(2003, [1010, 150], 0.8),
      dish(2002, [1620, 200], 1),
      dish(2001, [1280, 330], 1.25),
      vignette(w, h),
      sunlight(
        w,
        h,
        { at: [300, 640], pane: [340, 300] },
        twig([700, 300], 30, 2),
        twig([1200, 100], 60, 2),
      ),
    ],
  };
}
