import { drinks } from '../pictures/dishes/drinks.ts';
import { eggs } from '../pictures/dishes/eggs.ts';
import { griddle } from '../pictures/dishes/griddle.ts';
import { lunch } from '../pictures/dishes/lunch.ts';
import { at, type Point } from '../pictures/kit/svg.ts';

const dishes: Record<number, () => string[]> = { ...griddle, ...eggs, ...lunch, ...drinks };

/** A dish of the menu. The center of its plate is on the spot. */
export const dish = (number: number, place: Point, scale = 1): string =>
  at(place, { scale }, at([-240, -216], {}, ...(dishes[number]?.() ?? [])));
