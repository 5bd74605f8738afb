type Allergen =
  'egg' | 'fish' | 'milk' | 'peanut' | 'sesame' | 'shellfish' | 'soy' | 'treenuts' | 'wheat';

type Sensitivity = 'celery' | 'corn' | 'gluten' | 'msg' | 'mustard' | 'nitrites' | 'sulfites';

type Diet = 'paleo' | 'vegan' | 'vegetarian' | 'clean';

/** Grams, but for the calories and the milligrams of cholesterol and sodium. */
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

/** What is in an option, or in an ingredient that every such product has. What is missing is not known. */
export type NutritionRecord = { nutrition?: NutritionAmounts } & Partial<
  Record<AllergenFlag | Diet, boolean>
>;

/** Nutrition of the ingredients that come with a product without being an option of it. */
export interface OtherIngredients {
  productId: string;
  na_info: NutritionRecord[];
}
