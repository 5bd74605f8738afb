/*
 * Builds each kind of record from a deeply frozen response and passes if nothing throws. Modules
 * run in strict mode, where writing to a frozen object throws a TypeError instead of being
 * ignored. The fixtures contain nested lists and objects, so a write below the top level is
 * noticed too.
 */
import { readBasket } from '../basket/read-basket';
import { Menu } from '../menu/menu';
import { OptionGroup } from '../menu/option-group';
import { Order } from '../order/order';
import { Restaurant } from '../restaurant/restaurant';
import { aProduct, openOn } from '../testing/records';
import { User } from '../user/user';

/** Freezes a value at all levels, so that writing to it throws. */
function frozen<Value extends object>(value: Value): Value {
  // Freezes the inner parts first. Primitives and null fail the `instanceof` check, which ends the
  // recursion, so the value must not contain itself.
  for (const part of Object.values(value)) if (part instanceof Object) frozen(part);
  return Object.freeze(value);
}

const calendars = {
  calendar: [{ type: 'business' as const, ranges: [openOn(10, '07:00', '14:30')] }],
};
const metadata = [{ key: 'availability', value: '{"day":"weekdays","endTime":"11:00"}' }];
/**
 * The menu and the restaurant both use this list. Freezing is permanent, and freezing it a second
 * time changes nothing.
 */
const categories = [
  {
    name: 'Eggs',
    metadata,
    products: [aProduct({ metadata })],
    subCategories: [{ name: 'Omelets' }],
  },
];
const options = [{ name: 'Rye', basecalories: '90', modifiers: [{ description: 'Toasted:' }] }];
const products = [{ productId: 1, quantity: 2, totalcost: 23, choices: [{ optionid: 5 }] }];

it.each([
  { record: 'menu', make: () => new Menu(frozen({ restaurant: { id: 1 }, categories })) },
  { record: 'restaurant', make: () => new Restaurant(frozen({ calendars, menu: { categories } })) },
  { record: 'option group', make: () => new OptionGroup(frozen({ minselects: '1', options })) },
  {
    record: 'basket',
    // As a function, this runs only inside `expect`, so an error fails its own row instead of
    // breaking the table while it is set up.
    make: () =>
      readBasket(
        frozen({
          ...{ products, tip: 3.456, earliestreadytime: '20260310 12:00' },
          ...{ discounts: [{ amount: 5 }], cuvel: { cross_sell: [aProduct()] } },
        }),
      ),
  },
  { record: 'order', make: () => new Order(frozen({ products, timeplaced: '20260310 09:00' })) },
  {
    record: 'user',
    make: () =>
      new User(frozen({ userId: 'us-1', authToken: { token: 'at', refreshToken: 'rt' } })),
  },
])('creating a $record doesn’t change the server’s response', ({ make }) => {
  expect(make).not.toThrow();
});
