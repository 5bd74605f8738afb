import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import type { Basket } from '../../core/basket/basket';
import { curbsideFieldsOf, isFieldRequired } from '../../core/basket/curbside-fields';
import { StoreHandle } from '../../core/state/root-state';

/** Redirects guests without a basket to the previous page. */
export const BasketGuard: CanActivateFn = (_route, { url }) => {
  const router = inject(Router);
  const { basket, redirect, selectedLocation } = inject(StoreHandle).getValue().appState;
  // A page that was saved in an earlier visit doesn't count.
  const cameFrom = router.lastSuccessfulNavigation() && redirect;
  // If a restaurant is selected, go to its menu, because "/order" would start a new order.
  const start = selectedLocation ? '/menu' : '/order';
  const target = cameFrom && cameFrom !== url ? cameFrom : start;
  // A guest who goes back from the confirmation gets the home page, not the confirmation again.
  const next = target === '/order/confirmation' ? '/' : target;
  return basket !== undefined || router.parseUrl(next);
};

/** Requires the vehicle details of curbside guests before checkout. */
export const CurbsideInfoGuard: CanActivateFn = () => {
  const { basket } = inject(StoreHandle).getValue().appState;
  const complete = !basket?.isCurbside() || customFieldsComplete(basket);
  return complete || inject(Router).parseUrl('/order/my-bag');
};

export function customFieldsComplete(basket: Basket): boolean {
  return !curbsideFieldsOf(basket).some((field) => !field.value && isFieldRequired(field));
}
