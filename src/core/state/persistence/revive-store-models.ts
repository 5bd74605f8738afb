import { Basket } from '../../basket/basket';
import { LastSessionOrder } from '../../order/last-session-order';
import { buildParts } from '../../record/base-model';
import { Restaurant } from '../../restaurant/restaurant';
import { OAuthToken } from '../../user/oauth-token';
import { User } from '../../user/user';
import type { AppState } from '../app-state/app-state';
import type { RootState } from '../root-state';

/**
 * Makes records of plain data and links those that belong together, wherever an action or the
 * storage has left that open. It works in the given state itself, so a link makes no new record.
 */
export function reviveStoreModels(state: RootState): RootState {
  const { appState } = state;
  if (appState.selectedLocation) appState.selectedLocation.calendars ??= [];
  buildParts(appState, {
    selectedLocation: Restaurant,
    authentication: User,
    authenticationOauth: OAuthToken,
    lastSessionOrder: LastSessionOrder,
  });
  linkRecords(appState);
  // After the links: a basket reads its times by the clock of its restaurant.
  buildParts(appState, { basket: Basket });
  return state;
}

function linkRecords({ basket, selectedLocation, selectedMenu }: AppState): void {
  if (!selectedLocation) return;
  const { id } = selectedLocation;
  if (selectedMenu) {
    selectedMenu.restaurant ??= selectedLocation;
    if (selectedMenu.restaurant.id === id) selectedLocation.menu ??= selectedMenu;
  }
  if (basket && basket.vendorid === id) basket.restaurant ??= selectedLocation;
}
