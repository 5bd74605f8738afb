import type { CategoryRow } from './rows.ts';

/** Categories in menu order. */
export const categories: CategoryRow[] = [
  {
    number: 11,
    name: 'Griddle',
    description: 'Pancakes, waffles and French toast, golden from the griddle.',
    metadata: { type: 'main_category', categoryWoodcut: 'griddle', featured: 'true' },
  },
  {
    number: 12,
    name: 'Eggs & Omelets',
    description:
      'Cage-free eggs the way you like them, with fresh potatoes and whatever the market had this morning.',
    metadata: { type: 'main_category', categoryWoodcut: 'eggs', featured: 'true' },
  },
  {
    number: 13,
    name: 'Benedicts',
    description: 'Poached eggs on an English muffin.',
    metadata: { type: 'main_category', featured: 'true' },
  },
  {
    number: 14,
    name: 'Bowls & Toasts',
    metadata: {
      type: 'main_category',
      'icon-active': '{origin}/images/icon-bowls-active.svg',
      'icon-inactive': '{origin}/images/icon-bowls.svg',
    },
  },
  {
    number: 15,
    name: 'Lunch',
    metadata: {
      type: 'main_category',
      availability: [{ day: 'everyday', startTime: '11:00', endTime: 'close' }],
    },
  },
  {
    number: 20,
    name: 'Harvest Specials',
    metadata: { type: 'seasonal', menuDisplayName: 'Harvest Menu' },
  },
  { number: 16, name: 'Shareables', metadata: { type: 'secondary_category' } },
  { number: 17, name: 'Sides', metadata: { type: 'secondary_category' } },
  { number: 18, name: 'Beverages', metadata: { type: 'secondary_category' } },
  { number: 19, name: 'Kids', metadata: { type: 'secondary_category' } },
  { number: 21, name: 'Shop', metadata: { type: 'secondary_category' } },
  {
    number: 25,
    name: 'Cold Drinks',
    metadata: { type: 'sub_category', parent_category: 'beverages' },
  },
  {
    number: 26,
    name: 'Hot Drinks',
    metadata: { type: 'sub_category', parent_category: 'beverages' },
  },
  // Has no type, so the menu doesn't link to it. Guests reach it by its URL.
  { number: 22, name: 'Catering' },
  { number: 23, name: 'Give Back', metadata: { type: 'donations' } },
  { number: 29, name: 'Kitchen Extras', metadata: { display: 'hidden' } },
  { number: 24, name: 'Would You Like Cutlery?', singleUse: true },
];
