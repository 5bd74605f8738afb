// All woodcuts with their size in CSS pixels.
import { avocadoPin } from './avocado.ts';
import { citrus } from './citrus.ts';
import { gooseEgg } from './egg.ts';
import { engrave, type Layer } from './engrave.ts';
import { heartAmongLeaves } from './heart.ts';
import { emptyPlate } from './plate.ts';
import { emptyRoad } from './road.ts';
import { risingSun } from './sun.ts';
import { truck } from './truck.ts';
import { watchOnMap } from './watch.ts';

/**
 * The size must fit the coordinates in `draw`, most of which are fixed numbers for one picture
 * size.
 */
type Woodcut = [width: number, height: number, draw: () => Layer[]];

/**
 * Keys are paths without their extension, because `.webp` is added below. `emptyPlate` places
 * things by the width it gets, so its first argument must equal the width in the same row. The
 * functions here are only called when a picture is requested, and again for each request.
 */
const drawings: Record<string, Woodcut> = {
  'woodcuts/delivery_default': [480, 320, truck],
  'woodcuts/nearby_default': [480, 320, emptyRoad],
  'woodcuts/recents_default': [480, 320, watchOnMap],
  'woodcuts/favorites_default': [480, 320, heartAmongLeaves],
  'woodcuts/recent_orders_default': [640, 320, () => emptyPlate(640, 134, 192)],
  'woodcuts/recent_orders_default_mobile': [400, 320, () => emptyPlate(400, 118, 158)],
  'woodcuts/flyout': [640, 240, citrus],
  'woodcuts/flyout_header': [640, 240, risingSun],
  'woodcuts/goose_egg': [320, 400, gooseEgg],
  'woodcut_illustrations/avocado_pin': [320, 400, avocadoPin],
};

/** Files in `assets/images` and the functions that draw them. */
export const woodcuts: Record<string, () => Promise<Buffer>> = Object.fromEntries(
  Object.entries(drawings).map(([name, [width, height, draw]]) => [
    `${name}.webp`,
    () => engrave(width, height, draw()),
  ]),
);
