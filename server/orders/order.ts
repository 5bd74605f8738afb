/*
 * Describes placed orders in the form the app receives, as opposed to `StoredOrder`, which the
 * server keeps. `Orders.show` produces it, and `Orders.change` accepts a subset of its fields as
 * overrides.
 */
import type { Address, BasketChoice, BasketField, TimeMode } from '../baskets/basket.ts';
import type { HandoffMode, Image } from '../restaurants/restaurant.ts';

export type OrderStatus = 'Scheduled' | 'In Progress' | 'Completed' | 'Canceled';

export interface OrderProduct {
  /** The product's id on the menu. Order screens use it to find category and picture. */
  id: number;
  productId: number;
  productid: number;
  /**
   * Identifies the product across restaurants: product 1106 has the `productid` 70011106 at
   * restaurant 7001.
   */
  chainproductid: number;
  name: string;
  quantity: number;
  costperproduct: number;
  totalcost: number;
  recipient: string;
  specialinstructions: string | null;
  images?: Image[];
  choices: Omit<BasketChoice, 'price'>[];
}

/** An order as the app reads it. */
export interface Order {
  id: string;
  oloid: string;
  orderref: string;
  status: OrderStatus;
  /**
   * True while the status is `Scheduled`, when the order may still be canceled or edited.
   */
  iseditable: boolean;
  hasolopass: boolean;
  timemode: TimeMode;
  timeplaced: string;
  readytime: string;
  deliverymode: HandoffMode;
  vendorid: number;
  vendorname?: string;
  vendorextref: string;
  products: OrderProduct[];
  /**
   * Ordered products that are currently unavailable, kept apart from `products`.
   */
  unavailableproducts: OrderProduct[];
  subtotal: number;
  discount: number;
  discounts: { description: string; amount: number }[];
  salestax: number;
  taxes: { label: string; tax: number }[];
  fees: { description: string; amount: number }[];
  customerhandoffcharge: number;
  tip: number;
  total: number;
  customfields: BasketField[];
  deliveryaddress: Address | null;
  arrivalstatus: string | null;
  billingaccountids: (string | number)[];
}
