export const loadBasketActions = () =>
  import('./basket-actions').then((file) => file.BasketActions);
export const loadBasketRebuildActions = () =>
  import('./basket-rebuild-actions').then((file) => file.BasketRebuildActions);
export const loadFavoriteActions = () =>
  import('./favorite-actions').then((file) => file.FavoriteActions);
export const loadLocationActions = () =>
  import('./location-actions').then((file) => file.LocationActions);
export const loadOlderAccounts = () =>
  import('./older-accounts').then((file) => file.OlderAccounts);
export const loadPlacedOrderActions = () =>
  import('./placed-order-actions').then((file) => file.PlacedOrderActions);
export const loadSessionActions = () =>
  import('./session-actions').then((file) => file.SessionActions);
