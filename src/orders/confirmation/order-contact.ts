import type { LastSessionOrder } from '../../core/order/last-session-order';
import {
  type CheckoutContact,
  readCheckoutContact,
} from '../../shared/forms/contact/checkout-contact';

/** Returns the contact details of the person who placed the order. */
export function contactOf(order: LastSessionOrder | undefined): CheckoutContact {
  const payment = order?.paymentData;
  // After a reload during payment, only this tab's saved form has them.
  if (!payment?.firstname) return readCheckoutContact();
  return {
    firstName: payment.firstname,
    lastName: payment.lastname ?? undefined,
    email: payment.emailaddress ?? undefined,
    phone: payment.contactnumber ?? undefined,
    guestoptin: payment.guestoptin,
  };
}
