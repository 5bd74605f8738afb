import { readStored } from '../../api/browser-storage';
import type { LastSessionOrder } from '../../core/order/last-session-order';

/** Who has ordered, as they have told at checkout. */
export interface OrderContact {
  firstName?: string | null;
  lastName?: string | null;
  email?: string | null;
  phone?: string | null;
  /** The guest would like an account. */
  guestoptin?: boolean;
}

/** After a reload in the middle of the payment, only the form of this tab remembers it. */
export function contactOf(order: LastSessionOrder | undefined): OrderContact {
  const payment = order?.paymentData;
  const form = checkoutForm();
  return {
    firstName: payment?.firstname ?? form.firstName,
    lastName: payment?.lastname ?? form.lastName,
    email: payment?.emailaddress ?? form.email,
    phone: payment?.contactnumber ?? form.phone,
    guestoptin: payment?.guestoptin || form.guestoptin,
  };
}

function checkoutForm(): OrderContact {
  try {
    return (JSON.parse(readStored('sessionStorage', 'checkoutForm') ?? '{}') ?? {}) as OrderContact;
  } catch {
    return {};
  }
}
