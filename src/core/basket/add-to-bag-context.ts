/** Where a product was added to the bag. */
export const AddToBagContext = {
  PDP: 'pdp',
  CROSS_SELL: 'cross-sell',
  FAVORITES: 'favorites',
  REORDER: 'reorder',
  UPSELL: 'upsell',
  QUICK_ADD: 'quick-add',
  CART: 'cart',
} as const;

export type AddToBagContext = (typeof AddToBagContext)[keyof typeof AddToBagContext];
