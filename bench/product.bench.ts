/*
 * Times a product form with real nested options: first building it, then reacting to a tap. The
 * options come from the test platform's API, fetched once before the measurements. Both
 * measurements end by reading what the page would show, so work that the form puts off until a
 * value is read counts as well.
 */
import { OptionGroup } from '../src/core/menu/option-group';
import { CategoryProduct } from '../src/core/menu/category-product';
import { nutritionOf } from '../src/product/form/nutrition';
import type { GroupNode } from '../src/product/form/option-nodes';
import { ProductForm } from '../src/product/form/product-form';
import { measure } from './measure';

/**
 * The path starts at the working directory, so the benchmark must be run from the project's root.
 */
const { setUpPlatform } = await import(`${process.cwd()}/server/testing/set-up-platform.ts`);
const { call } = setUpPlatform();
/** The product with the most options. */
const { body } = await call('GET', '/api/olo/products/70011201/modifiers?restaurant_id=7001');

const product = new CategoryProduct({ id: 1, cost: 10 });
/**
 * Each form gets its own copy of the groups, so a toggle in one round can't affect the next. All
 * forms share `product`.
 */
const build = () =>
  new ProductForm(
    () => product,
    structuredClone(body.optiongroups).map((group: object) => new OptionGroup(group)),
  );

/** Reads everything that the page shows of a form. */
function show(form: ProductForm): void {
  // Calls itself for the groups inside each option, to any depth. The results are dropped, as only
  // the work of computing them matters.
  const showGroups = (groups: readonly GroupNode[]) => {
    for (const group of groups) {
      group.isValid();
      group.subText();
      for (const option of group.options) {
        option.isIncluded();
        option.blockedReason();
        showGroups(option.groups);
      }
    }
  };
  showGroups(form.groups);
  form.cost();
  nutritionOf(form.groups);
}

measure(
  'build the form of the product with the most options',
  5,
  () => 0,
  () => show(build()),
);
// Building the form and reading it for the first time happen in the untimed step. Only the tap and
// the second reading count.
measure(
  'follow a tap on an option',
  2,
  () => {
    const form = build();
    show(form);
    return form;
  },
  (form) => {
    // Needs a first group with at least four options. The `!` marks only silence the compiler.
    form.toggle(form.groups[0]!.options[3]!);
    show(form);
  },
);
