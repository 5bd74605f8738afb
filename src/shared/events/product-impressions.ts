import type { CategoryProduct } from '../../core/menu/category-product';
import { ProductImpressionEvent } from '../../core/state/event-state/event-payloads';

/** A guest has seen these products, in this list. */
export function productImpressions(
  products: CategoryProduct[],
  list: string,
): ProductImpressionEvent[] {
  return products.map(
    (categoryProduct, position) => new ProductImpressionEvent({ categoryProduct, position, list }),
  );
}
