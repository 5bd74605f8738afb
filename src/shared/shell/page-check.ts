import type { Router } from '@angular/router';

/**
 * Returns a function that tells whether the guest is still on this page. They have left it as soon
 * as another navigation starts, even if they come back. A canceled navigation doesn't count, such
 * as a step back that closes a modal.
 */
export function createPageCheck(router: Router): () => boolean {
  const latest = () => (router.currentNavigation() ?? router.lastSuccessfulNavigation())?.id ?? 0;
  const first = latest();
  return () => latest() <= first;
}
