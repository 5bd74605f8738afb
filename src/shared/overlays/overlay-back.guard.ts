import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { OverlayService } from './overlay.service';

/** The browser's back button closes the top modal instead of leaving the page. */
export const overlayBackGuard: CanActivateFn = () => !closeModalOnStepBack();

/**
 * Closes the top modal on a browser step back and returns whether there was one. Guards that decide
 * whether a page may be left run before `overlayBackGuard`, so they must call this themselves.
 */
export function closeModalOnStepBack(): boolean {
  const overlays = inject(OverlayService);
  const steppedBack = inject(Router).currentNavigation()?.trigger === 'popstate';
  return steppedBack && overlays.stepBack();
}
