// Flows that several places need, though few visits do. Each is loaded when it is first asked for:
// `basketActions = lazy(loadBasketActions)`.
export const loadBasketActions = () =>
  import('./store-actions/basket-actions').then((file) => file.BasketActions);
export const loadFavoriteActions = () =>
  import('./store-actions/favorite-actions').then((file) => file.FavoriteActions);
export const loadLocationActions = () =>
  import('./store-actions/location-actions').then((file) => file.LocationActions);
export const loadOlderAccounts = () =>
  import('./store-actions/older-accounts').then((file) => file.OlderAccounts);
export const loadPlacedOrderActions = () =>
  import('./store-actions/placed-order-actions').then((file) => file.PlacedOrderActions);
export const loadSessionActions = () =>
  import('./store-actions/session-actions').then((file) => file.SessionActions);
