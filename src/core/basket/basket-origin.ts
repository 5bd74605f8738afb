/** How a basket was created. */
export const BasketOrigin = {
  NEW: 'new',
  REORDER: 'reorder',
  FAVORITE: 'favorite',
  TRANSFER: 'transfer',
} as const;

export type BasketOrigin = (typeof BasketOrigin)[keyof typeof BasketOrigin];
