// All large pictures with their width in pixels.
import type { Export } from '../pictures/kit/export.ts';
import { frontDoor } from './door.ts';
import { juiceAndFruit, pouredCoffee } from './drinks.ts';
import { restaurantFront, restaurantFrontNarrow } from './front.ts';
import { friends } from './guests.ts';
import type { Scene } from './morning.ts';
import { print } from './print.ts';
import { pickupShelf } from './shelf.ts';
import {
  breakfast,
  brunchTall,
  brunchWide,
  fullTable,
  seasonalNarrow,
  seasonalWide,
} from './tables.ts';

const drawings: Record<string, [draw: () => Scene, width: number]> = {
  'deliveryDesktopHero.webp': [frontDoor, 1600],
  'pickupDesktopHero.webp': [pickupShelf, 1600],
  'location-details-img-desktop.png': [restaurantFront, 1360],
  'location-details-img-mobile.png': [restaurantFrontNarrow, 800],
  'default/seasonal_hero_desktop.jpg': [seasonalWide, 1920],
  'default/seasonal_hero_mobile.jpg': [seasonalNarrow, 800],
  'default/dashboard-hero_desktop.jpeg': [brunchWide, 1920],
  'default/dashboard-hero_mobile.png': [brunchTall, 640],
  'default/get-started-bg.jpg': [breakfast, 1440],
  'default/get-started-bg-phone.webp': [breakfast, 900],
  'default/login-bg.jpg': [pouredCoffee, 1440],
  'default/login-bg-phone.webp': [pouredCoffee, 900],
  'default/signup-bg.jpg': [juiceAndFruit, 1440],
  'default/signup-bg-phone.webp': [juiceAndFruit, 900],
  'home-page-hero.jpg': [friends, 1600],
  'blank-product.jpg': [fullTable, 1200],
};

/** Files in `assets/images` and the functions that draw them. */
export const scenes: Record<string, Export> = Object.fromEntries(
  Object.entries(drawings).map(([name, [draw, width]]) => [name, () => print(draw(), name, width)]),
);
