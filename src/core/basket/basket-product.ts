import type { CategoryProduct } from '../menu/category-product';
import { toUSD } from '../money/money';
import { BaseModel, DataOf, unset } from '../record/base-model';

/** One line of a basket, an order or a favourite. */
export class BasketProduct extends BaseModel {
  id: number = unset;
  choicecustomfields: unknown[] = [];
  options: unknown = null;
  /** The menu product's id: under the first name in a line to add, under the second in answers. */
  productid: number | null = null;
  productId: number | null = null;
  quantity: number = unset;
  /** Units when the line was built. */
  original_quantity: number = unset;
  /** Whom the line is for. */
  recipient = '';
  specialinstructions: string | null = null;
  choices: BasketChoice[] = [];
  status: string | null = null;
  totalcost: number | null = null;
  /** Choices with equal names and prices merged into one. */
  displayChoices: BasketChoice[] = [];
  name = '';
  costperproduct: number | null = null;
  /** The line may not be changed. */
  disabled = false;
  declare chainproductid?: number;
  /** Bought from a suggestion; set by the sender. */
  declare isupsell?: boolean;
  declare minimumquantity?: number;
  declare maximumquantity?: number;
  declare images?: { groupname: string; filename: string }[];
  declare categoryProduct?: CategoryProduct | null;

  constructor(data?: DataOf<BasketProduct>) {
    super();
    this.initialize(data, { choices: BasketChoice });
    this.original_quantity ??= this.quantity;
    this.costperproduct ??= costOfOne(this);
    // A line built from another one can have other choices.
    this.displayChoices = mergeEqual(this.choices);
  }

  /** Whether both lines hold the same menu product. */
  equals(other: BasketProduct): boolean {
    const ids = [other.productid, other.productId];
    return [this.productid, this.productId].some((id) => id != null && ids.includes(id));
  }
}

function mergeEqual(choices: BasketChoice[]): BasketChoice[] {
  const merged = new Map<string, BasketChoice>();
  for (const choice of choices) {
    const { name, price = 0, quantity = 1 } = choice;
    const key = `${name}${price}`;
    const first = merged.get(key);
    const sum = (first?.quantity ?? 0) + Number(quantity);
    merged.set(key, new BasketChoice({ ...(first ?? choice), quantity: sum }));
  }
  return [...merged.values()];
}

function costOfOne({ totalcost, quantity }: BasketProduct): number | null {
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
  declare quantity?: number;

  constructor(data?: DataOf<BasketChoice>) {
    super();
    this.initialize(data);
    this.choiceid ??= this.optionid;
  }
}
