import { readStored } from '../../core/browser-storage';
import type { LastSessionOrder } from '../../core/order/last-session-order';

/** Who has ordered, as they have told at checkout. */
export interface OrderContact {
  firstName?: string;
  lastName?: string;
  email?: string;
  phone?: string;
  /** The guest would like an account. */
  guestoptin?: boolean;
}

export function contactOf(order: LastSessionOrder | undefined): OrderContact {
  const payment = order?.paymentData;
  // After a reload in the middle of the payment, only the form of this tab remembers it.
  if (!payment?.firstname) return checkoutForm();
  return {
    firstName: payment.firstname,
    lastName: payment.lastname ?? undefined,
    email: payment.emailaddress ?? undefined,
    phone: payment.contactnumber ?? undefined,
    guestoptin: payment.guestoptin,
  };
}

function checkoutForm(): OrderContact {
  try {
    return (JSON.parse(readStored('sessionStorage', 'checkoutForm') ?? '{}') ?? {}) as OrderContact;
  } catch {
    return {};
  }
}
