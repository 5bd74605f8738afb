/*
 * Checks search, handoff filter and random choice against one shared menu, comparing products by
 * ID.
 */
import { aMenu } from '../core/testing/records';
import { filterCategories, getRandomizedProducts, searchProducts } from './product-lists';

const menu = aMenu({
  categories: [
    {
      name: 'Eggs',
      products: [
        { id: 1, name: 'Steak & Eggs', unavailablehandoffmodes: ['curbside'] },
        { id: 2, name: 'Omelet', description: 'With steak on the side' },
        { id: 3, name: 'Frittata', metadata: [{ key: 'ordering-tag', value: 'Brunch' }] },
        { id: 4, name: 'Scramble' },
      ],
    },
    { name: 'Gifts', products: [{ id: 5, name: 'Card', unavailablehandoffmodes: ['curbside'] }] },
  ],
});
const ids = (products: { id: number }[]) => products.map(({ id }) => id);

describe('other lists of products', () => {
  // "STEAK" matches a name and a description. "brunch  card " matches a tag and a name as separate
  // words, and blank input finds nothing rather than everything.
  it.each([
    { term: 'STEAK', found: [1, 2] },
    { term: 'brunch  card ', found: [3, 5] },
    { term: ' ', found: [] },
  ])('finds $found for "$term"', ({ term, found }) => {
    expect(ids(searchProducts(term, menu))).toEqual(found);
  });

  // Gifts loses its only product, so the whole category disappears.
  it('leave out what cannot be had in a handoff mode', () => {
    const [eggs, ...others] = filterCategories(menu, 'curbside');
    expect(ids(eggs!.products)).toEqual([2, 3, 4]);
    expect(others).toEqual([]);
  });

  // The choice is random, so only distinct IDs are counted: a repeated product would shrink the
  // set.
  it('take no product twice', () => {
    expect(new Set(ids(getRandomizedProducts(menu, menu.categories[0]))).size).toBe(3);
  });
});
