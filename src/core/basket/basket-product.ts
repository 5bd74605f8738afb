import type { CategoryProduct } from '../menu/category-product';
import { toUSD } from '../money/money';
import { BaseModel, DataOf, unset } from '../record/base-model';

/** One line of a basket, an order or a favorite. */
export class BasketProduct extends BaseModel {
  id: number = unset;
  choicecustomfields: unknown[] = [];
  options: unknown = null;
  /** The menu product's id. Requests use `productid`, responses use `productId`. */
  productid: number | null = null;
  productId: number | null = null;
  quantity: number = unset;
  /** The quantity when the line was created. */
  original_quantity: number = unset;
  /** The name of the person the line is for. */
  recipient = '';
  specialinstructions: string | null = null;
  choices: BasketChoice[] = [];
  status: string | null = null;
  totalcost: number | null = null;
  /** Choices, with those of equal name and price merged. */
  displayChoices: BasketChoice[] = [];
  name = '';
  costperproduct: number | null = null;
  /** Whether the line can't be changed. */
  disabled = false;
  declare chainproductid?: number;
  /** Whether it was added from a suggestion. Set by the code that sends the line. */
  declare isupsell?: boolean;
  declare minimumquantity?: number;
  declare maximumquantity?: number;
  declare images?: { groupname: string; filename: string }[];
  declare categoryProduct?: CategoryProduct | null;

  constructor(data?: DataOf<BasketProduct>) {
    super();
    this.initialize(data, { choices: BasketChoice });
    this.original_quantity ??= this.quantity;
    this.costperproduct ??= unitCost(this);
    // Always computed, because a line copied from another one can have different choices.
    this.displayChoices = mergeEqualChoices(this.choices);
  }

  /** Whether both lines are for the same menu product. */
  equals(other: BasketProduct): boolean {
    const ids = [other.productid, other.productId];
    return [this.productid, this.productId].some((id) => id != null && ids.includes(id));
  }
}

function mergeEqualChoices(choices: BasketChoice[]): BasketChoice[] {
  const merged = new Map<string, BasketChoice>();
  for (const choice of choices) {
    const { name, price = 0, quantity } = choice;
    const key = `${name}${price}`;
    const first = merged.get(key);
    const sum = (first?.quantity ?? 0) + Number(quantity);
    merged.set(key, new BasketChoice({ ...(first ?? choice), quantity: sum }));
  }
  return [...merged.values()];
}

function unitCost({ totalcost, quantity }: BasketProduct): number | null {
  return totalcost != null && Number(quantity) ? toUSD(Number(totalcost) / Number(quantity)) : null;
}

/** An option chosen on a line. */
export class BasketChoice extends BaseModel {
  declare id: number;
  choiceid: number = unset;
  declare optionid: number;
  declare chainchoiceid?: number;
  declare name: string;
  declare cost: number;
  declare price?: number;
  quantity: number = unset;

  constructor(data?: DataOf<BasketChoice>) {
    super();
    this.initialize(data);
    this.choiceid ??= this.optionid;
    this.quantity ??= 1;
  }
}
