/*
 * Checks the lookups over a menu tree and over basket lines. One small menu has a product at each
 * of two levels, which shows where the product search and the category search differ. The basket
 * cases vary one thing per line: extra choices, order or quantity.
 */
import { findProduct } from '../basket/basket-search';
import { DataOf } from '../record/base-model';
import { aLine, aMenu, aProduct } from '../testing/records';
import { Category } from './category';
import {
  findCategoryById,
  findOptionByProperty,
  findProductByProperty,
  findProductCategoryById,
} from './menu-search';
import { OptionGroup } from './option-group';

describe('searching a menu', () => {
  const vegan = [
    { key: 'nutritional-icon-1', value: 'vegan' },
    { key: 'nutritional-icon-2', value: 'keto' },
  ];
  const menu = aMenu({
    categories: [
      {
        id: 1,
        name: 'Beverages',
        products: [aProduct({ id: 11 })],
        subCategories: [
          { id: 2, name: 'Hot Drinks', products: [aProduct({ id: 12, metadata: vegan })] },
        ],
      } as DataOf<Category>,
    ],
  });

  it('finds products only in subcategories if there are any, and categories at any level', () => {
    expect(findProductByProperty('id', 12, menu)?.id).toBe(12);
    // Beverages has a subcategory, so the product search goes on into Hot Drinks and skips product
    // 11. The category search looks at direct products on all levels and still finds Beverages.
    expect(findProductByProperty('id', 11, menu)).toBeNull();
    expect(findProductCategoryById('id', 11, menu)?.id).toBe(1);
    expect(findCategoryById('slug', 'hot-drinks', menu)?.id).toBe(2);
    expect(findProductByProperty('id', 12, undefined)).toBeNull();
  });

  it('finds a group’s own options before nested ones', () => {
    const groups = [
      new OptionGroup({
        options: [
          { id: 1, modifiers: [{ options: [{ id: 3, name: 'nested' }] }] },
          { id: 3, name: 'own' },
        ],
      }),
    ];

    expect(findOptionByProperty('name', 'nested', groups)?.id).toBe(3);
    // Id 3 occurs twice. The nested one belongs to the earlier option 1, yet the group's own
    // options are all compared first.
    expect(findOptionByProperty('id', 3, groups)?.name).toBe('own');
  });
});

describe('findProduct', () => {
  const choices = [
    { choiceid: 5, quantity: 1 },
    { choiceid: 6, quantity: 1 },
  ];
  const sent = { productid: 70011202, quantity: 1, choices };

  it('returns the newest line with the same choices in the same order', () => {
    const lines = [
      aLine({ id: 1, choices }),
      aLine({ id: 2, choices: [...choices, { choiceid: 7, quantity: 1 }] }),
      aLine({ id: 3, choices: [...choices].reverse() }),
      aLine({ id: 4, choices, quantity: 2 }),
    ];

    expect(findProduct(sent, lines)?.id).toBe(2);
    expect(findProduct(sent, lines.slice(2))).toBeNull();
  });
});
