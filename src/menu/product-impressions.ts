import type { Category } from '../core/menu/category';
import { ProductImpressionEvent } from '../core/state/event-state/event-payloads';

/** A guest has seen the products of a category, in this list. */
export function productImpressions({ products }: Category, list: string): ProductImpressionEvent[] {
  return products.map(
    (categoryProduct, position) => new ProductImpressionEvent({ categoryProduct, position, list }),
  );
}
