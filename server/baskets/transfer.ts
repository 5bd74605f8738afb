import { PlatformError } from '../platform/platform-error.ts';
import { findHandoff, deliversTo } from './handoff.ts';
import type { Shop } from './shop.ts';
import type { StoredBasket } from './stored-basket.ts';
import { isDelivery, findTimeProblem } from './times.ts';

/**
 * Moves the basket to another restaurant. Keeps handoff, address and time if they are possible
 * there. Returns the products that the other restaurant doesn't sell: their names or records.
 */
export function transfer(shop: Shop, basket: StoredBasket, restaurantId: number) {
  const target = shop.restaurants.find(restaurantId);
  const source = shop.restaurants.find(basket.restaurantId);
  shop.restaurants.checkTakesOrders(target);
  const [firstMode] = target.house.handoff;
  if (!firstMode || !source.supportsbaskettransfers || !target.supportsbaskettransfers) {
    throw new PlatformError(400, 'A bag cannot be moved between these restaurants.');
  }

  const isSold = ({ chainproductid }: { chainproductid: number }) =>
    shop.menus.product(target.id, chainproductid) !== undefined;
  const left = basket.lines.filter((line) => !isSold(line));
  basket.restaurantId = target.id;
  basket.lines = basket.lines.filter(isSold);
  if (!target.supportsspecialinstructions) {
    for (const line of basket.lines) line.specialinstructions = null;
  }
  basket.fieldValues.clear();

  const mode = findHandoff(target, basket.mode);
  const isReached = !basket.address || deliversTo(target, basket.address);
  basket.mode = mode && isReached ? mode : firstMode;
  if (!isReached || !isDelivery(basket.mode)) basket.address = undefined;

  if (basket.timeMode === 'manualfire' && !target.supportsmanualfire) basket.timeMode = 'asap';
  if (basket.wantedTime !== undefined && findTimeProblem(shop, basket, basket.wantedTime)) {
    basket.wantedTime = undefined;
    basket.timeMode = 'asap';
  }
  return left.map(({ chainproductid, quantity }) => {
    const name = shop.menus.nameOf(chainproductid);
    return target.house.sendsLess ? name : { name, quantity };
  });
}
