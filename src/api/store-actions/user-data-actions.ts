import { inject, Injectable } from '@angular/core';
import { UserDeliveryAddress } from '../../core/order/delivery-address';
import { BillingAccount } from '../../core/payment/billing-account';
import { userAddresses, userBillingAccounts } from '../../core/state/app-state/app-state.actions';
import { OloOrderingService } from '../ordering/olo-ordering.service';
import { listAfterChange } from './list-after-change';
import { CurrentUser } from './current-user';

type Addresses = ReturnType<typeof userAddresses>;
type BillingAccounts = ReturnType<typeof userBillingAccounts>;

/** Loads and deletes the addresses and cards that a user has saved. */
@Injectable({ providedIn: 'root' })
export class UserDataActions {
  private readonly currentUser = inject(CurrentUser);
  private readonly oloOrderingService = inject(OloOrderingService);

  getUserAddresses(force = false): Promise<Addresses> {
    return this.currentUser.fetchToStore(
      (user) => this.oloOrderingService.deliveryAddresses(user, force),
      userAddresses,
    );
  }

  async deleteUserDeliveryAddress(address: UserDeliveryAddress): Promise<Addresses> {
    const deletion = this.currentUser.request((user) =>
      this.oloOrderingService.deleteDeliveryAddress(user, address),
    );
    return listAfterChange(
      deletion,
      () => this.getUserAddresses(true),
      ({ payload }) => !payload?.some(({ id }) => id === address.id),
    );
  }

  getUserBillingAccounts(): Promise<BillingAccounts> {
    return this.currentUser.fetchToStore(
      (user) => this.oloOrderingService.billingAccounts(user),
      userBillingAccounts,
    );
  }

  async deleteUserBillingAccount(account: BillingAccount): Promise<BillingAccounts> {
    const deletion = this.currentUser.request((user) =>
      this.oloOrderingService.deleteBillingAccount(user, account),
    );
    return listAfterChange(
      deletion,
      () => this.getUserBillingAccounts(),
      ({ payload }) => !payload?.some(({ accountid }) => accountid === account.accountid),
    );
  }
}
