import { choose, PaymentSource, shareBill, deselect } from './payment-rules';

const card: PaymentSource = { id: 'card', kind: 'creditcard', chosen: false };
const usualCard: PaymentSource = { ...card, id: 'usual', isDefault: true };
const till: PaymentSource = { id: 'till', kind: 'payinstore', chosen: false };
const mealPlan: PaymentSource = { id: 'plan', kind: 'prepaid', chosen: false };
const gift = (balance?: number): PaymentSource => ({
  id: `gift-${balance}`,
  kind: 'giftcard',
  chosen: false,
  balance,
});
const chosen = (payer: PaymentSource): PaymentSource => ({ ...payer, chosen: true });

describe('splitting the bill', () => {
  const bill = { total: 30, tip: 4, canSplit: true };

  it.each([
    { case: 'one card', lines: [chosen(card), till], shares: ['30 with 4', ''] },
    { case: 'pay in store', lines: [card, chosen(till)], shares: ['', '30 with 4'] },
    {
      case: 'a gift card and a card for the rest',
      lines: [chosen(card), chosen(gift(12))],
      shares: ['18 with 0', '12 with 4'],
    },
    {
      case: 'gift cards that cover all, the smallest first',
      lines: [chosen(card), chosen(gift(25)), chosen(gift(10)), till, gift(5)],
      shares: ['covered', '20 with 0', '10 with 4', '', 'covered'],
    },
    {
      case: 'a tip that is larger than the smallest gift card',
      lines: [chosen(gift(3)), chosen(gift(12.1)), chosen(card)],
      shares: ['3 with 3', '12.1 with 1', '14.9 with 0'],
    },
    {
      case: 'a gift card that has become needless',
      lines: [chosen(gift(30)), chosen(gift(40))],
      shares: ['30 with 4', 'covered'],
    },
    {
      case: 'one payment only',
      lines: [chosen(card), chosen(gift(12)), gift(40)],
      canSplit: false,
      shares: ['30 with 4', 'tooLittle', ''],
    },
    {
      case: 'a gift card that has been spent meanwhile',
      lines: [chosen(gift(0)), chosen(card)],
      shares: ['empty', '30 with 4'],
    },
    {
      case: 'a gift card that cannot be read',
      lines: [chosen(gift()), chosen(card)],
      shares: ['unread', '30 with 4'],
    },
    {
      case: 'a card that has expired',
      lines: [chosen({ ...card, isExpired: true }), chosen(gift(12))],
      shares: ['expired', '12 with 4'],
    },
    {
      case: 'a meal plan at once',
      lines: [chosen(mealPlan)],
      shares: ['30 with 4'],
    },
    {
      case: 'a meal plan, but for later',
      lines: [chosen(mealPlan), card],
      isForLater: true,
      shares: ['tooEarly', ''],
    },
    { case: 'nothing to pay', lines: [chosen(card)], total: 0, tip: 0, shares: ['covered'] },
  ])('$case', ({ lines, shares, ...own }) => {
    const all = shareBill(lines, { ...bill, ...own });

    const texts = all.map(({ pays, amount, tip, blocked = '' }) =>
      pays ? `${amount} with ${tip}` : blocked,
    );
    expect(texts).toEqual(shares);
  });
});

describe('choosing a payment method', () => {
  const chosenIn = (lines: PaymentSource[]) => lines.map((line) => Number(line.chosen)).join('');

  it.each([
    {
      tap: 'a card beside a gift card',
      lines: [card, chosen(usualCard), chosen(gift(5))],
      now: '101',
    },
    { tap: 'pay in store', lines: [till, chosen(card), chosen(gift(5))], now: '100' },
    { tap: 'a gift card', lines: [gift(5), chosen(gift(9)), chosen(card)], now: '111' },
    { tap: 'a gift card instead of paying in store', lines: [gift(5), chosen(till)], now: '10' },
    { tap: 'without split payments', lines: [gift(50), chosen(card)], canSplit: false, now: '10' },
  ])('a tap on the first method updates the selection: $tap', ({ lines, now, canSplit = true }) => {
    expect(chosenIn(choose(lines, lines[0]!.id, canSplit))).toBe(now);
  });

  it.each([
    { case: 'comes back', lines: [chosen(gift(50)), card, usualCard], now: '001' },
    {
      case: 'stays away beside another',
      lines: [chosen(gift(5)), chosen(card), usualCard],
      now: '010',
    },
    {
      case: 'that has expired stays away',
      lines: [chosen(gift(50)), { ...usualCard, isExpired: true }],
      now: '00',
    },
    { case: 'that does not exist is not replaced', lines: [chosen(gift(5)), card], now: '00' },
  ])('after a gift card is deselected, the default card $case', ({ lines, now }) => {
    expect(chosenIn(deselect(lines, lines[0]!.id, true))).toBe(now);
  });
});
