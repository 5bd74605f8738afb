import type { MenuProduct } from '../menu/menus.ts';
import type { OptionGroupRow } from '../menu/table/rows.ts';
import type { HandoffMode } from '../restaurants/restaurant.ts';
import type { Shop } from './shop.ts';
import type { LineRequest, StoredBasket } from './stored-basket.ts';
import { orderTime } from './times.ts';

/**
 * Returns why the line can't be in the basket, or undefined if it can. The basket's other lines
 * count toward the maximum per bag.
 */
export function findLineProblem(
  shop: Shop,
  basket: StoredBasket,
  line: LineRequest & { id?: number },
): string | undefined {
  const restaurant = shop.restaurants.find(basket.restaurantId);
  const product = shop.menus.product(basket.restaurantId, line.chainproductid);
  if (!product) {
    return `${shop.menus.nameOf(line.chainproductid)} is not on the menu of ${restaurant.name}.`;
  }
  const { name, maximum = 10, maximumInBasket } = product;
  if (!shop.menus.isAvailable(product, restaurant, orderTime(shop, basket))) {
    return `${name} is not available at this time.`;
  }
  if (line.quantity < 1 || line.quantity > maximum) {
    return `${name}: please choose a quantity from 1 to ${maximum}.`;
  }
  const others = basket.lines.filter(
    ({ id, chainproductid }) => id !== line.id && chainproductid === line.chainproductid,
  );
  const inBasket = others.reduce((total, { quantity }) => total + quantity, line.quantity);
  if (maximumInBasket && inBasket > maximumInBasket) {
    return `${name}: a bag can hold ${maximumInBasket} at most.`;
  }
  const longest = restaurant.specialinstructionsmaxlength;
  if ((line.specialinstructions?.length ?? 0) > longest) {
    return `${name}: please keep the instructions under ${longest} characters.`;
  }
  const problem = findChoicesProblem(product, line.choices);
  return problem && `${name}: ${problem}`;
}

/** Returns an error if the product isn't available for the basket's handoff. */
export function findHandoffProblem(
  shop: Shop,
  { restaurantId, mode }: StoredBasket,
  { chainproductid }: LineRequest,
): string | undefined {
  const product = shop.menus.product(restaurantId, chainproductid);
  return product?.notFor?.includes(mode)
    ? `${product.name} is not available for ${handoffNames[mode]}.`
    : undefined;
}

const handoffNames: Record<HandoffMode, string> = {
  pickup: 'pickup',
  curbside: 'curbside pickup',
  drivethru: 'the drive-thru',
  dispatch: 'delivery',
  delivery: 'delivery',
};

function findChoicesProblem(
  { groups, options }: MenuProduct,
  choices: LineRequest['choices'],
): string | undefined {
  const wanted = choices.map(({ chainoptionid }) => options.get(chainoptionid));
  if (wanted.some((option) => !option || option.disabled)) {
    return 'one of the options is no longer offered.';
  }
  const quantities = new Map(
    choices.map(({ chainoptionid, quantity }) => [chainoptionid, quantity]),
  );
  if (quantities.size < choices.length) return 'an option can be chosen once only.';
  return firstOf(groups, (group) => findGroupProblem(group, quantities));
}

/** Checks nested groups only if the option above them is chosen. */
function findGroupProblem(
  { title, rule, options }: OptionGroupRow,
  quantities: Map<number, number>,
): string | undefined {
  const chosen = options.filter(({ number }) => quantities.has(number));
  const counts = chosen.map(({ number }) => quantities.get(number) ?? 0);
  const total = counts.reduce((all, count) => all + count, 0);
  const [leastEach, mostEach] = rule.quantities?.each ?? [1, rule.quantities ? Infinity : 1];
  const [leastTotal, mostTotal] = rule.quantities?.total ?? [0, Infinity];
  const least = rule.atLeast ?? (rule.required ? 1 : 0);

  if (chosen.length < least) return `please make your choice for "${title}".`;
  if (chosen.length > (rule.atMost ?? Infinity)) {
    return `"${title}" takes ${rule.atMost} at most.`;
  }
  if (counts.some((count) => count < leastEach || count > mostEach)) {
    return `"${title}" takes ${leastEach} to ${mostEach} of each.`;
  }
  if (total < leastTotal || total > mostTotal) {
    return `"${title}" takes ${range(leastTotal, mostTotal)} in all.`;
  }
  const nested = chosen.flatMap(({ groups = [] }) => groups);
  return firstOf(nested, (group) => findGroupProblem(group, quantities));
}

function range(least: number, most: number): string {
  return least === most ? `${least}` : `${least} to ${most}`;
}

function firstOf<Item>(
  items: Item[],
  find: (item: Item) => string | undefined,
): string | undefined {
  for (const item of items) {
    const found = find(item);
    if (found) return found;
  }
  return undefined;
}
