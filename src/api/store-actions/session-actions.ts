import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { CuvelLoyaltyProvider } from '../../core/loyalty/cuvel-loyalty-provider';
import {
  authenticate,
  setLastSessionOrder,
  setUnansweredPayment,
  userLoggedOut,
} from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { GenericEvent } from '../../core/state/event-state/event-payloads';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelSSOProvider, ProfileCall } from '../../core/user/cuvel-sso-provider';
import { User } from '../../core/user/user';
import { requireBody } from '../api-client';
import { isRejection } from '../failure';
import { LocalSignOut } from '../identity/local-sign-out';
import { loadOloIDP } from '../identity/older-clients';
import { CurrentUser } from './current-user';

/** Keeps the signed-in user fresh, and lets go of everything of theirs when they leave. */
@Injectable({ providedIn: 'root' })
export class SessionActions implements LocalSignOut {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly cuvelLoyaltyProvider = inject(CuvelLoyaltyProvider);
  private readonly oloIDPService = lazy(loadOloIDP);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentUser = inject(CurrentUser);
  private readonly basketRebuild = lazy(() =>
    import('./basket-rebuild-actions').then((file) => file.BasketRebuildActions),
  );

  /** Reads the signed-in user again, with what the providers know of them. */
  async refreshCuvelUser(call?: ProfileCall): Promise<void> {
    const user = this.currentUser.get();
    if (!user) return;
    const { savedDataVersion } = this.currentUser;
    try {
      const fresh = await this.read(user, call);
      // Half an answer would make a stranger of them.
      requireBody(fresh, ...(['userguid', 'phone'] as const).filter((field) => user[field]));
      if (savedDataVersion !== this.currentUser.savedDataVersion)
        return await this.refreshCuvelUser(call);
      if (this.currentUser.isStillSignedIn(user)) this.store.dispatch(authenticate(fresh));
    } catch (failure) {
      const isUnknown = !this.environment.supportsAPIv5 && isRejection(failure);
      if (isUnknown && this.currentUser.isStillSignedIn(user)) void this.clearAuthentication();
      throw failure;
    }
  }

  private async read(user: User, call?: ProfileCall): Promise<User> {
    const { supportsAPIv5, ssoProvider } = this.environment;
    const fresh = await (supportsAPIv5
      ? this.cuvelSSOProvider.getUser(user, true, call)
      : (await this.oloIDPService()).getUser(user));
    if (ssoProvider === 'OLO') return fresh;

    const idpProfile = supportsAPIv5
      ? new User({ ...fresh })
      : await this.cuvelSSOProvider.getUser(user, true, call);
    const loyaltyProfile = await this.cuvelLoyaltyProvider
      .getLoyaltyProfile(idpProfile, '0')
      .catch(() => user.loyaltyProfile);
    return Object.assign(fresh, { idpProfile, loyaltyProfile });
  }

  /** For a guest who wants it so: whom the server signs out keeps their last order here. */
  async userLoggedOut(): Promise<void> {
    this.leaveOrders();
    await this.clearAuthentication();
    this.store.dispatch(userLoggedOut());
  }

  /** Members find them in their account, and whoever is here next reads no name and address. */
  private leaveOrders(): void {
    const { lastSessionOrder, unansweredPayment } = this.store.getValue().appState;
    if (lastSessionOrder?.paymentData?.usertype === 'user') {
      this.store.dispatch(setLastSessionOrder());
    }
    if (unansweredPayment?.userId) {
      this.store.dispatch(setUnansweredPayment({ ...unansweredPayment, hasLoggedOut: true }));
    }
  }

  /** Several requests can fail together, and each of them ends up here. */
  signOut(): void {
    const { authentication, authenticationOauth } = this.store.getValue().appState;
    if (authentication || authenticationOauth) void this.clearAuthentication(true);
  }

  /** Forgets the user; what is in the bag goes on as a guest's. */
  async clearAuthentication(skipServerLogout = false): Promise<void> {
    const user = this.currentUser.get();
    // The next one at this device need not wait for the server to forget, too.
    if (user && !skipServerLogout) this.logout(user).catch(() => undefined);
    this.currentUser.forget();
    if (this.store.getValue().appState.basket) {
      const rebuilt = this.basketRebuild().then((actions) => actions.initializeBasket());
      // Without a connection the bag stays as it is.
      await rebuilt.catch(() => undefined);
    }
    this.eventStateActions.genericEvent(
      new GenericEvent({ event: 'logout', params: { user_id: undefined } }),
    );
  }

  private async logout(user: User): Promise<unknown> {
    const { supportsAPIv5 } = this.environment;
    return (supportsAPIv5 ? this.cuvelSSOProvider : await this.oloIDPService()).logout(user);
  }
}
