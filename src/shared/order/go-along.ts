import { inject, Signal, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';
import { effectOnTop, whileOnTop } from '../shell/page-stack';
import { ToastService } from '../toasts/toast.service';

/**
 * For pages that show one restaurant while it is selected. Another one can be selected over them:
 * the bag was taken there in another tab. The guest then goes along, to the same page there.
 */
export function goAlongWithBag(
  shown: Signal<Restaurant | undefined>,
  pageAt: (slug: string) => string[],
): void {
  const router = inject(Router);
  const toastService = inject(ToastService);
  const selectors = inject(AppStateSelectors);
  const selected = toSignal(selectors.selectedLocation);
  const basket = toSignal(selectors.basket);
  /** Whoever comes back to the page from another restaurant has it selected again first. */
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
