import { inject } from '@angular/core';
import { CanDeactivateFn, NavigationSkipped, Router } from '@angular/router';
import { StoreHandle } from '../core/state/root-state';
import { closeModalOnStepBack } from '../shared/overlays/overlay-back.guard';
import { OverlayService } from '../shared/overlays/overlay.service';

/**
 * Asks before the guest goes back from checkout to the bag, which clears the payment section.
 */
export const BagLeaveGuard: CanDeactivateFn<{ hasUnsavedInput: boolean }> = (
  page,
  _route,
  _state,
  { url },
) => {
  if (closeModalOnStepBack()) return false;
  const { appState, localAppState } = inject(StoreHandle).getValue();
  const { basket } = appState;
  if (url !== '/order/my-bag' || !basket || basket.isEmpty() || !page.hasUnsavedInput) return true;
  // The busy screen would cover the question, and the order may already be submitted.
  if (localAppState.loading) return false;

  const overlays = inject(OverlayService);
  // If the guest goes forward again, close the question.
  const steps = inject(Router).events.subscribe((event) => {
    if (event instanceof NavigationSkipped) overlays.stepBack();
  });
  return overlays
    .confirm({
      title: 'Alert_Action.go_back_to_bag.title',
      description: 'Alert_Action.go_back_to_bag.description',
      okButtonText: 'Alert_Action.go_back_to_bag.buttonLabel',
      cancelButtonText: 'Alert_Action.go_back_to_bag.closeButton',
    })
    .finally(() => steps.unsubscribe());
};
