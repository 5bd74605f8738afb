import type { Router } from '@angular/router';

/**
 * Returns a function that tells whether the guest is still on this page. They have left it as soon
 * as another navigation has started, even if they came back since.
 */
export function createPageCheck(router: Router): () => boolean {
  const latest = () => (router.currentNavigation() ?? router.lastSuccessfulNavigation())?.id ?? 0;
  const first = latest();
  return () => latest() <= first;
}
