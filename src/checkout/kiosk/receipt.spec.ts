/*
 * Pins the exact markup of a receipt with two products, then checks that a tip of 0 and a tax of
 * null leave out their lines.
 */
import { BasketProduct } from '../../core/basket/basket-product';
import { aBasket } from '../../core/testing/records';
import { receiptOf } from './receipt';

it('the receipt lists the order and escapes product names', () => {
  const products = [
    new BasketProduct({ name: 'Mac <b>& Cheese', totalcost: 9.5 }),
    new BasketProduct({ name: 'Juice', totalcost: 3 }),
  ];
  // The total includes the tip: 12.5 + 1.03 + 2 = 15.53.
  const sums = { subtotal: 12.5, salestax: 1.03, total: 15.53 };

  expect(receiptOf(aBasket({ products, ...sums, tip: 2 }))).toBe(
    ' <h2> This is the receipt </h2><br>' +
      '<span>Mac &lt;b&gt;&amp; Cheese: 9.5</span><br><span>Juice: 3</span><br>' +
      '<h4>SubTotal: 12.5 </h4><br><h4>Tax: 1.03 </h4><br><h4>Tip: 2 </h4><br>' +
      '<h4>Total: 15.53 </h4>',
  );
  expect(receiptOf(aBasket({ products, ...sums, tip: 0 }))).not.toContain('Tip');
  expect(receiptOf(aBasket({ products, salestax: null }))).not.toContain('Tax');
});
