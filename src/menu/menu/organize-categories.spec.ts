/*
 * Runs `organizeCategories` once on a single menu and shares the resulting sections between the
 * tests, which only read them. The edge cases sit in the metadata: padded values, different letter
 * case, a hidden product, a missing type and two seasonal categories.
 */
import type { Category } from '../../core/menu/category';
import type { DataOf } from '../../core/record/base-model';
import { aMenu } from '../../core/testing/records';
import {
  organizeCategories,
  productsFor,
  shownProducts,
  subCategoriesOf,
} from './organize-categories';

/**
 * Turns `{ type: 'seasonal' }` into `[{ key: 'type', value: 'seasonal' }]`, the form in which
 * records hold metadata.
 */
const entries = (metadata: Record<string, string>) =>
  Object.entries(metadata).map(([key, value]) => ({ key, value }));
const names = (records: { name: string }[] = []) => records.map(({ name }) => name);

describe('the sections of the menu', () => {
  const menu = aMenu({
    categories: [
      {
        name: 'Drinks',
        metadata: entries({ type: 'secondary_category' }),
        products: [
          { name: 'Tea', metadata: entries({ lifestyles: ' vegan ' }) },
          { name: 'Old Tea', metadata: entries({ hide_in_menu: 'true', lifestyles: 'vegan' }) },
          { name: 'Latte', metadata: entries({ lifestyles: 'Vegan' }) },
        ],
        subCategories: [
          {
            name: 'Juices',
            products: [{ name: 'Beet', metadata: entries({ lifestyles: 'vegan' }) }],
          },
        ],
      } as DataOf<Category>,
      {
        name: 'Cold Drinks',
        metadata: entries({ type: 'sub_category', parent_category: 'drinks' }),
      },
      { name: 'Iced', metadata: entries({ type: 'sub_category', parent_category: 'Drinks' }) },
      { name: 'Eggs', metadata: entries({ type: ' main_category ' }) },
      { name: 'Spring', metadata: entries({ type: 'seasonal', menuDisplayName: 'Spring Menu' }) },
      { name: 'Harvest', metadata: entries({ type: 'seasonal' }) },
      { name: 'Catering' },
    ],
  });
  const sections = organizeCategories(menu);
  const [drinks] = sections.secondaryCategories;

  // Of two seasonal categories the last one wins, so Harvest leads and Spring stays only in
  // `categories`. Drinks comes first in the menu but last here, because secondary categories
  // follow main ones. The menu keeps the name Harvest, since renaming makes a copy.
  it('follow the metadata, and start with the renamed seasonal category', () => {
    expect(names(sections.allCategories)).toEqual(['Seasonal Menu', 'Eggs', 'Drinks']);
    expect(sections.seasonalCategory?.slug).toBe('harvest');
    expect(names(sections.categories)).toContain('Spring Menu');
    expect(names(menu.categories)).toContain('Harvest');
  });

  // Only the parent's name is lowered before comparing, so "Drinks" in the metadata of Iced
  // doesn't equal "drinks".
  it('include nested categories and those that name their parent in lower case', () => {
    expect(names(subCategoriesOf(drinks!, sections))).toEqual(['Juices', 'Cold Drinks']);
  });

  // The padded " vegan " of Tea matches, but "Vegan" of Latte doesn't. Juices forms its own entry,
  // and categories without a match are dropped.
  it('show hidden products only if a lifestyle filter matches them', () => {
    expect(names(shownProducts(drinks!))).toEqual(['Tea', 'Latte']);
    expect(productsFor('vegan', sections).map(({ products }) => names(products))).toEqual([
      ['Tea', 'Old Tea'],
      ['Beet'],
    ]);
  });
});
