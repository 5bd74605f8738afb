import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import { modeAt, reaches } from './handoff.ts';
import type { StoredBasket } from './stored-basket.ts';
import { isDelivered, refusalOfTime } from './times.ts';

/**
 * Moves the basket to another restaurant. Mode, address and time go along where they are possible
 * there. Answers the names of the lines that had to stay behind.
 */
export function transfer(platform: Platform, basket: StoredBasket, restaurantId: number): string[] {
  const target = platform.restaurants.find(restaurantId);
  const source = platform.restaurants.find(basket.restaurantId);
  platform.restaurants.checkTakesOrders(target);
  const [firstMode] = target.house.handoff;
  if (!firstMode || !source.supportsbaskettransfers || !target.supportsbaskettransfers) {
    throw new PlatformError(400, 'A bag cannot be moved between these restaurants.');
  }

  const isSold = ({ chainproductid }: { chainproductid: number }) =>
    platform.menus.product(target.id, chainproductid) !== undefined;
  const left = basket.lines.filter((line) => !isSold(line));
  basket.restaurantId = target.id;
  basket.lines = basket.lines.filter(isSold);
  basket.fieldValues.clear();

  const mode = modeAt(target, basket.mode);
  const isReached = !basket.address || reaches(target, basket.address);
  basket.mode = mode && isReached ? mode : firstMode;
  if (!isReached || !isDelivered(basket.mode)) basket.address = undefined;

  if (basket.timeMode === 'manualfire' && !target.supportsmanualfire) basket.timeMode = 'asap';
  if (basket.wantedTime !== undefined && refusalOfTime(platform, basket, basket.wantedTime)) {
    basket.wantedTime = undefined;
    basket.timeMode = 'asap';
  }
  return left.map(({ chainproductid }) => platform.menus.nameOf(chainproductid));
}
