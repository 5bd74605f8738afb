/** Settings for the app's menu. Lists are sent as JSON text. */
export type MetadataRow = Record<string, string | object[]>;

export type Allergen =
  | 'egg'
  | 'fish'
  | 'milk'
  | 'peanut'
  | 'sesame'
  | 'shellfish'
  | 'soy'
  | 'treenuts'
  | 'wheat'
  | 'gluten';

export const batter: Allergen[] = ['egg', 'milk', 'wheat', 'gluten'];

export interface CategoryRow {
  number: number;
  name: string;
  description?: string;
  /** Offered once per order, such as cutlery, and not shown on the menu page. */
  singleUse?: boolean;
  metadata?: MetadataRow;
}

export interface ProductRow {
  number: number;
  name: string;
  description: string;
  cost: number;
  /** Prices that differ from `cost`, by the restaurant's `extref`. */
  costAt?: Record<string, number>;
  onlyAt?: string[];
  /** Includes the default options. Null if unknown. */
  calories: number | null;
  /** Set if the calories vary from day to day. */
  maxCalories?: number;
  /** Allergens of the ingredients that aren't options. */
  allergens?: Allergen[];
  /** Numbers of the option groups, in the order of the product page. */
  groups?: number[];
  metadata?: MetadataRow;
  nutrition?: { protein: number; fat: number; carb: number };
  /** Weekly times, for a product without schedules in its metadata. */
  times?: WeeklyPeriod[];
  /** Limits per line and per basket. */
  maximum?: number;
  maximumInBasket?: number;
  notFor?: string[];
  labels?: { code: string; name: string }[];
  /** Appears in past orders, but isn't on the menu. */
  disabled?: boolean;
  /** Ingredients that aren't options. Needed only if an option can replace one of them. */
  ingredients?: FoodRow[];
  picture?: false;
}

/** A period that repeats each week, within Sunday to Saturday. */
export interface WeeklyPeriod {
  from: DayTime;
  to: DayTime;
}

export interface DayTime {
  day: string;
  time: string;
}

export interface FoodRow {
  name: string;
  calories: number;
  maxCalories?: number;
  allergens?: Allergen[];
  diet?: ('vegan' | 'vegetarian')[];
}

export interface OptionRow extends FoodRow {
  number: number;
  cost?: number;
  chosen?: boolean;
  /** Appears in past orders, but is currently unavailable. */
  disabled?: boolean;
  /** The platform has no nutrition record of this option. */
  hasNutrition?: false;
  metadata?: MetadataRow;
  groups?: OptionGroupRow[];
}

export interface OptionGroupRow {
  number: number;
  title: string;
  explanation?: string;
  rule: GroupRule;
  metadata?: MetadataRow;
  options: OptionRow[];
}

/** Limits of an option group. Those left out don't apply. */
export interface GroupRule {
  required: boolean;
  /** Number of different options. */
  atLeast?: number;
  atMost?: number;
  /** Set if each option can be chosen several times; limits per option and in total. */
  quantities?: { each?: [number, number]; total?: [number, number] };
}

export const one: GroupRule = { required: true, atLeast: 1, atMost: 1 };
export const optional: GroupRule = { required: false };
export const upTo = (atMost: number): GroupRule => ({ required: false, atMost });
