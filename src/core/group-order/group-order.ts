import type { DataOf } from '../record/base-model';
import type { Basket } from '../basket/basket';
import type { Restaurant } from '../restaurant/restaurant';
import type { User } from '../user/user';

/** An order that several people fill; its lines are those of the host's basket. */
export interface GroupOrder {
  id: string;
  status: 'open' | 'locked' | 'confirmed';
  deadline: string;
  hostfullname: string;
  participants: { id: string; email: string | null }[];
  restaurant: DataOf<Restaurant>;
  basket: DataOf<Basket>;
}

/** Whether the user is the one who has opened the group order and pays for it. */
export function isHost(user: User | undefined, groupOrder: GroupOrder | undefined): boolean {
  const host = groupOrder?.participants?.find(({ id }) => id === 'host');
  return Boolean(user?.email && user.email === host?.email);
}
