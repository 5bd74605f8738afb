import type { Basket } from '../basket/basket';
import type { AppState } from '../state/app-state/app-state';

/** Whether a payment for the basket has been sent, but its result isn't known yet. */
export function isPaymentPending(
  basket: Basket | undefined,
  { unansweredPayment }: AppState,
): boolean {
  return !!basket && basket.id === unansweredPayment?.basketId;
}
