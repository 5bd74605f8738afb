import { Basket } from '../basket/basket';
import { PaymentData } from '../payment/payment-data';
import { BaseModel, DataOf } from '../record/base-model';
import { Order } from './order';

/** The part of a payment that is stored with the order: who paid and how, but no card data. */
export interface SavedPayment {
  firstname: string | null;
  lastname: string | null;
  emailaddress: string | null;
  contactnumber: string | null;
  usertype: string;
  billingmethod: string;
  guestoptin: boolean;
  billingaccounts: { billingmethod: string; amount: number | null; saveonfile: boolean }[];
}

/** The last placed order, with its basket and payment. */
export class LastSessionOrder extends BaseModel {
  paymentData: SavedPayment | null = null;
  orderResponse: Order | null = null;
  basket: Basket | null = null;
  /**
   * The guest signed in after the order and has logged out since. The order is hidden until they
   * sign in again.
   */
  declare hasLoggedOut?: boolean;

  constructor(data: DataOf<LastSessionOrder>) {
    super();
    this.initialize(data, { basket: Basket, paymentData: PaymentData, orderResponse: Order });
  }
}

/** Whether the order was created from this basket. */
export function isOrderOf(
  basket: Basket | undefined,
  order: LastSessionOrder | undefined,
): boolean {
  return !!basket && basket.id === order?.basket?.id;
}
