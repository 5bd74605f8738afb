/*
 * Builds the receipt as a single string: title, products, then sums. It prints the basket's own
 * amounts and adds up nothing.
 */
import type { Basket } from '../../core/basket/basket';
import { escapeHtml } from '../../core/texts/escape-html';
import { translate } from '../../core/texts/translate';

/** Returns the HTML of a kiosk's receipt. */
export function receiptOf({ products, subtotal, salestax, tip, total }: Basket): string {
  const sum = (key: string, amount: number) => `<h4>${translate(key, { amount })} </h4>`;
  // A tax of 0 still gets its line, as only null or undefined drops it, but a tip of 0 doesn't.
  return [
    ` <h2> ${translate('Kiosk.receipt.title')} </h2><br>`,
    ...products.map(({ name, totalcost }) => `<span>${escapeHtml(name)}: ${totalcost}</span><br>`),
    `${sum('Kiosk.receipt.subtotal', subtotal)}<br>`,
    salestax == null ? '' : `${sum('Kiosk.receipt.tax', salestax)}<br>`,
    tip ? `${sum('Kiosk.receipt.tip', tip)}<br>` : '',
    sum('Kiosk.receipt.total', total),
  ].join('');
}
