import type { Category } from './category';
import type { CategoryProduct } from './category-product';
import type { Menu } from './menu';
import type { Option, OptionGroup } from './option-group';

type MaybeMenu = Pick<Menu, 'categories'> | null | undefined;

/** The first such product; a category that has sub-categories is searched only through them. */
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

/** The first such option: all options of a group first, then what is nested below them. */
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

/** The first such category, each before its sub-categories. */
export function findCategoryById<Property extends keyof Category>(
  property: Property,
  value: Category[Property] | undefined,
  menu: MaybeMenu,
): Category | undefined {
  return allCategories(menu).find((category) => category[property] === value);
}

/** The first category whose own products hold such a product. */
export function findProductCategoryById<Property extends keyof CategoryProduct>(
  property: Property,
  value: CategoryProduct[Property] | undefined,
  menu: MaybeMenu,
): Category | undefined {
  return allCategories(menu).find((category) =>
    category.products.some((product) => product[property] === value),
  );
}

/** Each before its sub-categories. */
export function allCategories(menu: MaybeMenu): Category[] {
  return (menu?.categories ?? []).flatMap((category) => [category, ...allCategories(category)]);
}
