import type { Menus } from '../menu/menus.ts';
import type { Offers } from '../offers/offers.ts';
import type { Restaurants } from '../restaurants/restaurants.ts';

/** The areas of the platform that baskets and orders depend on. */
export interface Shop {
  restaurants: Restaurants;
  menus: Menus;
  offers: Offers;
}
