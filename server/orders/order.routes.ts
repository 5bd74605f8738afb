/*
 * Maps HTTP requests for placed orders to the methods of `Orders`. Each route with an order id
 * looks the order up first, and an unknown id ends in a 404 from `find`. Cancellation, arrival and
 * manual fire change the order before they read it with `show`, so that the answer has the new
 * state.
 */
import { Type } from 'typebox';
import type { Platform } from '../platform/platform.ts';
import type { Server } from '../platform/server.ts';
import { showProfile } from '../users/profile.ts';
import { deliveryOf } from './delivery.ts';
import { Firing } from './firing.ts';

const NewUser = Type.Object({ password: Type.String(), optin: Type.Optional(Type.Boolean()) });
/**
 * Shared by the routes with an id. Routes with a body spread its schema and add their own.
 */
const ById = { schema: { params: Type.Object({ id: Type.String() }) } };

/**
 * Placed orders. Anyone who knows an order's id can read and change it, because guests have no
 * account.
 */
export function orderRoutes(server: Server, platform: Platform): void {
  const find = (id: string) => platform.orders.find(id);
  const show = (id: string) => platform.orders.show(find(id));

  server.get('/olo/orders/:id', ById, async ({ params }) => show(params.id));

  server.get('/olo/orders/:id/deliverystatus', ById, async ({ params }) => ({
    deliveries: deliveryOf(platform, find(params.id)),
  }));

  server.post('/olo/orders/:id/cancel', ById, async ({ params }) => {
    platform.orders.cancel(find(params.id));
    const { id, oloid, status, iseditable } = show(params.id);
    return { id, oloid, status, iseditable };
  });

  // Answers with the new basket, not with the order, which is canceled by then.
  server.post('/olo/orders/:id/edit', ById, async ({ params, user }) =>
    platform.baskets.show(platform.orders.edit(find(params.id), user)),
  );

  server.post('/olo/orders/:id/arrival', ById, async ({ params }) => {
    find(params.id).arrived = true;
    return show(params.id);
  });

  server.post(
    '/olo/orders/byid/:id/manualfire',
    { schema: { ...ById.schema, body: Firing } },
    async ({ params, body }) => {
      // Throws if the order can't be started, so `success` is true whenever an answer is built.
      platform.orders.fire(find(params.id), body);
      return { success: true, message: '', order: show(params.id) };
    },
  );

  server.post(
    '/olo/orders/:id/createuser',
    { schema: { ...ById.schema, body: NewUser } },
    async ({ params, body }) => {
      const user = platform.orders.createUser(find(params.id), body.password, body.optin ?? false);
      // Signs the new user in at once, so the guest doesn't need a separate login.
      return showProfile(user, platform.users.signIn(user));
    },
  );

  // The real platform emails the review to the restaurant.
  for (const path of ['/reviews/notify', '/olo/reviews/notify']) {
    server.post(path, async ({ body }) => {
      platform.journal.addLog({ review: body });
      return {};
    });
  }
}
