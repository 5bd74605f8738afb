/*
 * Registers the HTTP routes through which users read and change their saved data, once for each
 * prefix in `userPaths`. Handlers take the user from `requireUser`, not from an id in the URL.
 * Apart from recent orders and the list of billing accounts, they work on the lists that
 * `platform.saved.ofUser` returns. These are the stored lists themselves, so a `push` or `remove`
 * takes effect without a separate save.
 */
import { Type } from 'typebox';
import { isAvailable } from '../orders/show-order.ts';
import { accountsOf } from '../payment/account.ts';
import { formatTime } from '../platform/local-time.ts';
import { originOf } from '../platform/origin.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { requireUser, type User, userPaths } from '../users/user.ts';
import type { Favorite } from './saved.ts';

/**
 * Ids in the path are text, so handlers convert stored ids to text before comparing. This matches
 * numeric ids such as 3 as well as `acc-1`.
 */
const ById = Type.Object({ id: Type.String() });

/** Data that users save for later orders. */
export function savedRoutes(server: Server, platform: Platform): void {
  for (const prefix of userPaths) {
    server.register(
      async (users: Server) => {
        // The groups must register on `users`, the scoped server, because that one carries the
        // prefix.
        orderRoutes(users, platform);
        paymentRoutes(users, platform);
        locationRoutes(users, platform);
        favoriteRoutes(users, platform);
        productRoutes(users, platform);
      },
      { prefix },
    );
  }
}

function orderRoutes(users: Server, platform: Platform): void {
  users.get('/recentorders', async (request) => {
    const orders = platform.orders.ofUser(requireUser(request)).slice(0, 20);
    return { orders: orders.map((order) => platform.orders.show(order)) };
  });
}

function paymentRoutes(users: Server, platform: Platform): void {
  users.get('/billingaccounts', async (request) => ({
    billingaccounts: accountsOf(platform, requireUser(request)),
  }));

  users.delete('/billingaccounts/:id', { schema: { params: ById } }, async (request) => {
    const { cards } = platform.saved.ofUser(requireUser(request));
    remove(cards, ({ accountid }) => `${accountid}` === request.params.id);
    return {};
  });

  users.get('/userdeliveryaddresses', async (request) => ({
    deliveryaddresses: platform.saved.ofUser(requireUser(request)).addresses,
  }));

  users.delete('/userdeliveryaddresses/:id', { schema: { params: ById } }, async (request) => {
    const { addresses } = platform.saved.ofUser(requireUser(request));
    // An unknown id removes nothing and still gets the empty answer, so a repeated delete
    // succeeds.
    remove(addresses, ({ id }) => `${id}` === request.params.id);
    return {};
  });
}

function locationRoutes(users: Server, platform: Platform): void {
  users.get('/favelocations', async (request) => ({
    favelocations: platform.saved.ofUser(requireUser(request)).locationIds.map((id) => {
      // `find` throws 404 for an id without a restaurant, which would fail the whole list. The
      // POST below stores only ids that exist.
      const restaurant = platform.restaurants.show(platform.restaurants.find(id), {
        origin: originOf(request),
      });
      // Some callers read the entry itself, others its `restaurant`.
      return { ...restaurant, restaurant };
    }),
  }));

  users.post('/favelocations/:id', { schema: { params: ById } }, async (request) => {
    const { locationIds } = platform.saved.ofUser(requireUser(request));
    // Compares ids only, whereas `find` would also accept an `extref` or slug: 7002 works here,
    // 102 does not. A miss answers 422 and repeats the text in `errors.base`.
    const restaurant = platform.restaurants.all.find(({ id }) => `${id}` === request.params.id);
    if (!restaurant) {
      const text = 'We could not find this restaurant.';
      throw new PlatformError(422, text, { errors: { base: [text] } });
    }
    // Posting the same restaurant twice keeps one entry, so a single delete is enough to remove
    // it.
    if (!locationIds.includes(restaurant.id)) locationIds.push(restaurant.id);
    return { id: restaurant.id, name: restaurant.name };
  });

  users.delete('/favelocations/:id', { schema: { params: ById } }, async (request) => {
    const { locationIds } = platform.saved.ofUser(requireUser(request));
    remove(locationIds, (id) => `${id}` === request.params.id);
    return {};
  });
}

