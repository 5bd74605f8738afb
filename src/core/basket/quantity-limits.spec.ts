/*
 * Checks the quantity range of a product against one shared basket, with and without a line being
 * edited.
 */
import { CategoryProduct } from '../menu/category-product';
import { Basket } from './basket';
import { quantityLimits } from './quantity-limits';

describe('quantityLimits', () => {
  const line = (id: number, productId: number, quantity: number) => ({ id, productId, quantity });
  const basket = new Basket({ products: [line(1, 5, 2), line(2, 5, 1), line(3, 6, 4)] });

  it.each([
    { limits: {}, edited: undefined, least: 1, most: 100 },
    { limits: { minimumquantity: 2, maximumquantity: 3 }, edited: undefined, least: 2, most: 3 },
    { limits: { maximumbasketquantity: 5 }, edited: undefined, least: 1, most: 2 },
    { limits: { maximumbasketquantity: 5 }, edited: { id: 1 }, least: 1, most: 4 },
    { limits: { maximumbasketquantity: 3 }, edited: undefined, least: 1, most: 1 },
  ])('returns $least to $most with $limits', ({ limits, edited, least, most }) => {
    const product = new CategoryProduct({ id: 5, ...limits });
    expect(quantityLimits(product, basket, edited)).toEqual({ least, most });
  });
});
