import type { DataOf } from '../record/base-model';
import type { Basket } from '../basket/basket';
import type { BasketProduct } from '../basket/basket-product';
import type { RootState } from '../state/root-state';
import { translate } from '../texts/translate';
import type { User } from '../user/user';
import { isAmong } from './own-lines';

/** An order that several people fill. Its lines are in the host's basket. */
export interface GroupOrder {
  id: string;
  /**
   * "locked" while the host pays, "confirmed" after the order was placed. Any other value means
   * open.
   */
  status: string;
  deadline: string;
  hostfullname: string;
  participants: { id: string; email: string | null }[];
  basket: DataOf<Basket>;
}

/** Whether the user started the group order and pays for it. */
export function isHost(
  user: Pick<User, 'email'> | undefined,
  groupOrder: GroupOrder | undefined,
): boolean {
  const host = groupOrder?.participants?.find(({ id }) => id === 'host');
  return !!user?.email && user.email.toLowerCase() === host?.email?.toLowerCase();
}

/**
 * Whether the guest joined someone else's group order. Only the host can change its handoff and
 * time.
 */
export function isInvited({ appState, localAppState: { groupOrder } }: RootState): boolean {
  return !!groupOrder && !isHost(appState.authentication, groupOrder);
}

/**
 * Whether the guest hosts a group order. This is also true for hosts who are signed out for now.
 */
export function isHosting({ appState, localAppState }: RootState): boolean {
  const { groupOrder, leftBehind } = localAppState;
  return isHost(appState.authentication ?? leftBehind?.by, groupOrder);
}

/** Returns the warning for a host whose bag is about to be replaced; empty for other guests. */
export function hostWarning(state: RootState): string[] {
  return isHosting(state) ? [translate('Grouporder.friends_depend_on_you')] : [];
}

/** Whether someone else's lines in the bag have this name, ignoring case and spaces. */
export function isNameTaken(name: string, { appState, localAppState }: RootState): boolean {
  const simplified = (text: string | null) => text?.trim().toLowerCase();
  return !!appState.basket?.products.some(
    (line) =>
      simplified(line.recipient) === simplified(name) && !isAmong(localAppState.ownLines, line),
  );
}

/** Returns the lines that the guest added to someone else's group order. */
export function ownGroupOrderLines(state: RootState): BasketProduct[] {
  const { appState, localAppState } = state;
  const { groupOrder, ownLines } = localAppState;
  if (!groupOrder || isHosting(state)) return [];
  return (appState.basket?.products ?? []).filter((line) => isAmong(ownLines, line));
}
