import { isMember } from '../state/persistence/belongings';
import { contactKeys } from '../user/contact-keys';
import type { User } from '../user/user';
import type { LastSessionOrder } from './last-session-order';

/**
 * Returns the last order placed on this device, if the person who uses it now may see it. A user
 * only sees their own, even if they placed it as a guest.
 */
export function visibleOrder(
  order: LastSessionOrder | undefined,
  user: User | undefined,
): LastSessionOrder | undefined {
  if (!order) return undefined;
  const isVisible = user && isMember(user) ? isPlacedBy(user, order) : !order.hasLoggedOut;
  return isVisible ? order : undefined;
}

/** Whether the user placed the order, maybe before they signed in. */
export function isPlacedBy(user: User, { paymentData }: LastSessionOrder): boolean {
  const { usertype, emailaddress, contactnumber } = paymentData ?? {};
  // Users can enter another person's contact details at checkout.
  if (usertype === 'user') return true;
  const contact = contactKeys(emailaddress, contactnumber);
  // The details are missing if the response to the payment was lost.
  if (!contact.length) return true;
  return contactKeys(user.emailaddress, user.phone).some((key) => contact.includes(key));
}
