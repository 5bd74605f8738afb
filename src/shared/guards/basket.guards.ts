import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import type { Basket } from '../../core/basket/basket';
import { curbsideFieldsOf, isNeeded } from '../../core/basket/curbside-fields';
import { StoreHandle } from '../../core/state/root-state';

/** There is no bag to show without a basket: back to where the guest came from. */
export const BasketGuard: CanActivateFn = (_route, { url }) => {
  const router = inject(Router);
  const { basket, redirect, selectedLocation } = inject(StoreHandle).getValue().appState;
  // Where the last visit ended, perhaps a week ago, is no way back.
  const cameFrom = router.lastSuccessfulNavigation() && redirect;
  // At a restaurant, "/order" would begin the next order, which nobody has asked for.
  const start = selectedLocation ? '/menu' : '/order';
  const target = cameFrom && cameFrom !== url ? cameFrom : start;
  // Who steps back from the confirmation is through with that bag, and must not be sent there again.
  const next = target === '/order/confirmation' ? '/' : target;
  return basket !== undefined || router.parseUrl(next);
};

/** Curbside guests tell us first what to look for in the parking lot. */
export const CurbsideInfoGuard: CanActivateFn = () => {
  const { basket } = inject(StoreHandle).getValue().appState;
  const complete = !basket?.isCurbside() || customFieldsComplete(basket);
  return complete || inject(Router).parseUrl('/order/my-bag');
};

export function customFieldsComplete(basket: Basket): boolean {
  return !curbsideFieldsOf(basket).some((field) => !field.value && isNeeded(field));
}
