import { readStored, writeStored } from '../../../core/browser-storage';

/** Who orders, as they have told at checkout. */
export interface CheckoutContact {
  firstName?: string;
  lastName?: string;
  email?: string;
  phone?: string;
  /** The guest would like an account. */
  guestoptin?: boolean;
}

const storageKey = 'checkoutForm';

/** For the confirmation, which greets the guest also after a reload in the middle of the payment. */
export function keepCheckoutContact(contact: CheckoutContact): void {
  writeStored('sessionStorage', storageKey, JSON.stringify(contact));
}

export function keptCheckoutContact(): CheckoutContact {
  try {
    return (JSON.parse(readStored('sessionStorage', storageKey) ?? '{}') ?? {}) as CheckoutContact;
  } catch {
    return {};
  }
}
