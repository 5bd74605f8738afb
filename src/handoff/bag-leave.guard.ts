import { inject } from '@angular/core';
import { CanDeactivateFn, NavigationSkipped, Router } from '@angular/router';
import { StoreHandle } from '../core/state/root-state';
import { takesStepBack } from '../shared/overlays/overlay-back.guard';
import { OverlayService } from '../shared/overlays/overlay.service';

/** Whoever goes back from checkout to the bag loses what is entered there: better ask first. */
export const BagLeaveGuard: CanDeactivateFn<{ isFilledIn: boolean }> = (
  page,
  _route,
  _state,
  { url },
) => {
  if (takesStepBack()) return false;
  const { appState, localAppState } = inject(StoreHandle).getValue();
  const { basket } = appState;
  if (url !== '/order/my-bag' || !basket || basket.isEmpty() || !page.isFilledIn) return true;
  // Nobody could answer under the busy screen, and the order may be on its way.
  if (localAppState.loading) return false;

  const overlays = inject(OverlayService);
  // A step forward again takes the step back, and with it the question.
  const steps = inject(Router).events.subscribe((event) => {
    if (event instanceof NavigationSkipped) overlays.stepBack();
  });
  return overlays
    .ask({
      title: 'Alert_Action.go_back_to_bag.title',
      description: 'Alert_Action.go_back_to_bag.description',
      okButtonText: 'Alert_Action.go_back_to_bag.buttonLabel',
      cancelButtonText: 'Alert_Action.go_back_to_bag.closeButton',
    })
    .finally(() => steps.unsubscribe());
};
