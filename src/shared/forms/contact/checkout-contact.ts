import { readStored, writeStored } from '../../../core/browser-storage';

/** The contact details that a guest entered at checkout. */
export interface CheckoutContact {
  firstName?: string;
  lastName?: string;
  email?: string;
  phone?: string;
  /** Whether the guest wants an account. */
  guestoptin?: boolean;
  /** The basket for which the guest entered them. The next basket may be another person's. */
  basketId?: string;
}

const storageKey = 'checkoutForm';

/** Saves the contact for checkout and the confirmation, in case the guest reloads the page. */
export function saveCheckoutContact(contact: CheckoutContact): void {
  writeStored('sessionStorage', storageKey, JSON.stringify(contact));
}

export function readCheckoutContact(): CheckoutContact {
  try {
    return (JSON.parse(readStored('sessionStorage', storageKey) ?? '{}') ?? {}) as CheckoutContact;
  } catch {
    return {};
  }
}
