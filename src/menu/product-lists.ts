import type { HandoffMode } from '../core/basket/handoff-mode';
import { Category } from '../core/menu/category';
import type { CategoryProduct } from '../core/menu/category-product';
import type { Menu } from '../core/menu/menu';

// Other ways to list what a menu has, for screens that want them.

type Categories = Pick<Menu, 'categories'>;

/** What can be had in this handoff mode; categories with nothing left are left out. */
export function filterCategories({ categories }: Categories, mode: HandoffMode): Category[] {
  return categories
    .map((category) => {
      const products = category.products.filter(
        ({ unavailablehandoffmodes }) => !unavailablehandoffmodes?.includes(mode),
      );
      return Object.assign(new Category({ ...category }), { products });
    })
    .filter(({ products }) => products.length);
}

export function findFeaturedProducts({ categories }: Categories): CategoryProduct[] {
  return categories
    .flatMap(({ products }) => products)
    .filter(({ metadata }) => metadata?.some(({ key }) => key === 'featured'));
}

/** Products with one of the words in their name, description or tags. */
export function searchProducts(term: string, { categories }: Categories): CategoryProduct[] {
  const words = term.toLowerCase().split(' ').filter(Boolean);
  return leavesOf(categories)
    .flatMap(({ products }) => products)
    .filter(({ name, description, metadata = [] }) => {
      const tags = metadata.filter(({ key }) => key.includes('ordering-tag'));
      const texts = [name, description, ...tags.map(({ value }) => value)];
      return words.some((word) => texts.some((text) => text?.toLowerCase().includes(word)));
    });
}

/** Some products at random: three of a category, or those of four categories. */
export function getRandomizedProducts(menu: Categories, category?: Category): CategoryProduct[] {
  const categories = category ? [category] : pick(4, menu.categories);
  return leavesOf(categories).flatMap(({ products }) => pick(3, products));
}

/** Sub-categories stand for their category. */
function leavesOf(categories: Category[]): Category[] {
  return categories.flatMap((category) =>
    category.categories?.length ? leavesOf(category.categories) : category,
  );
}

function pick<Entry>(count: number, entries: Entry[]): Entry[] {
  return entries
    .map((entry) => ({ entry, place: Math.random() }))
    .sort((first, second) => first.place - second.place)
    .slice(0, count)
    .map(({ entry }) => entry);
}
