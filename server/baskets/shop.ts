import type { Menus } from '../menu/menus.ts';
import type { Offers } from '../offers/offers.ts';
import type { Restaurants } from '../restaurants/restaurants.ts';

/** Where guests can order, and what they find there. */
export interface Shop {
  restaurants: Restaurants;
  menus: Menus;
  offers: Offers;
}
