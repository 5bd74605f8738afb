import type { LocalTime } from '../platform/local-time.ts';
import { PlatformError } from '../platform/platform-error.ts';

/** The card details that the server may store. */
export interface Card {
  cardtype: string;
  cardsuffix: string;
}

const brands: Record<string, string> = {
  3: 'Amex',
  4: 'Visa',
  5: 'Mastercard',
  6: 'Discover',
};

/**
 * Errors of the test cards, by last four digits. The app highlights the fields that these texts
 * mention.
 */
const cardErrors: Record<string, string> = {
  '0002': 'Your card was declined.',
  '0003': 'This card has expired.',
  '0004': 'The CVV does not match.',
  '0005': 'The zip code does not match.',
};

/** Returns undefined if this isn't a card number. */
export function cardOf(number: string): Card | undefined {
  const digits = number.replace(/[\s-]/g, '');
  const cardtype = brands[digits[0] ?? ''];
  return cardtype && /^\d{13,19}$/.test(digits)
    ? { cardtype, cardsuffix: digits.slice(-4) }
    : undefined;
}

export function checkCard({ cardsuffix }: Card): void {
  const message = cardErrors[cardsuffix];
  if (message) throw new PlatformError(400, message);
}

/**
 * Throws if a card has expired. It's valid until the end of the month `expires`, such as "2029-05".
 */
export function checkExpiry(expires: string, today: LocalTime): void {
  if (!/^\d{4}-(0[1-9]|1[0-2])$/.test(expires) || expires < monthOf(today)) {
    throw new PlatformError(400, 'This card has expired.');
  }
}

export function monthOf(time: LocalTime): string {
  return new Date(time).toISOString().slice(0, 7);
}
