import { Basket } from '../../basket/basket';
import { LastSessionOrder } from '../../order/last-session-order';
import { buildParts } from '../../record/base-model';
import { Restaurant } from '../../restaurant/restaurant';
import { OAuthToken } from '../../user/oauth-token';
import { User } from '../../user/user';
import type { AppState } from '../app-state/app-state';
import type { RootState } from '../root-state';

/**
 * Turns plain data from actions or storage into records, and links the selected restaurant with its
 * menu. It changes the given state in place, so linking creates no new records.
 */
export function reviveStoreModels(state: RootState): RootState {
  const { appState } = state;
  if (appState.selectedLocation) appState.selectedLocation.calendars ??= [];
  buildParts(appState, {
    selectedLocation: Restaurant,
    basket: Basket,
    authentication: User,
    authenticationOauth: OAuthToken,
    lastSessionOrder: LastSessionOrder,
  });
  linkMenu(appState);
  return state;
}

function linkMenu({ selectedLocation, selectedMenu }: AppState): void {
  if (!selectedLocation || !selectedMenu) return;
  selectedMenu.restaurant ??= selectedLocation;
  if (selectedMenu.restaurant.id === selectedLocation.id) selectedLocation.menu ??= selectedMenu;
}
