/*
 * Models a saved order whose lines are compared by product. The constructor first copies the data
 * with its lines as `BasketProduct`, then fills gaps in them from the restaurant's menu.
 */
import { BasketProduct } from '../basket/basket-product';
import { BaseModel, DataOf, unset } from '../record/base-model';
import type { Restaurant } from '../restaurant/restaurant';
import { completeLines } from './complete-lines';

/** An order that the user saved under a name. */
export class FavoriteOrder extends BaseModel {
  id: number = unset;
  name = '';
  vendorid: number = unset;
  vendorname = '';
  disabled = true;
  online = true;
  products: BasketProduct[] = [];
  restaurant: Restaurant | null = null;
  declare error?: unknown;
  declare success?: unknown;

  constructor(data: DataOf<FavoriteOrder>) {
    super();
    this.initialize(data, { products: BasketProduct });
    // Needs the lines and the restaurant that `initialize` has just set; without a restaurant, the
    // gaps stay.
    completeLines(this.products, this.restaurant);
  }

  /** Whether both contain the same products. */
  equals(other: FavoriteOrder): boolean {
    // The order of the lines doesn't matter, and neither do name, id or restaurant. Two empty
    // orders are equal.
    return (
      this.products.length === other.products.length &&
      other.products.every((line) => this.products.some((own) => own.equals(line)))
    );
  }
}
