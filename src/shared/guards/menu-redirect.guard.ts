import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router } from '@angular/router';
import { StoreHandle } from '../../core/state/root-state';
import { menuPage } from '../shell/menu-page';

/** "The menu" is that of the restaurant that the guest has chosen; without one, there is one to find. */
export const MenuRedirectGuard: CanActivateFn = () => {
  const router = inject(Router);
  const { selectedLocation } = inject(StoreHandle).getValue().appState;
  if (selectedLocation) {
    const menu = router.createUrlTree(menuPage(selectedLocation.slug));
    return new RedirectCommand(menu, { state: { resetSelectedCategory: true } });
  }
  const state = router.url === '/order' ? { proxy: 'proxy' } : undefined;
  return new RedirectCommand(router.parseUrl('/location'), { state });
};
