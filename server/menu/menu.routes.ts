/*
 * Serves two read-only endpoints, one for a restaurant's menu and one for a product's option
 * groups. Each handler looks up the restaurant or product by the id in the path, turns the query's
 * strings into booleans and leaves the shape of the response to showMenu or showModifiers. The
 * handlers keep no state of their own; what they return comes from the platform passed in at
 * registration.
 */
import { Type } from 'typebox';
import { originOf } from '../platform/origin.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { showMenu } from './show-menu.ts';
import { showModifiers } from './show-modifiers.ts';

const ById = Type.Object({ id: Type.Integer() });
/**
 * The flag stays a string, and the handlers compare it with 'true', so '1' or 'TRUE' counts as not
 * requested.
 */
const ModifiersQuery = Type.Object({ includedisabled: Type.Optional(Type.String()) });
/**
 * Takes over the modifiers query, so both routes accept the same flag. cuvel is a comma-separated
 * list of features, such as 'add-restaurant-to-menu,nested-menu'. The handler looks for
 * 'nested-menu' anywhere in that text and ignores the other entries.
 */
const MenuQuery = Type.Object({
  ...ModifiersQuery.properties,
  cuvel: Type.Optional(Type.String()),
});

export function menuRoutes(server: Server, platform: Platform): void {
  server.get(
    '/olo/restaurants/:id/menu',
    { schema: { params: ById, querystring: MenuQuery } },
    async (request) =>
      showMenu(platform, platform.restaurants.find(request.params.id), {
        origin: originOf(request),
        includeDisabled: request.query.includedisabled === 'true',
        nested: request.query.cuvel?.includes('nested-menu') ?? false,
      }),
  );

  // A product's id includes the restaurant's id, so the URL needs no other.
  server.get(
    '/olo/products/:id/modifiers',
    { schema: { params: ById, querystring: ModifiersQuery } },
    async (request) => {
      // The id splits by 10,000: 70011203 is product 1203 at restaurant 7001. A disabled product
      // is found too, so its modifiers can still be read.
      const product = platform.menus.productById(request.params.id);
      // Reached if the brand has no product with this number or if the product isn't sold at this
      // restaurant.
      if (!product) throw new PlatformError(404, 'This product is no longer on the menu.');
      return showModifiers(product, {
        origin: originOf(request),
        includeDisabled: request.query.includedisabled === 'true',
      });
    },
  );
}
