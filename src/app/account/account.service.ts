/*
 * Asks the guest to confirm, ends the session, leaves a page that needs a signed-in guest, then
 * clears the filter and the group order. The session code sits behind a dynamic import, which
 * keeps it out of this file's own bundle.
 */
import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { lazy } from '../../core/lazy';
import { SignalsService } from '../../core/signals/signals.service';
import { OverlayService } from '../overlays/overlay.service';
import { LocalAppStateActions } from '../state/local-app-state-actions';

/** Pages that a guest who is not signed in has no use for. */
const personalPages = /\/(signup|rewards|settings)$/;

/** The one entry point to signing in and out. */
@Injectable({ providedIn: 'root' })
export class AccountService {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly signalsService = inject(SignalsService);
  private readonly sessionActions = lazy(() =>
    import('../../api/store-actions/session-actions').then((file) => file.SessionActions),
  );
  private readonly localAppStateActions = inject(LocalAppStateActions);

  async handleOnLogout(): Promise<void> {
    const confirmed = await this.overlays.ask({
      title: 'Alert_Action.Logout.title',
      description: 'Alert_Action.Logout.description',
      okButtonText: 'Alert_Action.Logout.buttonLabel',
      cancelButtonText: 'Alert_Action.Logout.closeButton',
    });
    // Saying no ends here, before any state has changed.
    if (!confirmed) return;

    this.signalsService.setAllowLogout(true);
    // The inner await gets the service, the outer one the end of the logout. If either fails, the
    // steps below don't run, so page, filter and group order stay as they are.
    await (await this.sessionActions()).userLoggedOut();
    // Not awaited, so the state below is cleared without waiting for the new page.
    if (personalPages.test(this.router.url)) void this.router.navigateByUrl('/home');
    this.localAppStateActions.setFilter(null);
    this.localAppStateActions.clearGroupOrder();
  }
}
