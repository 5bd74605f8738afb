import { inject, Injectable, Injector } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { CuvelLoyaltyProvider } from '../../core/loyalty/cuvel-loyalty-provider';
import * as facts from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { GenericEvent } from '../../core/state/event-state/event-payloads';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { User } from '../../core/user/user';
import { LocalSignOut } from '../identity/local-sign-out';
import { OloIDPService } from '../identity/olo-idp.service';
import { CurrentUser } from './current-user';

/** All that the state knows of a person. Each of these, told without a value, empties one field. */
const personalFacts = [
  facts.authenticate,
  facts.authenticateOauth,
  facts.walletRewards,
  facts.loyaltyPoints,
  facts.loyaltyScheme,
  facts.purchasableRewards,
  facts.authenticateOauthLoyalty,
  facts.sessionmUser,
  facts.punchhUser,
  facts.cognitoUser,
  facts.pendingAccountConfirmation,
  facts.userAddresses,
  facts.userBillingAccounts,
  facts.userFavoriteLocations,
  facts.favoriteOrders,
  facts.savedProducts,
  facts.recent,
  facts.userContactOptions,
  facts.userContactDetails,
  facts.listRewards,
  facts.viewedRewards,
  facts.setPunchhChallenges,
  facts.setInboxMessages,
];

/** Keeps the signed-in user fresh, and lets go of everything of theirs when they leave. */
@Injectable({ providedIn: 'root' })
export class SessionActions implements LocalSignOut {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly cuvelLoyaltyProvider = inject(CuvelLoyaltyProvider);
  private readonly oloIDPService = inject(OloIDPService);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentUser = inject(CurrentUser);
  private readonly injector = inject(Injector);

  /** Reads the signed-in user again, with what the providers know of them. */
  async refreshCuvelUser(): Promise<void> {
    const user = this.currentUser.get();
    if (!user) return;
    try {
      const fresh = await this.read(user);
      if (this.currentUser.isStill(user)) this.store.dispatch(facts.authenticate(fresh));
    } catch (failure) {
      if (!this.environment.supportsAPIv5) void this.clearAuthentication();
      throw failure;
    }
  }

  private async read(user: User): Promise<User> {
    const { supportsAPIv5, ssoProvider } = this.environment;
    const fresh = await (supportsAPIv5
      ? this.cuvelSSOProvider.getUser(user, true)
      : this.oloIDPService.getUser(user));
    if (ssoProvider === 'OLO') return fresh;

    const idpProfile = await this.cuvelSSOProvider.getUser(user, !supportsAPIv5);
    const loyaltyProfile = await this.cuvelLoyaltyProvider
      .getLoyaltyProfile(idpProfile, '0')
      .catch(() => user.loyaltyProfile);
    return Object.assign(fresh, { idpProfile, loyaltyProfile });
  }

  async userLoggedOut(): Promise<void> {
    await this.clearAuthentication();
    // The next one at this device has no business with it. Whoever is signed out by a failure
    // may be looking at it, though.
    this.store.dispatch(facts.setLastSessionOrder());
    this.store.dispatch(facts.userLoggedOut());
  }

  signOut(): void {
    void this.clearAuthentication(true);
  }

  /** Forgets the user; what is in the bag goes on as a guest's. */
  async clearAuthentication(skipServerLogout = false): Promise<void> {
    const user = this.currentUser.get();
    if (user && !skipServerLogout) await this.logout(user).catch(() => undefined);
    for (const fact of personalFacts) this.store.dispatch(fact());
    // Where that fails, the bag stays as it is.
    if (this.store.getValue().appState.basket) await this.rebuildBasket().catch(() => undefined);
    this.eventStateActions.genericEvent(
      new GenericEvent({ event: 'logout', params: { user_id: undefined } }),
    );
  }

  private async rebuildBasket(): Promise<void> {
    // The code for baskets is loaded where there is one.
    const { BasketRebuildActions } = await import('./basket-rebuild-actions');
    await this.injector.get(BasketRebuildActions).initializeBasket();
  }

  private logout(user: User): Promise<unknown> {
    const { supportsAPIv5 } = this.environment;
    return (supportsAPIv5 ? this.cuvelSSOProvider : this.oloIDPService).logout(user);
  }
}
