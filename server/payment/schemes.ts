/*
 * Builds the list of payment methods that a restaurant offers, each with its entry fields and the
 * user's saved accounts of that type. The restaurant's settings decide whether paying in store and
 * wallets appear at all, and how the credit card entry is set up.
 */
import type { Platform } from '../platform/platform.ts';
import type { User } from '../users/user.ts';
import { accountsOf } from './account.ts';

const unsupported = { supportsfulladdresscollection: false, supportssaveonfile: false };
const numberField = { name: 'number', type: 'number', isMandatory: true };

/** Returns the restaurant's payment methods in display order. */
export function schemesAt(platform: Platform, restaurantId: number, user: User | undefined) {
  const { payment } = platform.restaurants.find(restaurantId).house;
  const accounts = accountsOf(platform, user);
  // `more` is spread last, so that it can replace the defaults above it, such as `fields`. Saved
  // accounts appear under a method only if their `accounttype` equals its `type` exactly.
  const scheme = (id: number, name: string, type: string, more: object = {}) => ({
    id,
    name,
    type,
    ...unsupported,
    cancheckbalance: false,
    supportsolopay: false,
    billingsettings: [],
    fields: [],
    accounts: accounts.filter(({ accounttype }) => accounttype === type),
    ...more,
  });

  return [
    scheme(11, 'Credit Card', 'creditcard', {
      supportsfulladdresscollection: payment.fullBillingAddress,
      supportssaveonfile: true,
      supportsolopay: payment.supportsOloPay,
      fields: [{ ...numberField, label: 'Card Number', minlength: 13, maxlength: 19 }],
    }),
    scheme(12, 'Mornvale Gift Cards', 'giftcard', {
      supportssaveonfile: true,
      cancheckbalance: true,
      fields: [
        { ...numberField, label: 'Gift Card Number', minlength: 16, maxlength: 16 },
        { ...numberField, name: 'pin', label: 'PIN', minlength: 3, maxlength: 3 },
      ],
    }),
    ...(payment.payInStore ? [scheme(13, 'Pay In Store', 'payinstore')] : []),
    scheme(16, 'Meal Plan', 'prepaid'),
    ...(payment.wallets
      ? [scheme(14, 'Apple Pay', 'external'), scheme(15, 'Google Pay', 'external')]
      : []),
  ];
}
