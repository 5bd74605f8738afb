import { at, path, type Point } from '../pictures/kit/svg.ts';
import { form, shade } from './engrave.ts';
import { fading } from './marks.ts';

/** A leaf, 52 long from stalk to tip. Its lines follow the veins. */
export function leaf(place: Point, turn: number, scale: number): string {
  const upper = 'M0 0C10 -16 34 -18 52 0C34 -2 14 -1 0 0Z';
  const lower = 'M0 0C14 -1 34 -2 52 0C36 15 12 15 0 0Z';
  // The half away from the light is darker.
  const down = Math.cos((turn * Math.PI) / 180) > 0;
  const dark = (degrees: number) => fading('.85 0, .45 1', turn + degrees);
  const light = (degrees: number) => fading('0 0, .42 1', turn + degrees);
  return at(
    place,
    { turn, scale },
    path('M-12 1.4Q-4 -1.4 4 0Q-4 2 -12 1.4Z', shade(1)),
    form(upper, down ? light(-62) : dark(-62), 0.8),
    form(lower, down ? dark(62) : light(62), 1.2),
  );
}
