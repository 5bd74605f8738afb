import type { DataOf } from '../record/base-model';
import type { Basket } from '../basket/basket';
import type { Restaurant } from '../restaurant/restaurant';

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
