import { Category } from '../../core/menu/category';
import type { CategoryProduct } from '../../core/menu/category-product';
import type { Menu } from '../../core/menu/menu';
import { allCategories } from '../../core/menu/menu-search';
import { findMetadataValue } from '../../core/menu/metadata-entry';
import { translate } from '../../core/texts/translate';

/**
 * The categories of a menu, grouped by the sections of the menu page. The order is that of the
 * menu.
 */
export interface MenuSections {
  /** All categories, with the names shown to guests. */
  categories: Category[];
  seasonalCategory?: Category;
  mainCategories: Category[];
  secondaryCategories: Category[];
  /** The categories that have a page of their own. */
  allCategories: Category[];
  /** The categories shown on the page of their parent, which their metadata names. */
  subCategories: Category[];
}

export function organizeCategories(menu: Pick<Menu, 'categories'>): MenuSections {
  const categories = menu.categories.map((category) =>
    typeOf(category) === 'seasonal' ? renameSeasonalCategory(category) : category,
  );
  const ofType = (type: string) => categories.filter((category) => typeOf(category) === type);
  const seasonalCategory = ofType('seasonal').at(-1);
  const mainCategories = ofType('main_category');
  const secondaryCategories = ofType('secondary_category');
  return {
    categories,
    seasonalCategory,
    mainCategories,
    secondaryCategories,
    allCategories: [seasonalCategory ?? [], mainCategories, secondaryCategories].flat(),
    subCategories: ofType('sub_category'),
  };
}

/** Returns a category's nested categories, and those that name it as their parent. */
export function subCategoriesOf(category: Category, sections: MenuSections): Category[] {
  return [...category.categories, ...childrenOf(category, sections)];
}

/**
 * Returns whether other categories name this one as their parent. The brand then uses it only as
 * their heading, so its page shows their products instead of its own.
 */
export function isHeading(category: Category, sections: MenuSections): boolean {
  return childrenOf(category, sections).length > 0;
}

function childrenOf({ name }: Category, { subCategories }: MenuSections): Category[] {
  return subCategories.filter(
    ({ metadata }) => findMetadataValue('parent_category', metadata) === name.toLowerCase(),
  );
}

/** Returns the category that shows this one on its page, or the category itself. */
export function pageOf(category: Category, sections: MenuSections): Category {
  const isShownOn = (page: Category) =>
    subCategoriesOf(page, sections).some(({ slug }) => slug === category.slug);
  return sections.allCategories.find(isShownOn) ?? category;
}

/** Returns the products that are visible without a filter. */
export function shownProducts({ products }: Category): CategoryProduct[] {
  return products.filter(({ metadata }) => findMetadataValue('hide_in_menu', metadata) !== 'true');
}

/** Returns the products for a lifestyle by category, including hidden ones. */
export function productsFor(
  lifestyle: string,
  sections: MenuSections,
): { category: Category; products: CategoryProduct[] }[] {
  return allCategories(sections)
    .map((category) => ({
      category,
      products: category.products.filter(
        ({ metadata }) => findMetadataValue('lifestyles', metadata) === lifestyle,
      ),
    }))
    .filter(({ products }) => products.length);
}

function typeOf({ metadata }: Category): string | null {
  return findMetadataValue('type', metadata);
}

/** Renames the seasonal category, but keeps its slug. */
function renameSeasonalCategory(category: Category): Category {
  const name =
    findMetadataValue('menuDisplayName', category.metadata) || translate('Menu.seasonal');
  return Object.assign(new Category({ ...category }), { name, slug: category.slug });
}
