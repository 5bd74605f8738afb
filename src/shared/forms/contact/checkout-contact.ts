import { readStored, writeStored } from '../../../core/browser-storage';

/** Who orders, as they have told at checkout. */
export interface CheckoutContact {
  firstName?: string;
  lastName?: string;
  email?: string;
  phone?: string;
  /** The guest would like an account. */
  guestoptin?: boolean;
  /** The bag that a guest has told it for: the next one may be somebody else's. */
  basketId?: string;
}

const storageKey = 'checkoutForm';

/** For guests who come back after a reload, at checkout and where they are thanked for the order. */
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
