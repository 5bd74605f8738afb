import { inject } from '@angular/core';
import { CanActivateChildFn, Router } from '@angular/router';
import { OverlayService } from './overlay.service';

/** A step back in the browser closes the window on top; the page below stays. */
export const overlayBackGuard: CanActivateChildFn = () => {
  const overlays = inject(OverlayService);
  const steppedBack = inject(Router).currentNavigation()?.trigger === 'popstate';
  return !(steppedBack && overlays.stepBack());
};
