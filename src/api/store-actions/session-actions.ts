import { inject, Injectable } from '@angular/core';
import { Basket } from '../../core/basket/basket';
import { curbsideFieldsOf } from '../../core/basket/curbside-fields';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { CuvelLoyaltyProvider } from '../../core/loyalty/cuvel-loyalty-provider';
import { LastSessionOrder } from '../../core/order/last-session-order';
import { isPlacedBy } from '../../core/order/visible-order';
import {
  authenticate,
  basketTransfer,
  setBasket,
  setDefaultTip,
  setLastSessionOrder,
  setReopenedOrder,
  setTipPreset,
  setUnansweredChanges,
  setUnansweredPayment,
  userLoggedOut,
} from '../../core/state/app-state/app-state.actions';
import { EventStateActions } from '../../core/state/event-state/event-state.actions';
import { GenericEvent } from '../../core/state/event-state/event-payloads';
import {
  setOrderTime,
  setOrderWish,
  setWaitlistDetails,
} from '../../core/state/local-app-state/local-app-state.actions';
import { isMember } from '../../core/state/persistence/belongings';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelSSOProvider, ProfileCall } from '../../core/user/cuvel-sso-provider';
import { User } from '../../core/user/user';
import { noContact } from '../../core/waitlist/waitlist-party';
import { requireBody } from '../api-client';
import { isRejection } from '../failure';
import { LocalSignOut } from '../identity/local-sign-out';
import { loadOloIDP } from '../identity/older-clients';
import { CurrentUser } from './current-user';
import { loadBasketRebuildActions } from './lazy-loaders';
import { PendingPayment } from './pending-payment';

/** Refreshes the signed-in user, and removes their data when they leave. */
@Injectable({ providedIn: 'root' })
export class SessionActions implements LocalSignOut {
  private readonly store = inject(StoreHandle);
  private readonly environment = inject(ENVIRONMENT);
  private readonly cuvelSSOProvider = inject(CuvelSSOProvider);
  private readonly cuvelLoyaltyProvider = inject(CuvelLoyaltyProvider);
  private readonly oloIDPService = lazy(loadOloIDP);
  private readonly eventStateActions = inject(EventStateActions);
  private readonly currentUser = inject(CurrentUser);
  private readonly pendingPayment = inject(PendingPayment);
  private readonly currentBasket = lazy(() =>
    import('./current-basket').then((file) => file.CurrentBasket),
  );
  private readonly basketRebuild = lazy(loadBasketRebuildActions);

  /** Refreshes the signed-in user, with their profiles at the identity and loyalty providers. */
  async refreshCuvelUser(call?: ProfileCall): Promise<void> {
    const user = this.currentUser.get();
    if (!user) return;
    const { savedDataVersion } = this.currentUser;
    try {
      const fresh = await this.loadUser(user, call);
      // An incomplete response must not remove the user's id or phone number.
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

  private async loadUser(user: User, call?: ProfileCall): Promise<User> {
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

  /**
   * Separates the bag and the waitlist party from the account before the user logs out. Both stay
   * on this device, and the next person must not see or use the address and the contact details.
   */
  releaseBelongings(): void {
    const { waitlistDetails: party } = this.store.getValue().localAppState;
    if (party) this.store.dispatch(setWaitlistDetails({ ...party, ...noContact }));
    this.releaseBag();
    // The response to an earlier request can bring the address back.
    this.currentBasket()
      .then((current) => current.enqueue(async () => this.releaseBag()))
      .catch(() => undefined);
  }

  private releaseBag(): void {
    this.store.dispatch(setOrderWish());
    this.store.dispatch(setOrderTime());
    const { appState, localAppState } = this.store.getValue();
    const { basket } = appState;
    if (!basket || basket.isEmpty()) {
      // The next person starts with the default tip, and a modified order isn't theirs.
      this.store.dispatch(setTipPreset());
      this.store.dispatch(setDefaultTip());
      this.store.dispatch(setReopenedOrder());
    }
    // Friends still need the basket of a group order.
    if (!basket || localAppState.groupOrder) return;
    if (!this.pendingPayment.isPending) {
      this.store.dispatch(basketTransfer(withoutOwner(basket)));
    } else if (basket.deliveryaddress) {
      // The basket may already be an order, which must stay a delivery.
      this.pendingPayment.clear();
      this.store.dispatch(setBasket());
    }
  }

  /**
   * Logs the user out at their own request. Unlike an expired session, this also hides their last
   * order from the next person at this device.
   */
  async userLoggedOut(): Promise<void> {
    this.hideLastOrder();
    // The next person must not get the food of an order that the user tried to modify.
    this.store.dispatch(setUnansweredChanges());
    const cleared = this.clearAuthentication();
    this.store.dispatch(userLoggedOut());
    await cleared;
  }

  /**
   * Hides the user's last order, so that the next person at this device doesn't see their name and
   * address. An order from their account is removed, because the account still has it. An order that
   * they placed as a guest is only hidden until they sign in again.
   */
  private hideLastOrder(): void {
    const {
      authentication: user,
      lastSessionOrder: order,
      unansweredPayment,
    } = this.store.getValue().appState;
    if (order?.paymentData?.usertype === 'user') {
      this.store.dispatch(setLastSessionOrder());
    } else if (order && user && isMember(user) && isPlacedBy(user, order)) {
      const hidden = new LastSessionOrder({ ...order, hasLoggedOut: true });
      this.store.dispatch(setLastSessionOrder(hidden));
    }
    if (unansweredPayment?.userId) {
      this.store.dispatch(setUnansweredPayment({ ...unansweredPayment, hasLoggedOut: true }));
    }
  }

  /**
   * Signs the user out on this device, once: several requests can fail together and all call this.
   */
  signOut(): void {
    const { authentication, authenticationOauth } = this.store.getValue().appState;
    if (authentication || authenticationOauth) void this.clearAuthentication(true);
  }

  /** Removes the user. The bag stays, but no longer belongs to the account. */
  async clearAuthentication(skipServerLogout = false): Promise<void> {
    const user = this.currentUser.get();
    // Don't wait for the server: the next person can use the device at once.
    if (user && !skipServerLogout) this.logout(user).catch(() => undefined);
    this.currentUser.forget();
    if (this.store.getValue().appState.basket) {
      const rebuilt = this.basketRebuild().then((actions) => actions.initializeBasket());
      // If this fails, the bag stays as it is.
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

/**
 * Returns the bag without address and car, as a pickup unless the restaurant only delivers. An empty
 * bag also loses its chosen time.
 */
function withoutOwner(basket: Basket): Basket {
  const { deliveryaddress, deliverymode: mode, restaurant } = basket;
  const becomesPickup = deliveryaddress && restaurant?.hasAnyPickup();
  const car = curbsideFieldsOf(basket);
  return new Basket({
    ...basket,
    ...(basket.isEmpty() && { timemode: 'asap', timewanted: null }),
    deliverymode: becomesPickup ? 'pickup' : mode,
    deliveryaddress: undefined,
    customfields: basket.customfields?.map((field) =>
      car.includes(field) ? { ...field, value: null } : field,
    ),
    hasFormerOwner: true,
  });
}
