import type { MenuProduct } from './menus.ts';
import type { FoodRow, OptionGroupRow, OptionRow } from './table/rows.ts';

const allergens = [
  'egg',
  'fish',
  'milk',
  'peanut',
  'sesame',
  'shellfish',
  'soy',
  'treenuts',
  'wheat',
];
const sensitivities = ['celery', 'corn', 'gluten', 'msg', 'mustard', 'nitrites', 'sulfites'];
const diets = ['paleo', 'vegan', 'vegetarian', 'clean'];

/** Returns the nutrition of a product or an option. A product's includes its default options. */
export function nutritionOf({ calories, nutrition }: Pick<MenuProduct, 'calories' | 'nutrition'>) {
  return { ...estimateNutrition(calories ?? 0), ...nutrition };
}

/**
 * Returns the ingredients that aren't options. Together with the default options they make up the
 * whole dish.
 */
export function otherIngredients(product: MenuProduct) {
  const { name, allergens, ingredients } = product;
  if (ingredients)
    return ingredients.map((food) => ({ name: food.name, ...nutritionRecord(food) }));

  const included = product.groups.flatMap(defaultOptions).map(nutritionOf);
  const rest = Object.entries(nutritionOf(product)).map(([amount, total]) => {
    const inOptions = included.reduce((sum, option) => sum + option[amount as Amount], 0);
    return [amount, Math.max(0, total - inOptions)];
  });
  return [
    { name, ...nutritionRecord({ calories: 0, allergens }), nutrition: Object.fromEntries(rest) },
  ];
}

/** Returns the options included by default. In an inverted group, choosing an option removes it. */
function defaultOptions({ options, metadata }: OptionGroupRow): OptionRow[] {
  const inverted = metadata?.['inverted'] === 'true';
  return options.filter(({ chosen = false }) => chosen !== inverted);
}

type Amount = keyof ReturnType<typeof estimateNutrition>;

/** Estimates nutrition from the calories, in grams and milligrams. */
function estimateNutrition(calories: number) {
  return {
    calories,
    calories_fat: Math.round(calories * 0.36),
    fat: Math.round(calories * 0.04),
    sat_fat: 0,
    fatty_acid: 0,
    chol: 0,
    sodium: calories,
    carb: Math.round(calories * 0.11),
    fiber: 0,
    added_sugar: 0,
    protein: Math.round(calories * 0.05),
    sugar: 0,
  };
}

/** Returns the nutrition and all allergen and diet flags of an option or an ingredient. */
export function nutritionRecord(food: Omit<FoodRow, 'name'>) {
  const has: string[] = [...(food.allergens ?? []), ...(food.diet ?? [])];
  const flags = (names: string[], prefix = '') =>
    Object.fromEntries(names.map((name) => [prefix + name, has.includes(name)]));
  return {
    nutrition: estimateNutrition(food.calories),
    ...flags(allergens, 'allergen_'),
    ...flags(sensitivities, 'sensitivity_'),
    ...flags(diets),
  };
}
