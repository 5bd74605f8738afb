import { isPaymentPending } from '../payment/is-payment-pending';
import type { AppliedOffer } from '../signals/signals.service';
import type { RootState } from '../state/root-state';
import { translate } from '../texts/translate';
import type { Basket } from './basket';
import type { BasketProduct } from './basket-product';

type Lines = Pick<Basket, 'products'>;

/** Describes products, options and notes that `now` lacks. */
export function describeLostItems({ products }: Lines, now: Lines): string[] {
  const rest = [...now.products];
  return products.flatMap((line) => {
    const index = rest.findIndex(({ chainproductid }) => chainproductid === line.chainproductid);
    const [match] = index < 0 ? [] : rest.splice(index, 1);
    const kept = match ? detailsOf(match) : [];
    const lost = detailsOf(line).filter((detail) => !kept.includes(detail));
    const { name } = line;
    const details = lost.join(', ');
    if (match) return details ? translate('Order.bag_moved.without', { name, details }) : [];
    return translate('Order.bag_moved.gone', { dish: details ? `${name} (${details})` : name });
  });
}

/**
 * Adds that the order in the bag stays canceled, if the guest was modifying one. Call this before
 * clearing or replacing the bag.
 */
export function addCancellationNotice(message: string, { appState }: RootState): string {
  // While its payment is pending, the guest may have placed it again.
  const isCanceled = appState.hasReopenedOrder && !isPaymentPending(appState.basket, appState);
  return isCanceled ? `${message} ${translate('Order.reopened_is_canceled')}` : message;
}

function detailsOf({ choices, recipient, specialinstructions }: BasketProduct): string[] {
  return [...choices.map(({ name }) => name), recipient, specialinstructions ?? ''].filter(Boolean);
}

/** Describes a coupon and rewards that no longer apply. Guests know an offer by its name. */
export function describeLostDiscounts(before: Basket, now: Basket, offer?: AppliedOffer): string[] {
  const kept = discountNames(now);
  return discountNames(before)
    .filter((name) => !kept.includes(name))
    .map((name) => (name === offer?.credential_identifier ? offer.offer_short_name : name))
    .map((name) => translate('Order.coupon_lost', { name }));
}

/** Returns the coupon's code and the names of the rewards. */
export function discountNames({ coupon, appliedrewards = [] }: Basket): string[] {
  return [coupon?.couponcode ?? [], appliedrewards.map(({ label }) => label)].flat();
}
