type Allergen =
  'egg' | 'fish' | 'milk' | 'peanut' | 'sesame' | 'shellfish' | 'soy' | 'treenuts' | 'wheat';

type Sensitivity = 'celery' | 'corn' | 'gluten' | 'msg' | 'mustard' | 'nitrites' | 'sulfites';

type Diet = 'paleo' | 'vegan' | 'vegetarian' | 'clean';

/** In grams, except calories, and milligrams for cholesterol and sodium. */
export interface NutritionAmounts {
  calories?: number;
  calories_fat?: number;
  fat?: number;
  sat_fat?: number;
  fatty_acid?: number;
  chol?: number;
  sodium?: number;
  carb?: number;
  fiber?: number;
  added_sugar?: number;
  protein?: number;
  sugar?: number;
}

export type AllergenFlag = `allergen_${Allergen}` | `sensitivity_${Sensitivity}`;

/**
 * Nutrition and allergens of an option, or of an ingredient in every such product. Missing fields
 * are unknown.
 */
export type NutritionRecord = { nutrition?: NutritionAmounts } & Partial<
  Record<AllergenFlag | Diet, boolean>
>;

/** Nutrition of a product's ingredients that aren't options. */
export interface OtherIngredients {
  productId: string;
  na_info: NutritionRecord[];
}
