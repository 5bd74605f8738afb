import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { StoreHandle } from '../../core/state/root-state';

/** A link to a product opens it on the menu of the restaurant that the guest has chosen. */
export const ProductDeepLinkGuard: CanActivateFn = ({ params }) => {
  const { selectedLocation } = inject(StoreHandle).getValue().appState;
  if (!selectedLocation) return true;
  const { slug } = selectedLocation;
  return inject(Router).createUrlTree([
    '/location',
    slug,
    'menu',
    params['category'],
    params['product'],
  ]);
};
