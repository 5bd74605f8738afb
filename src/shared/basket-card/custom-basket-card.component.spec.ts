/*
 * Renders the card through `openScreen` with lines built by `aLine`, and compares the text a guest
 * sees or the quantities the card emits. Each test sets just the fields that it is about.
 */
import { aLine } from '../../core/testing/records';
import { openScreen } from '../testing/open-screen';
import { CustomBasketCardComponent } from './custom-basket-card.component';

// Zero is a price and is shown, while null leaves the price empty.
it.each([
  { totalcost: 11.5, price: '$11.50' },
  { totalcost: 0, price: '$0.00' },
  { totalcost: null, price: '' },
])('a line with the price $totalcost shows "$price"', async ({ totalcost, price }) => {
  const card = await openScreen(CustomBasketCardComponent, { product: aLine({ totalcost }) });

  expect(card.text()).toBe(`Market Omelet${price}Qty: 1`);
});

it('a line without a quantity shows none', async () => {
  // The type forbids null, hence the cast. No `quantity` input is set, so the card falls back to
  // this null.
  const product = aLine({ quantity: null as unknown as number });
  const card = await openScreen(CustomBasketCardComponent, { product });

  expect(card.text()).not.toContain('Qty');
});

it('a quantity above a lowered maximum goes straight to the maximum', async () => {
  const card = await openScreen(CustomBasketCardComponent, {
    product: aLine({ quantity: 6 }),
    editable: true,
    limits: { least: 1, most: 4 },
  });
  const quantities: number[] = [];
  card.fixture.componentInstance.quantityChange.subscribe((quantity) => quantities.push(quantity));
  await card.press('Decrease Quantity');

  // The card emits the smaller of the selector's value and its maximum, so one press goes from 6
  // to 4, not to 5.
  expect(quantities).toEqual([4]);
});
