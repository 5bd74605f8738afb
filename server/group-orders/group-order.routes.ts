import { Type } from 'typebox';
import { formatTime, parseTime } from '../platform/local-time.ts';
import { MaybeText } from '../platform/maybe-text.ts';
import type { Platform } from '../platform/platform.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Server } from '../platform/server.ts';
import { requireUser } from '../users/user.ts';
import type { GroupOrder } from './group-order.ts';

const ById = Type.Object({ id: Type.String() });
const NewGroupOrder = Type.Object({
  restaurantid: Type.Integer(),
  deadline: Type.String(),
  basketid: MaybeText,
});

export function groupOrderRoutes(server: Server, platform: Platform): void {
  server.put('/olo/grouporders', { schema: { body: NewGroupOrder } }, async (request) => {
    const host = requireUser(request);
    const { restaurantid, basketid } = request.body;
    const deadline = parseTime(request.body.deadline);
    if (Number.isNaN(deadline)) throw new PlatformError(400, 'There is no such time.');
    const basket = basketid
      ? platform.baskets.find(basketid)
      : platform.baskets.create(restaurantid, host);
    return showChange(platform, platform.groupOrders.create(basket, host, deadline));
  });

  server.get('/olo/grouporders/:id', { schema: { params: ById } }, async ({ params }) =>
    show(platform, platform.groupOrders.find(params.id)),
  );

  server.put(
    '/olo/grouporders/:id',
    { schema: { params: ById, body: Type.Object({ islocked: Type.Boolean() }) } },
    async (request) => {
      const groupOrder = platform.groupOrders.find(request.params.id);
      if (groupOrder.host.userId !== requireUser(request).userId) {
        throw new PlatformError(403, 'Only the host can do this.');
      }
      groupOrder.locked = request.body.islocked;
      return showChange(platform, groupOrder);
    },
  );
}

/** Returns the group order after a change, without what the host already has. */
function showChange(platform: Platform, groupOrder: GroupOrder) {
  const { id, deadline, participants, restaurant } = show(platform, groupOrder);
  return { id, deadline, participants, restaurant };
}

function show(platform: Platform, { id, host, basketId, deadline, locked }: GroupOrder) {
  const basket = platform.baskets.peek(basketId);
  if (!basket) throw new PlatformError(404, 'We could not find the bag of this group order.');
  const restaurant = platform.restaurants.find(basket.restaurantId);
  const shown = basket.orderId
    ? platform.orders.find(basket.orderId).basket
    : platform.baskets.show(basket);
  const guests = new Set(shown.products.map(({ recipient }) => recipient));
  // The host isn't a guest. Their lines have no recipient, or the host's first name.
  for (const name of ['', host.firstName]) guests.delete(name);
  return {
    id,
    status: basket.orderId ? 'confirmed' : locked ? 'locked' : undefined,
    deadline: formatTime(deadline),
    hostfullname: `${host.firstName} ${host.lastName}`,
    participants: [
      { id: 'host', email: host.email },
      ...[...guests].map((_name, index) => ({ id: `p-${index + 1}`, email: null })),
    ],
    restaurant: {
      id: restaurant.id,
      name: restaurant.name,
      utcoffset: platform.restaurants.utcOffset(restaurant),
    },
    basket: shown,
  };
}
