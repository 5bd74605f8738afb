import type { Basket } from '../../core/basket/basket';
import { escapeHtml } from '../../core/texts/escape-html';

/** What a kiosk prints of an order. */
export function receiptOf({ products, subtotal, salestax, tip, total }: Basket): string {
  return [
    ' <h2> This is the receipt </h2><br>',
    ...products.map(({ name, totalcost }) => `<span>${escapeHtml(name)}: ${totalcost}</span><br>`),
    `<h4>SubTotal: ${subtotal} </h4><br>`,
    `<h4>Tax: ${salestax} </h4><br>`,
    tip ? `<h4>Tip: ${tip} </h4><br>` : '',
    `<h4>Total: ${total} </h4>`,
  ].join('');
}
