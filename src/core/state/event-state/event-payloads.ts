import type { AddToBagContext } from '../../basket/add-to-bag-context';
import { Basket } from '../../basket/basket';
import type { BasketOrigin } from '../../basket/basket-origin';
import { BasketProduct } from '../../basket/basket-product';
import type { HandoffMode } from '../../basket/handoff-mode';
import { CategoryProduct } from '../../menu/category-product';
import { LastSessionOrder } from '../../order/last-session-order';
import { Order } from '../../order/order';
import { BaseModel, DataOf } from '../../record/base-model';
import { Restaurant } from '../../restaurant/restaurant';
import type { User } from '../../user/user';

/** An event with only a name and parameters. */
export class GenericEvent extends BaseModel {
  /** The event name in the old format; "event" for events with a category. */
  declare event?: string;
  declare event_name?: string;
  declare category?: string;
  declare action?: string;
  declare label?: string;
  declare params?: Record<string, unknown>;

  constructor(data: Partial<GenericEvent>) {
    super();
    this.initialize(data);
  }
}

/** A product from the menu and its line in the basket. */
abstract class ProductEvent extends BaseModel {
  declare categoryProduct?: CategoryProduct;
}

export class AddedToBasketEvent extends ProductEvent {
  declare basketProduct?: BasketProduct;
  /** How the product was added, or how the whole basket was started. */
  declare addMethod?: AddToBagContext | BasketOrigin;

  constructor(data: DataOf<AddedToBasketEvent>) {
    super();
    this.initialize(data, { categoryProduct: CategoryProduct, basketProduct: BasketProduct });
  }
}

export class RemovedFromBasketEvent extends ProductEvent {
  declare basketProduct?: BasketProduct;
  /** The cost of the whole line, if it was removed completely. */
  declare cost?: number;

  constructor(data: DataOf<RemovedFromBasketEvent>) {
    super();
    this.initialize(data, { categoryProduct: CategoryProduct, basketProduct: BasketProduct });
  }
}

export class ProductImpressionEvent extends ProductEvent {
  static readonly CAROUSEL = 'Homepage Featured Carousel';
  static readonly MENU = 'Menu Category Page';
  static readonly RECOMMENDED = 'Cart Recommended Additions';

  declare position?: number;
  declare list?: string;

  constructor(data: DataOf<ProductImpressionEvent>) {
    super();
    this.initialize(data, { categoryProduct: CategoryProduct });
  }
}

export class ProductClickedEvent extends ProductEvent {
  static readonly CAROUSEL = ProductImpressionEvent.CAROUSEL;
  static readonly MENU = ProductImpressionEvent.MENU;
  static readonly RECOMMENDED = ProductImpressionEvent.RECOMMENDED;

  declare position?: number;
  declare list?: string;

  constructor(data: DataOf<ProductClickedEvent>) {
    super();
    this.initialize(data, { categoryProduct: CategoryProduct });
  }
}

export class ProductViewedEvent extends ProductEvent {
  declare list?: string;
  declare spotlight?: boolean;

  constructor(data: DataOf<ProductViewedEvent>) {
    super();
    this.initialize(data, { categoryProduct: CategoryProduct });
  }
}

export class ProductPair extends AddedToBasketEvent {}

/** Returns the lines of a bag or order, each with its product from the menu. */
export function linesOf({ products }: { products: BasketProduct[] }) {
  return products.map((basketProduct) => ({
    categoryProduct: basketProduct.categoryProduct,
    basketProduct,
  }));
}

/** The bag's content at a step toward the order. */
export class CartViewedEvent extends BaseModel {
  declare products: ProductPair[];

  constructor(data: DataOf<CartViewedEvent>) {
    super();
    this.initialize(data, { products: ProductPair });
  }
}

export class CheckoutClickedEvent extends CartViewedEvent {}

export class CheckoutEvent extends BaseModel {
  declare location?: Restaurant;
  declare lastSessionOrder?: LastSessionOrder;
  declare products?: ProductPair[];
  /** Names of the payment methods, sorted and joined. */
  declare paymentType?: string;

  constructor(data: DataOf<CheckoutEvent>) {
    super();
    this.initialize(data, {
      location: Restaurant,
      lastSessionOrder: LastSessionOrder,
      products: ProductPair,
    });
  }
}

export class StartOrderEvent extends BaseModel {
  declare order?: Basket;
  declare origin?: BasketOrigin;

  constructor(data: DataOf<StartOrderEvent>) {
    super();
    this.initialize(data, { order: Basket });
  }
}

export class CancelEvent extends BaseModel {
  declare orderResponse?: Order;

  constructor(data: DataOf<CancelEvent>) {
    super();
    this.initialize(data, { orderResponse: Order });
  }
}

// The other events are plain objects.

export interface DiscountAddedEvent {
  discount_event: 'reward_applied' | 'promo_applied' | 'offer_applied';
  discount_name?: string;
  discount_amount?: number;
  loyalty_value?: unknown;
  discount_code?: string;
  discount_id?: string;
}

export interface PageViewedEvent {
  url: string;
  title: string;
}

export interface StoreViewedEvent {
  location: Restaurant;
}

export interface LocationSearchedEvent {
  /** The search text, or "delivery" if the delivery tab is open. */
  term: string;
  orderType: 'delivery' | 'pickup';
}

export interface MenuViewedEvent {
  handoffMode?: HandoffMode;
  locationName?: string;
}

export interface AccountLoginEvent {
  type: string;
  success: boolean;
}

export interface AccountCreatedEvent {
  type: string;
  success: boolean;
  profile?: User;
  event?: string;
}

export interface AccountUpdatedEvent {
  type: string;
  success: boolean;
  /** Only the changed fields. */
  profile?: Partial<User>;
}
