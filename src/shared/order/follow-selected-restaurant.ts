import { inject, Signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { effectOnTop, whileOnTop } from '../shell/page-stack';
import { ToastService } from '../toasts/toast.service';

/**
 * Keeps a page in sync with the selected restaurant. If another one is selected while the page is
 * open, because another tab moved the bag, this opens the same page there.
 */
export function followSelectedRestaurant(
  shown: Signal<Restaurant | undefined>,
  pageAt: (slug: string) => string[],
): void {
  const router = inject(Router);
  const toastService = inject(ToastService);
  const { selectedLocation: selected, basket } = inject(StoreHandle).appState;
  /** False until the page's own restaurant is selected again, when a guest returns to the page. */
  let wasShown = false;

  whileOnTop(() => {
    wasShown = false;
  });
  effectOnTop(() => {
    const next = selected();
    if (shown()) wasShown = true;
    else if (next && wasShown) untracked(() => moveOn(next));
  });

  function moveOn({ id, name, slug }: Restaurant): void {
    if (basket()?.vendorid === id) {
      toastService.presentToast(escapeHtml(translate('Menu.bag_is_elsewhere', { name })));
    }
    void router.navigate(pageAt(slug), { replaceUrl: true });
  }
}
