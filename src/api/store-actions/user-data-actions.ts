/*
 * Links the ordering service to the store for a user's saved addresses and cards. Each method
 * gives CurrentUser a request that takes the user, plus a function that makes the store action.
 * Loads pass the action creator itself, while deletions pass a callback that builds the action
 * from the list in the store, minus the deleted entry.
 */
import { inject, Injectable } from '@angular/core';
import { UserDeliveryAddress } from '../../core/order/delivery-address';
import { BillingAccount } from '../../core/payment/billing-account';
import { userAddresses, userBillingAccounts } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { CurrentUser } from './current-user';

type Addresses = ReturnType<typeof userAddresses>;
type BillingAccounts = ReturnType<typeof userBillingAccounts>;

/** Loads and deletes the addresses and cards that a user has saved. */
@Injectable({ providedIn: 'root' })
export class UserDataActions {
  private readonly store = inject(StoreHandle);
  private readonly currentUser = inject(CurrentUser);
  private readonly oloOrderingService = inject(OloOrderingService);

  /**
   * `force` goes unchanged to the ordering service; the cards below have no such switch.
   */
  getUserAddresses(force = false): Promise<Addresses> {
    return this.currentUser.fetchToStore(
      (user) => this.oloOrderingService.deliveryAddresses(user, force),
      userAddresses,
    );
  }

  deleteUserDeliveryAddress(address: UserDeliveryAddress): Promise<Addresses> {
    return this.currentUser.deleteFromStore(
      (user) => this.oloOrderingService.deleteDeliveryAddress(user, address),
      () => {
        // Read inside the callback, so the filter works on the list as it is when the action is
        // built, not when the deletion was requested. With ids 1, 2 and 3 and address 2, ids 1 and
        // 3 remain.
        const { addresses } = this.store.getValue().appState;
        return userAddresses(addresses?.filter(({ id }) => id !== address.id));
      },
    );
  }

  getUserBillingAccounts(): Promise<BillingAccounts> {
    return this.currentUser.fetchToStore(
      (user) => this.oloOrderingService.billingAccounts(user),
      userBillingAccounts,
    );
  }

  deleteUserBillingAccount({ accountid }: BillingAccount): Promise<BillingAccounts> {
    return this.currentUser.deleteFromStore(
      (user) => this.oloOrderingService.deleteBillingAccount(user, accountid),
      () => {
        // If no cards are in the store, the optional call passes on undefined, not an empty list.
        const { billingAccounts } = this.store.getValue().appState;
        return userBillingAccounts(billingAccounts?.filter((one) => one.accountid !== accountid));
      },
    );
  }
}
