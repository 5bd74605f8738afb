import type { CategoryRow, OptionGroupRow, ProductRow } from './table/rows.ts';

interface MenuTables {
  categories: CategoryRow[];
  products: Record<number, ProductRow[]>;
  optionGroups: OptionGroupRow[];
}

/** Throws on the first inconsistency, with its file and entry. */
export function checkMenu({ categories, products, optionGroups }: MenuTables): void {
  const groupNumbers = optionGroups.map(({ number }) => number);
  const categoryNumbers = categories.map(({ number }) => number);

  checkUnique('categories.ts', categories, ({ number }) => number);
  checkUnique('categories.ts', categories, ({ name }) => name);

  const allProducts = Object.values(products).flat();
  checkUnique('products.ts', allProducts, ({ number }) => number);
  for (const [category, rows] of Object.entries(products)) {
    checkUnique('products.ts', rows, ({ name }) => name);
    if (!categoryNumbers.includes(Number(category))) {
      throw tableError('products.ts', rows[0], `there is no category ${category}`);
    }
  }
  for (const product of allProducts) {
    const unknown = product.groups?.find((number) => !groupNumbers.includes(number));
    if (unknown) throw tableError('products.ts', product, `there is no option group ${unknown}`);
    for (const { chainproductid } of companionsOf(product)) {
      if (!allProducts.some(({ number }) => number === chainproductid)) {
        throw tableError(
          'products.ts',
          product,
          `there is no product ${chainproductid} to bring along`,
        );
      }
    }
  }

  const allGroups = optionGroups.flatMap(withNestedGroups);
  const namedGroups = allGroups.map((group) => ({ ...group, name: group.title }));
  checkUnique('option-groups.ts', namedGroups, ({ number }) => number);
  const allOptions = allGroups.flatMap(({ options }) => options);
  checkUnique('option-groups.ts', allOptions, ({ number }) => number);
  for (const group of namedGroups) {
    if (group.options.length < (group.rule.atLeast ?? 0)) {
      throw tableError('option-groups.ts', group, `asks for more options than it has`);
    }
  }
}

type Entry = { number: number; name: string };

function checkUnique<Row extends Entry>(
  file: string,
  rows: Row[],
  key: (row: Row) => number | string,
): void {
  const seen = new Set<number | string>();
  for (const row of rows) {
    if (seen.has(key(row))) throw tableError(file, row, `${key(row)} stands here twice`);
    seen.add(key(row));
  }
}

function tableError(file: string, entry: Entry | undefined, text: string): Error {
  return new Error(`server/menu/table/${file}, ${entry?.number} "${entry?.name}": ${text}.`);
}

function companionsOf({ metadata }: ProductRow): { chainproductid: number }[] {
  const companions = metadata?.['product-add'];
  return Array.isArray(companions) ? (companions as { chainproductid: number }[]) : [];
}

function withNestedGroups(group: OptionGroupRow): OptionGroupRow[] {
  const nested = group.options.flatMap(({ groups = [] }) => groups.flatMap(withNestedGroups));
  return [group, ...nested];
}
