import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import type { Basket } from '../../core/basket/basket';
import { curbsideFieldsOf, isFieldRequired } from '../../core/basket/curbside-fields';
import { StoreHandle } from '../../core/state/root-state';
import { StepBack } from '../shell/step-back';

/**
 * Redirects guests without a basket to the previous page, and guests who go back after an order to
 * the home page.
 */
export const BasketGuard: CanActivateFn = (_route, { url }) => {
  const router = inject(Router);
  const { basket, redirect, selectedLocation } = inject(StoreHandle).getValue().appState;
  // A page that was saved in an earlier visit doesn't count.
  const cameFrom = router.lastSuccessfulNavigation() && redirect;
  // If a restaurant is selected, go to its menu, because "/order" would start a new order.
  const start = selectedLocation ? '/menu' : '/order';
  const target = cameFrom && cameFrom !== url ? cameFrom : start;
  // After an order, browsers create a new, empty bag. The home page shows the order instead.
  const isFromOrder = target === '/order/confirmation';
  const isOrdered = isFromOrder && basket?.isEmpty() && inject(StepBack).isUnderWay();
  return (basket && !isOrdered) || router.parseUrl(isFromOrder ? '/' : target);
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
