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
  sign: 1 | -1;
  isHalf?: boolean;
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
    return place ? [{ entry: otherIngredients[Number(place)], sign: -1 } satisfies Share] : [];
  });
  return addUp([
    ...parts.map((part) => shareOf(part, parts)),
    ...otherIngredients.map((entry): Share => ({ entry, sign: 1 })),
    ...replaced,
  ]);
}

/** The calories that the option's card shows: for some options those of the choices below it. */
export function caloriesOf(option: OptionNode): number {
  const isSum = option.selected() && option.findMetadataValue('sub_cal_display') === 'true';
  return isSum ? calcCaloriesForOption(option) : (option.record.cuvel?.nutrition?.calories ?? 0);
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

/** In some groups two options make one meal, with half of each. */
function shareOf({ option, isRemoved }: Part, parts: Part[]): Share {
  const { group, record } = option;
  const rule = 'keep-1-or-halve-multi-sum';
  const isHalf =
    hasEntry(group.record.metadata, 'cuvel-modifier-calories', rule) &&
    parts.filter((part) => part.option.group === group).length === 2;
  return { entry: record.cuvel, sign: isRemoved ? -1 : 1, isHalf };
}

/** What was taken out still counts as an allergen: it has been near the food. */
function addUp(shares: Share[]): NutritionTotals {
  const flags = shares.flatMap(({ entry }) =>
    Object.entries(entry ?? {}).filter(([name, has]) => has === true && !diets.includes(name)),
  );
  const sums = amounts.map((name) => {
    const sum = shares.reduce((total, { entry, sign, isHalf }) => {
      const amount = Number(entry?.nutrition?.[name]) || 0;
      return total + sign * (isHalf ? Math.round(amount / 2) : amount);
    }, 0);
    return [name, toFixedNumber(sum, 1)];
  });
  return { ...Object.fromEntries(flags), nutrition: Object.fromEntries(sums) };
}

/** They hold for a product only when they hold for all of it. */
const diets = ['paleo', 'vegan', 'vegetarian', 'clean'];
