import type { LastSessionOrder } from '../../core/order/last-session-order';
import type { CheckoutContact } from '../../shared/forms/contact/contact-form';

/**
 * Returns the contact details of the person who placed the order. They are missing if the page was
 * reloaded during the payment.
 */
export function contactOf(
  order: LastSessionOrder | undefined,
): Partial<CheckoutContact> | undefined {
  const payment = order?.paymentData;
  if (!payment?.firstname) return undefined;
  return {
    firstName: payment.firstname,
    lastName: payment.lastname ?? undefined,
    email: payment.emailaddress ?? undefined,
    phone: payment.contactnumber ?? undefined,
    guestoptin: payment.guestoptin,
  };
}
