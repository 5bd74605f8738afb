import type { OptionRow } from './table/rows.ts';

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

/** Grams and milligrams, estimated from the calories where nobody has measured them. */
export function estimateNutrition(calories: number) {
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

/** Nutrition and every flag, of an option or of an ingredient. */
export function nutritionRecord(food: Pick<OptionRow, 'calories' | 'allergens' | 'diet'>) {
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
