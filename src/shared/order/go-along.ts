import { inject, Signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import type { Restaurant } from '../../core/restaurant/restaurant';
import { StoreHandle } from '../../core/state/root-state';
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
  const { selectedLocation: selected, basket } = inject(StoreHandle).appState;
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
