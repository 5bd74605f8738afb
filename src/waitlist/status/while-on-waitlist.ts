import { effect, inject } from '@angular/core';
import { Router } from '@angular/router';
import { StoreHandle } from '../../core/state/root-state';
import { isListed } from '../../core/waitlist/waitlist-party';
import { whileOnTop } from '../../shared/shell/page-stack';

/** `whileOnTop()` for status pages of the party. Opens the form once the party is gone. */
export function whileOnWaitlist(enter: Parameters<typeof whileOnTop>[0]): void {
  const router = inject(Router);
  const party = inject(StoreHandle).localAppState.waitlistDetails;
  const isOnTop = whileOnTop(enter);
  effect(() => {
    if (isOnTop() && !isListed(party())) {
      void router.navigateByUrl('/waitlist/form', { replaceUrl: true });
    }
  });
}
