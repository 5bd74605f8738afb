import { TestBed } from '@angular/core/testing';
import { AppStateActions } from '../../api/store-actions/app-state-actions';
import type { Order } from '../../core/order/order';
import { PaymentData } from '../../core/payment/payment-data';
import type { DataOf } from '../../core/record/base-model';
import { StoreHandle } from '../../core/state/root-state';
import { bacon, fillBag } from '../../handoff/testing/fill-bag';

/**
 * Places Eva's order: bacon from Market Street, paid in store. `prepare` can change the bag first.
 */
export async function placeOrder(
  payment: DataOf<PaymentData> = {},
  prepare?: (actions: AppStateActions) => Promise<unknown>,
): Promise<Order> {
  const actions = TestBed.inject(AppStateActions);
  await fillBag(bacon);
  await prepare?.(actions);
  const { basket } = TestBed.inject(StoreHandle).getValue().appState;
  const order = await actions.checkout(
    new PaymentData({
      firstname: 'Eva',
      lastname: 'Lee',
      emailaddress: 'eva@example.com',
      contactnumber: '(217) 555-0166',
      billingaccounts: [{ billingmethod: 'cash', amount: basket!.total }],
      ...payment,
    }),
  );
  actions.clearBasket();
  return order;
}
