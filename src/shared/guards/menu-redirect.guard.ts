import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Router } from '@angular/router';
import { StoreHandle } from '../../core/state/root-state';
import { menuPage, restaurantOfMenu } from '../shell/menu-page';

/** Opens the menu of the current restaurant, or the restaurant finder if there is none. */
export const MenuRedirectGuard: CanActivateFn = () => {
  const router = inject(Router);
  const restaurant = restaurantOfMenu(inject(StoreHandle).getValue());
  if (restaurant) {
    const menu = router.createUrlTree(menuPage(restaurant.slug));
    return new RedirectCommand(menu, { state: { resetSelectedCategory: true } });
  }
  const state = router.url === '/order' ? { proxy: 'proxy' } : undefined;
  return new RedirectCommand(router.parseUrl('/location'), { state });
};
