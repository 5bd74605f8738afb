import type { DataOf } from '../record/base-model';
import type { Basket } from '../basket/basket';
import type { BasketProduct } from '../basket/basket-product';
import type { Restaurant } from '../restaurant/restaurant';
import type { RootState } from '../state/root-state';
import { translate } from '../texts/translate';
import type { User } from '../user/user';
import { isAmong } from './own-lines';

/** An order that several people fill; its lines are those of the host's basket. */
export interface GroupOrder {
  id: string;
  /** "locked" while its host pays, "confirmed" once it is placed; whatever else it says, it is open. */
  status: string;
  deadline: string;
  hostfullname: string;
  participants: { id: string; email: string | null }[];
  restaurant: DataOf<Restaurant>;
  basket: DataOf<Basket>;
}

/** Whether the user is the one who has opened the group order and pays for it. */
export function isHost(
  user: Pick<User, 'email'> | undefined,
  groupOrder: GroupOrder | undefined,
): boolean {
  const host = groupOrder?.participants?.find(({ id }) => id === 'host');
  return !!user?.email && user.email.toLowerCase() === host?.email?.toLowerCase();
}

/** Whether the guest is in somebody else's order: how and when the food is had is for its host to say. */
export function isInvited({ appState, localAppState: { groupOrder } }: RootState): boolean {
  return !!groupOrder && !isHost(appState.authentication, groupOrder);
}

/** Whether friends depend on this guest. Hosts are so, too, while they are signed out. */
export function isHosting({ appState, localAppState }: RootState): boolean {
  const { groupOrder, leftBehind } = localAppState;
  return isHost(appState.authentication ?? leftBehind?.by, groupOrder);
}

/** What a host has to read before the bag goes; nothing for others. */
export function friendsAtStake(state: RootState): string[] {
  return isHosting(state) ? [translate('Grouporder.friends_depend_on_you')] : [];
}

/** Whether food of somebody else stands in the bag under this name, however they write it. */
export function isNameTaken(name: string, { appState, localAppState }: RootState): boolean {
  const simplified = (text: string | null) => text?.trim().toLowerCase();
  return !!appState.basket?.products.some(
    (line) =>
      simplified(line.recipient) === simplified(name) && !isAmong(localAppState.ownLines, line),
  );
}

/** What the guest has put into somebody else's group order. */
export function ownFoodAmongFriends(state: RootState): BasketProduct[] {
  const { appState, localAppState } = state;
  const { groupOrder, ownLines } = localAppState;
  if (!groupOrder || isHosting(state)) return [];
  return (appState.basket?.products ?? []).filter((line) => isAmong(ownLines, line));
}
