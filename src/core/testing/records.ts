import type { Basket } from '../basket/basket';
import { BasketProduct } from '../basket/basket-product';
import { readBasket } from '../basket/read-basket';
import type { GroupOrder } from '../group-order/group-order';
import { CategoryProduct } from '../menu/category-product';
import { Menu } from '../menu/menu';
import { DataOf } from '../record/base-model';
import { Restaurant, RestaurantData } from '../restaurant/restaurant';

/** Creates complete, valid records for tests, so that each test only sets the fields it needs. */
export function aRestaurant(data: RestaurantData = {}): Restaurant {
  return new Restaurant({
    id: 7001,
    extref: '101',
    slug: 'market-street',
    name: 'Market Street',
    utcoffset: -5,
    isavailable: true,
    supportsonlineordering: true,
    canpickup: true,
    supportedtimemodes: ['asap', 'advance'],
    ...data,
  });
}

/**
 * Returns the opening hours for one day in March 2026 (the 9th is a Monday). `endDay` is for hours
 * past midnight.
 */
export function openOn(day: number, start: string, end: string, endDay = day) {
  const date = (dayOfMonth: number) => `202603${String(dayOfMonth).padStart(2, '0')}`;
  const weekday = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'][(day - 1) % 7]!;
  return { start: `${date(day)} ${start}`, end: `${date(endDay)} ${end}`, weekday };
}

export function aProduct(data: DataOf<CategoryProduct> = {}): DataOf<CategoryProduct> {
  return { id: 70011202, chainproductid: 1202, name: 'Market Omelet', cost: 11.5, ...data };
}

export function aMenu(data: DataOf<Menu> = {}): Menu {
  return new Menu({
    id: 7001,
    imagepath: 'https://images.test/',
    categories: [{ id: 12, name: 'Eggs & Omelets', products: [aProduct()] }],
    ...data,
  });
}

export function aLine(data: DataOf<BasketProduct> = {}): BasketProduct {
  return new BasketProduct({
    id: 1,
    productId: 70011202,
    name: 'Market Omelet',
    quantity: 1,
    totalcost: 11.5,
    ...data,
  });
}

export function aBasket(data: DataOf<Basket> = {}): Basket {
  return readBasket({
    id: 'bk-1',
    vendorid: 7001,
    restaurant: aRestaurant(),
    deliverymode: 'pickup',
    timemode: 'asap',
    products: [aLine()],
    leadtimeestimateminutes: 12,
    ...data,
  });
}

/** Returns a group order of somebody else, unless `participants` has the user as the host. */
export function aGroupOrder(data: Partial<GroupOrder> = {}): GroupOrder {
  return {
    id: 'go-1',
    status: 'open',
    deadline: '2026-03-10T22:00:00Z',
    hostfullname: 'Sam Okar',
    participants: [],
    basket: aBasket(),
    ...data,
  };
}
