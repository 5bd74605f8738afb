import type { CategoryProduct } from '../../core/menu/category-product';
import { ProductImpressionEvent } from '../../core/state/event-state/event-payloads';

/** Returns an event for each product that a guest has seen in a list. */
export function productImpressions(
  products: CategoryProduct[],
  list: string,
): ProductImpressionEvent[] {
  return products.map(
    (categoryProduct, position) => new ProductImpressionEvent({ categoryProduct, position, list }),
  );
}
