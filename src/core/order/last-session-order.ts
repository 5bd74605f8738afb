import { Basket } from '../basket/basket';
import { PaymentData } from '../payment/payment-data';
import { BaseModel, DataOf } from '../record/base-model';
import { Order } from './order';

/** What is kept of a payment: who has paid, and how; never with what. */
export interface KeptPayment {
  firstname: string | null;
  lastname: string | null;
  emailaddress: string | null;
  contactnumber: string | null;
  usertype: string;
  billingmethod: string;
  guestoptin: boolean;
  billingaccounts: { billingmethod: string; amount: number | null; saveonfile: boolean }[];
}

/** The order placed last, with the basket that it was and how it was paid. */
export class LastSessionOrder extends BaseModel {
  paymentData: KeptPayment | null = null;
  orderResponse: Order | null = null;
  basket: Basket | null = null;

  constructor(data: DataOf<LastSessionOrder>) {
    super();
    this.initialize(data, { basket: Basket, paymentData: PaymentData, orderResponse: Order });
  }
}

/** Whether it is what the basket has become. */
export function isOrderOf(
  basket: Basket | undefined,
  order: LastSessionOrder | undefined,
): boolean {
  return !!basket && basket.id === order?.basket?.id;
}
