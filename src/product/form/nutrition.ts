import type { AllergenFlag, NutritionAmounts, NutritionRecord } from '../../core/menu/nutrition';
import { hasEntry } from '../../core/menu/metadata-entry';
import { toFixedNumber } from '../../core/money/money';
import type { GroupNode, OptionNode } from './option-nodes';

/** An option that the product contains, or one that has been taken out of another. */
interface Part {
  option: OptionNode;
  isRemoved: boolean;
}

interface Share {
  /** Missing where nobody has looked what is in it. */
  entry?: NutritionRecord | null;
  /** Negative for what the guest has taken out. */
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

/**
 * What is in a product as the guest has made it: of the chosen options, and of the ingredients that are no
 * option. What it doesn't say is not known.
 */
export function nutritionOf(
  groups: readonly GroupNode[],
  otherIngredients?: NutritionRecord[],
): NutritionRecord {
  const own = otherIngredients?.length ? otherIngredients : [undefined];
  const replaced = getAllSelectedOptions(groups).flatMap(({ option }) => {
    const place = option.findMetadataValue('substitute_option');
    const entry = place ? own[Number(place)] : undefined;
    return entry ? [{ entry, portions: -1 }] : [];
  });
  return addUp([...sharesOf(groups), ...own.map((entry) => ({ entry, portions: 1 })), ...replaced]);
}

function sharesOf(groups: readonly GroupNode[]): Share[] {
  return getAllSelectedOptions(groups).map(({ option, isRemoved }) => ({
    entry: option.record.cuvel,
    portions: portionsOf(option) * (isRemoved ? -1 : 1),
  }));
}

/** The calories that the option's card shows: for some options those of the choices below it. */
export function caloriesOf(option: OptionNode): number | undefined {
  const isSum = option.selected() && option.findMetadataValue('sub_cal_display') === 'true';
  return isSum
    ? calcCaloriesForOption(option)
    : amountIn({ entry: option.record.cuvel, portions: portionsOf(option) }, 'calories');
}

/** The calories of what is chosen below an option. */
export function calcCaloriesForOption({ groups }: OptionNode): number | undefined {
  return addUp(sharesOf(groups)).nutrition?.calories;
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

function amountIn({ entry, portions }: Share, name: keyof NutritionAmounts): number | undefined {
  const each = entry?.nutrition?.[name];
  if (each == null) return undefined;
  const amount = Number(each) * portions;
  return portions % 1 ? Math.round(amount) : amount;
}

/** A sum is known when all its parts are, and so is that an allergen is in none of them. */
function addUp(shares: Share[]): NutritionRecord {
  const entries = shares.map(({ entry }) => entry);
  const names = new Set(entries.flatMap((entry) => Object.keys(entry ?? {})));
  const flags = [...names].filter(isAllergen).flatMap((name) => {
    // What was taken out still counts: it has been near the food.
    if (entries.some((entry) => entry?.[name])) return [[name, true]];
    return entries.every((entry) => entry?.[name] === false) ? [[name, false]] : [];
  });
  const sums = amounts.flatMap((name) => {
    const parts = shares.flatMap((share) => amountIn(share, name) ?? []);
    const sum = parts.reduce((total, amount) => total + amount, 0);
    return parts.length === shares.length ? [[name, toFixedNumber(sum, 1)]] : [];
  });
  return { ...Object.fromEntries(flags), nutrition: Object.fromEntries(sums) };
}

/** Diets are none: they hold for a product only when they hold for all of it. */
function isAllergen(name: string): name is AllergenFlag {
  return /^(allergen|sensitivity)_/.test(name);
}
