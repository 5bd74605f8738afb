import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { OverlayService } from './overlay.service';

/** A step back in the browser closes the window on top; the page below stays. */
export const overlayBackGuard: CanActivateFn = () => !takesStepBack();

/** Guards of a page that is left come first, so they have to ask by themselves. */
export function takesStepBack(): boolean {
  const overlays = inject(OverlayService);
  const steppedBack = inject(Router).currentNavigation()?.trigger === 'popstate';
  return steppedBack && overlays.stepBack();
}
