/** Texts that steer the app's menu; lists are sent as JSON text. */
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
  /** Offered once with an order, such as cutlery, and not part of the menu page. */
  singleUse?: boolean;
  metadata?: MetadataRow;
}

export interface ProductRow {
  number: number;
  name: string;
  description: string;
  cost: number;
  /** Restaurants are named by their reference, as in the schedules of the metadata. */
  costAt?: Record<string, number>;
  onlyAt?: string[];
  /** With the options that are chosen at first; null: not known. */
  calories: number | null;
  /** The most that it can have, where it differs from day to day. */
  maxCalories?: number;
  /** Of what no option stands for. */
  allergens?: Allergen[];
  /** Numbers of the option groups, in the order of the product page. */
  groups?: number[];
  metadata?: MetadataRow;
  nutrition?: { protein: number; fat: number; carb: number };
  /** Weekly windows, for a product without a schedule in its metadata. */
  times?: { from: DayTime; to: DayTime }[];
  /** At most so many in one line, and in one basket. */
  maximum?: number;
  maximumInBasket?: number;
  notFor?: string[];
  labels?: { code: string; name: string }[];
  /** In old orders, but not on the menu. */
  disabled?: boolean;
  /** Its parts that no option stands for, where an option can take the place of one. */
  ingredients?: FoodRow[];
  picture?: false;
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
  /** In old orders, but not to be had at present. */
  disabled?: boolean;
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

/** A limit that is left out does not hold. */
export interface GroupRule {
  required: boolean;
  /** How many different options. */
  atLeast?: number;
  atMost?: number;
  /** Each option can be taken several times, within these limits. */
  quantities?: { each?: [number, number]; total?: [number, number] };
}

export const one: GroupRule = { required: true, atLeast: 1, atMost: 1 };
export const optional: GroupRule = { required: false };
export const upTo = (atMost: number): GroupRule => ({ required: false, atMost });
