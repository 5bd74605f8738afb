import { roundToCents } from '../platform/money.ts';

export interface GiftCard {
  number: string;
  pin: string;
  balance: number;
}

const giftCardTable: GiftCard[] = [
  { number: '6006490000000025', pin: '123', balance: 25 },
  { number: '6006490000000500', pin: '123', balance: 500 },
  { number: '6006490000000000', pin: '123', balance: 0 },
  { number: '6006490000004411', pin: '123', balance: 12.5 },
];

export class GiftCards {
  private readonly all = new Map(giftCardTable.map((card) => [card.number, { ...card }]));

  find(number: string): GiftCard | undefined {
    return this.all.get(number.replace(/\s/g, ''));
  }

  /** Returns undefined for a wrong PIN too, so that nobody can find out which numbers exist. */
  findWithPin(number: string, pin: string): GiftCard | undefined {
    const card = this.find(number);
    return card?.pin === pin ? card : undefined;
  }

  needsPin(beginning: string): boolean {
    return beginning.startsWith('600649');
  }

  /** Takes money off the card. A negative amount is a refund. */
  charge(card: GiftCard, amount: number): void {
    card.balance = roundToCents(card.balance - amount);
  }
}
