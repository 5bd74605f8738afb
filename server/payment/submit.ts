/*
 * Places the order for a basket in two stages. First it checks the owner, the basket, the vehicle,
 * the contact and the payments, any of which can reject the request. Then it charges gift cards,
 * saves what the user wants to keep and stores the order. A new step that can throw belongs in the
 * first stage.
 */
import type { Basket } from '../baskets/basket.ts';
import type { Order } from '../orders/order.ts';
import type { Contact } from '../orders/stored-order.ts';
import { PlatformError } from '../platform/platform-error.ts';
import type { Platform } from '../platform/platform.ts';
import { toPhone, type User } from '../users/user.ts';
import { planCharges } from './charges.ts';
import type { Payment } from './payment.ts';

/** Turns a basket into an order. If it throws, nothing has changed. */
export function submit(
  platform: Platform,
  basketId: string,
  payment: Payment,
  caller: User | undefined,
): Order {
  const { baskets, orders, payments, saved, offers } = platform;
  // A repeated request must not charge twice.
  const submitted = baskets.peek(basketId)?.orderId;
  if (submitted) return orders.show(orders.find(submitted));

  const basket = baskets.find(basketId);
  const checkout = payments.findCheckout(payment.accessToken ?? '', basketId);
  // Only payments with an entered card number need a valid checkout token. Others may come without
  // one, and then the user is the caller or nobody.
  if (payment.card && !checkout) {
    throw new PlatformError(400, 'The payment has taken too long. Please open this page again.');
  }
  const user = caller ?? checkout?.user;
  baskets.checkOwner(basket, user);
  baskets.validate(basket);
  const shown = baskets.calculate(basket);
  checkVehicle(shown);
  const contact = contactOf(payment);
  // Uses the calculated basket, because the payments are compared with its total and subtotal.
  const plans = planCharges(platform, payment, shown, user);

  // Nothing below throws, so the order is placed completely or not at all.
  for (const plan of plans) {
    const giftCard = plan.giftCardNumber && payments.giftCards.find(plan.giftCardNumber);
    if (giftCard) payments.giftCards.charge(giftCard, plan.amount);
    // Sets the new account id on the plan before `orders.place` receives the plans. Guests have
    // nowhere to save a card, so `keep` is ignored for them.
    if (user && plan.keep) plan.accountId = saved.saveCard(user, plan.keep);
  }
  if (user && shown.deliveryaddress) saved.saveAddress(user, shown.deliveryaddress);
  const order = orders.place(basket, { owner: user, contact, charges: plans });
  if (shown.coupon) offers.markUsed(shown.coupon.couponcode);
  return orders.show(order);
}

/** Throws if the details of the car are missing for curbside, because staff have to find it. */
function checkVehicle({ deliverymode, customfields }: Basket): void {
  if (deliverymode !== 'curbside') return;
  // Fields with "other" in their label may stay empty even if they are marked as required. A value
  // of only spaces counts as empty.
  const empty = customfields.find(
    ({ label, isrequired, value }) =>
      isrequired && !value?.trim() && !label.toLowerCase().includes('other'),
  );
  if (empty) throw new PlatformError(400, `Please fill in: ${empty.label}.`);
}

function contactOf({ firstname, lastname, emailaddress, contactnumber }: Payment): Contact {
  if (!firstname?.trim() || !lastname?.trim()) {
    throw new PlatformError(400, 'Please tell us your name.');
  }
  if (!emailaddress?.includes('@')) {
    throw new PlatformError(400, 'Please tell us your e-mail address.');
  }
  const phone = toPhone(contactnumber ?? '');
  if (!phone) throw new PlatformError(400, 'Please tell us your phone number, with ten digits.');
  return { firstName: firstname, lastName: lastname, email: emailaddress, phone };
}
