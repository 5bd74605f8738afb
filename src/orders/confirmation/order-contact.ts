import type { LastSessionOrder } from '../../core/order/last-session-order';
import {
  type CheckoutContact,
  keptCheckoutContact,
} from '../../shared/forms/contact/checkout-contact';

/** Who has placed an order. */
export function contactOf(order: LastSessionOrder | undefined): CheckoutContact {
  const payment = order?.paymentData;
  // After a reload in the middle of the payment, only the form of this tab remembers it.
  if (!payment?.firstname) return keptCheckoutContact();
  return {
    firstName: payment.firstname,
    lastName: payment.lastname ?? undefined,
    email: payment.emailaddress ?? undefined,
    phone: payment.contactnumber ?? undefined,
    guestoptin: payment.guestoptin,
  };
}
