import { TestBed } from '@angular/core/testing';
import { SignalsService } from '../../core/signals/signals.service';
import { signInDana } from '../testing/local-platform';
import { walkFlows } from './testing/walk-flows';

describe('a session', () => {
  const flows = walkFlows();

  it('leaves nothing of the last person, and the bag as a guest’s', async () => {
    const { actions } = flows;
    await signInDana();
    await actions.createBasket(7001);
    await Promise.all([
      actions.getUserAddresses(),
      actions.getUserBillingAccounts(),
      actions.getUserFavoriteLocations(),
      actions.getFavoriteOrders(),
      actions.getRecentOrders(),
    ]);
    const { addresses, billingAccounts, favoriteLocations, favoriteOrders, recent } = flows.state;
    const lists = { addresses, billingAccounts, favoriteLocations, favoriteOrders, recent };
    for (const list of Object.values(lists)) expect(list).not.toHaveLength(0);
    const basket = flows.state.basket!;

    TestBed.inject(SignalsService).setAllowLogout(true);
    await actions.userLoggedOut();

    const { state } = flows;
    for (const name of Object.keys(lists)) expect(state).toHaveProperty(name, undefined);
    expect(state).toMatchObject({ authentication: undefined, logout: true });
    expect(state.basket?.vendorid).toBe(basket.vendorid);
    expect(state.basket?.id).not.toBe(basket.id);
  });
});
