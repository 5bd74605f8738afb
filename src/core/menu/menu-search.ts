import type { Category } from './category';
import type { CategoryProduct } from './category-product';
import type { Menu } from './menu';
import type { Option, OptionGroup } from './option-group';

type MaybeMenu = Pick<Menu, 'categories'> | null | undefined;

/**
 * Finds the first product with this value. In categories with subcategories, only those are
 * searched.
 */
export function findProductByProperty<Property extends keyof CategoryProduct>(
  property: Property,
  value: CategoryProduct[Property] | undefined,
  menu: MaybeMenu,
): CategoryProduct | null {
  for (const category of menu?.categories ?? []) {
    const found = category.categories.length
      ? findProductByProperty(property, value, category)
      : category.products.find((product) => product[property] === value);
    if (found) return found;
  }
  return null;
}

/** Finds the first option with this value. Each group's own options come before nested ones. */
export function findOptionByProperty<Property extends keyof Option>(
  property: Property,
  value: Option[Property] | undefined,
  groups: OptionGroup[] | null | undefined,
): Option | null {
  for (const { options } of groups ?? []) {
    const found = options.find((option) => option[property] === value);
    if (found) return found;
    for (const { modifiers } of options) {
      const nested = findOptionByProperty(property, value, modifiers);
      if (nested) return nested;
    }
  }
  return null;
}

/** Finds the first category with this value. Categories come before their subcategories. */
export function findCategoryById<Property extends keyof Category>(
  property: Property,
  value: Category[Property] | undefined,
  menu: MaybeMenu,
): Category | undefined {
  return allCategories(menu).find((category) => category[property] === value);
}

/** Finds the first category that directly contains a product with this value. */
export function findProductCategoryById<Property extends keyof CategoryProduct>(
  property: Property,
  value: CategoryProduct[Property] | undefined,
  menu: MaybeMenu,
): Category | undefined {
  return allCategories(menu).find((category) =>
    category.products.some((product) => product[property] === value),
  );
}

/** Returns categories of all levels, each before its subcategories. */
export function allCategories(menu: MaybeMenu): Category[] {
  return (menu?.categories ?? []).flatMap((category) => [category, ...allCategories(category)]);
}