function favoriteRoutes(users: Server, platform: Platform): void {
  const show = (owner: User) => ({
    faves: platform.saved.ofUser(owner).favorites.map((one) => showFavorite(platform, one)),
  });

  users.get('/faves', async (request) => show(requireUser(request)));

  users.post(
    '/faves',
    { schema: { body: Type.Object({ basketid: Type.String(), description: Type.String() }) } },
    async (request) => {
      const owner = requireUser(request);
      const { basketid, description } = request.body;
      // `peek` also finds a bag that was just ordered.
      const basket = platform.baskets.peek(basketid);
      if (!basket) throw new PlatformError(404, 'We could not find this bag.');
      // `createFavorite` converts the bag and assigns an id but stores nothing; the `push` below
      // adds the result to the user's list.
      const favorite = platform.saved.createFavorite(
        platform.baskets.calculate(basket),
        description,
      );
      platform.saved.ofUser(owner).favorites.push(favorite);
      return show(owner);
    },
  );

  users.delete('/faves/:id', { schema: { params: ById } }, async (request) => {
    remove(
      platform.saved.ofUser(requireUser(request)).favorites,
      ({ id }) => `${id}` === request.params.id,
    );
    return {};
  });
}

function productRoutes(users: Server, platform: Platform): void {
  // `savedAt` comes straight from the clock without a restaurant's offset, so `datecreated` is in
  // UTC.
  users.get('/savedproducts', async (request) => ({
    savedproducts: platform.saved
      .ofUser(requireUser(request))
      .products.map(({ id, savedAt, product }) => ({
        id,
        name: product.name,
        datecreated: formatTime(savedAt),
        product,
      })),
  }));

  users.post(
    '/savedproducts',
    { schema: { body: Type.Object({ name: Type.String() }, { additionalProperties: true }) } },
    async (request) => {
      const { products } = platform.saved.ofUser(requireUser(request));
      const savedAt = platform.clock.now();
      // The whole body is kept as the product, though only `name` is required. The answer omits
      // the new id; the GET list above has it.
      products.push({ id: platform.saved.newId(), savedAt, product: request.body });
      return {};
    },
  );

  users.delete('/savedproducts/:id', { schema: { params: ById } }, async (request) => {
    remove(
      platform.saved.ofUser(requireUser(request)).products,
      ({ id }) => `${id}` === request.params.id,
    );
    return {};
  });
}

function showFavorite(platform: Platform, { id, name, restaurantId, products }: Favorite) {
  const restaurant = platform.restaurants.find(restaurantId);
  // Availability is checked on each read, so a saved line can become disabled, or enabled again,
  // later.
  const lines = products.map((line) => ({
    ...line,
    disabled: !isAvailable(platform, restaurantId, line),
  }));
  // The favorite is disabled only if all its lines are: one available line out of two keeps it
  // enabled. Without lines, `every` returns true and it counts as disabled. `online` uses the same
  // two flags as `checkTakesOrders`.
  return {
    id,
    name,
    vendorid: restaurantId,
    vendorname: restaurant.name,
    disabled: lines.every(({ disabled }) => disabled),
    online: restaurant.isavailable && restaurant.supportsonlineordering,
    products: lines,
  };
}

/**
 * Changes the list in place, because callers pass the stored list, and removes the first match
 * only.
 */
function remove<Item>(list: Item[], isMeant: (item: Item) => boolean): void {
  const index = list.findIndex(isMeant);
  // Without this check, a miss would call `splice(-1, 1)` and drop the last entry.
  if (index >= 0) list.splice(index, 1);
}
