import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { ENVIRONMENT } from '../../core/config/environment';
import { StepBack } from './step-back';

const personalLists = /\/order\/(recents?|favorites|rewards?)$/;

/** Keeps pages of one tab of the installed app from opening under the URL of another tab. */
export const TabProxyGuard: CanActivateFn = (_route, { url: target }) => {
  // A guest who goes back has already been on that page.
  if (!inject(ENVIRONMENT).isMobileApp || inject(StepBack).isUnderWay()) return true;
  const router = inject(Router);
  const navController = inject(NavController);
  const { url: current } = router;
  const { state = {}, replaceUrl } = router.currentNavigation()?.extras ?? {};
  const isProxied = Object.values(state).includes('proxy');
  const proxied = { state: { by: 'proxy' }, replaceUrl };

  if (target.startsWith('/location') && current.startsWith('/order') && !isProxied) {
    void navController.navigateForward(target.replace('location', 'order'), proxied);
    return false;
  }
  if (target.includes('my-bag') && current.includes('menu') && !isProxied) {
    void navController.navigateBack(target, proxied);
    return false;
  }
  const [, list] = personalLists.exec(target) ?? [];
  if (list) {
    void navController.navigateRoot(`/home/${list}`);
    return false;
  }
  return true;
};
