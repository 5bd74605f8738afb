/*
 * Builds the modifiers response of one product by walking its tree of option groups. showGroup and
 * showOption call each other until an option has no nested groups, passing the option's id down as
 * the parent of the groups it opens. Ids are derived from the restaurant's number, which is taken
 * from the product's id. What the options don't account for is added as other ingredients.
 */
import { imagesOf } from './images.ts';
import type { MenuProduct } from './menus.ts';
import { nutritionRecord, otherIngredients } from './nutrition.ts';
import { metadataOf } from './show-menu.ts';
import type { GroupRule, OptionGroupRow, OptionRow } from './table/rows.ts';

/**
 * Returns a product's option groups as the app reads them, and the nutrition of its other
 * ingredients.
 */
export function showModifiers(
  product: MenuProduct,
  { includeDisabled, origin }: { includeDisabled: boolean; origin: string },
) {
  // Undoes the id scheme of toMenuProduct(): 70011203 gives 7001.
  const restaurantId = Math.floor(product.id / 10_000);

  // Group 3061 at restaurant 7001 gets the id 70013061, so group numbers must stay below 10,000.
  // parentId is null at the top level. A nested group still carries the id of the product, not of
  // the option that opens it. The return type is written out because TypeScript can't infer the
  // types of two functions that call each other.
  const showGroup = (group: OptionGroupRow, parentId: number | null): object => ({
    id: restaurantId * 10_000 + group.number,
    product_id: product.id,
    parentchoiceid: parentId,
    parent_option_id: parentId,
    description: group.title,
    explanationtext: group.explanation ?? '',
    hidechoicecost: false,
    ...limitsOf(group.rule),
    metadata: metadataOf(group.metadata),
    options: group.options
      .filter(({ disabled }) => includeDisabled || !disabled)
      .map((option) => showOption(option, group)),
  });

  // A disabled option that is filtered out takes its nested groups with it, since they are reached
  // only from here.
  const showOption = (option: OptionRow, group: OptionGroupRow): object => {
    // Option numbers have five digits, so the factor is ten times that of groups: option 50611 at
    // 7001 is 700150611. Nested groups receive this id as their parent.
    const id = restaurantId * 100_000 + option.number;
    // A cost can be negative, as for No Eggs. In an inverted group, isdefault: false means that
    // the ingredient is in the dish. An option with hasNutrition: false is sent without cuvel;
    // leaving the field unset keeps it.
    return {
      id,
      chainoptionid: option.number,
      optiongroup_id: restaurantId * 10_000 + group.number,
      name: option.name,
      description: '',
      cost: option.cost ?? 0,
      basecalories: `${option.calories}`,
      maxcalories: option.maxCalories === undefined ? null : `${option.maxCalories}`,
      isdefault: option.chosen ?? false,
      children: Boolean(option.groups),
      availability: { isdisabled: option.disabled ?? false },
      metadata: metadataOf(option.metadata, origin),
      images: imagesOf('option', option.number),
      modifiers: (option.groups ?? []).map((nested) => showGroup(nested, id)),
      ...(option.hasNutrition !== false && { cuvel: nutritionRecord(option) }),
    };
  };

  // The order of other_ingredients matters, because the substitute_option metadata of an option
  // refers to an entry by its index.
  return {
    optiongroups: product.groups.map((group) => showGroup(group, null)),
    cuvel: { other_ingredients: otherIngredients(product) },
  };
}

/** Returns the limits of a group. Those that don't apply are null. */
function limitsOf({ required, atLeast, atMost, quantities }: GroupRule): object {
  // Without quantities both pairs are empty, so the four limits below are undefined and end up as
  // null.
  const [minimumEach, maximumEach] = quantities?.each ?? [];
  const [minimumTotal, maximumTotal] = quantities?.total ?? [];
  // A minimum total of 0 is no limit and is sent as null: total: [0, 2] gives null and '2'.
  // minselects is different, because there 0 is sent as '0'.
  const limits = {
    minselects: atLeast ?? 0,
    maxselects: atMost,
    choicequantityincrement: quantities && 1,
    minchoicequantity: minimumEach,
    maxchoicequantity: maximumEach,
    minaggregatequantity: minimumTotal || undefined,
    maxaggregatequantity: maximumTotal,
  };
  // Turns the numbers into strings. Group 3061 gives minselects '1', maxselects null, 1 to 2 of
  // each choice and 1 to 4 in total.
  return {
    mandatory: required,
    supportschoicequantities: Boolean(quantities),
    ...Object.fromEntries(
      Object.entries(limits).map(([name, limit]) => [name, limit?.toString() ?? null]),
    ),
  };
}
