import type { NutritionAmounts, NutritionRecord } from '../../core/menu/nutrition';
import { hasEntry } from '../../core/menu/metadata-entry';
import { toFixedNumber } from '../../core/money/money';
import type { GroupNode, OptionNode } from './option-nodes';

/** What is in a product as the guest has made it; an allergen that is missing is not. */
export type NutritionTotals = NutritionRecord & { nutrition: Required<NutritionAmounts> };

/** An option that the product contains, or one that has been taken out of another. */
interface Part {
  option: OptionNode;
  isRemoved: boolean;
}

interface Share {
  entry?: NutritionRecord | null;
  /** Less than none for what is taken away. */
  portions: number;
}

const amounts = [
  'calories',
  'calories_fat',
  'fat',
  'sat_fat',
  'fatty_acid',
  'chol',
  'sodium',
  'carb',
  'fiber',
  'added_sugar',
  'protein',
  'sugar',
] as const;

/** Of the chosen options and of the ingredients that are no option. */
export function nutritionOf(
  groups: readonly GroupNode[],
  otherIngredients: NutritionRecord[] = [],
): NutritionTotals {
  const parts = getAllSelectedOptions(groups);
  const replaced = parts.flatMap(({ option }) => {
    const place = option.findMetadataValue('substitute_option');
    return place ? [{ entry: otherIngredients[Number(place)], portions: -1 }] : [];
  });
  return addUp([
    ...parts.map(({ option, isRemoved }) => ({
      entry: option.record.cuvel,
      portions: portionsOf(option) * (isRemoved ? -1 : 1),
    })),
    ...otherIngredients.map((entry) => ({ entry, portions: 1 })),
    ...replaced,
  ]);
}

/** The calories that the option's card shows: for some options those of the choices below it. */
export function caloriesOf(option: OptionNode): number {
  const isSum = option.selected() && option.findMetadataValue('sub_cal_display') === 'true';
  return isSum
    ? calcCaloriesForOption(option)
    : amountIn({ entry: option.record.cuvel, portions: portionsOf(option) }, 'calories');
}

/** The calories of what is chosen below an option. */
export function calcCaloriesForOption({ groups }: OptionNode): number {
  return nutritionOf(groups).nutrition.calories;
}

/**
 * The options that the product contains. Those of an inverted group are in it until they are chosen;
 * one that is taken out of an option which stays is listed as removed.
 */
export function getAllSelectedOptions(groups: readonly GroupNode[]): Part[] {
  return groups.flatMap((group) =>
    group.options.flatMap((option) => {
      const isContained = option.selected() !== group.isInverted;
      if (!isContained) return group.isInverted ? getAllSelectedOptions(option.groups) : [];

      const isEmptied = option.groups.some(
        ({ isInverted, options, chosen }) => isInverted && options.length < 2 && chosen().length,
      );
      const below = option.groups.flatMap((nested) => [
        ...(nested.isInverted === group.isInverted ? getAllSelectedOptions([nested]) : []),
        ...(nested.isInverted
          ? nested.chosen().map((option) => ({ option, isRemoved: true }))
          : []),
      ]);
      return isEmptied ? below : [{ option, isRemoved: false }, ...below];
    }),
  );
}

/** How much of an option is in the product, or would be with a tap. */
function portionsOf(option: OptionNode): number {
  const { group, count } = option;
  // In some groups two options make one meal, with half of each.
  const rule = 'keep-1-or-halve-multi-sum';
  const sharesMeal =
    hasEntry(group.record.metadata, 'cuvel-modifier-calories', rule) &&
    group.chosen().filter((other) => other !== option).length === 1;
  return group.isHalved || sharesMeal ? count() / 2 : count();
}

function amountIn({ entry, portions }: Share, name: keyof NutritionAmounts): number {
  const amount = (Number(entry?.nutrition?.[name]) || 0) * portions;
  return portions % 1 ? Math.round(amount) : amount;
}

/** What was taken out still counts as an allergen: it has been near the food. */
function addUp(shares: Share[]): NutritionTotals {
  const flags = shares.flatMap(({ entry }) =>
    Object.entries(entry ?? {}).filter(([name, has]) => has === true && !diets.includes(name)),
  );
  const sums = amounts.map((name) => {
    const sum = shares.reduce((total, share) => total + amountIn(share, name), 0);
    return [name, toFixedNumber(sum, 1)];
  });
  return { ...Object.fromEntries(flags), nutrition: Object.fromEntries(sums) };
}

/** They hold for a product only when they hold for all of it. */
const diets = ['paleo', 'vegan', 'vegetarian', 'clean'];
