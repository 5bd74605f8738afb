import { toCents } from '../platform/money.ts';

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

/** The brand's gift cards and the money on them. */
export class GiftCards {
  private readonly all = new Map(giftCardTable.map((card) => [card.number, { ...card }]));

  find(number: string): GiftCard | undefined {
    return this.all.get(number.replace(/\s/g, ''));
  }

  /** Undefined as well when the PIN is wrong: nobody learns which numbers exist. */
  open(number: string, pin: string): GiftCard | undefined {
    const card = this.find(number);
    return card?.pin === pin ? card : undefined;
  }

  needsPin(beginning: string): boolean {
    return beginning.startsWith('600649');
  }

  /** A negative amount pays back. */
  charge(card: GiftCard, amount: number): void {
    card.balance = toCents(card.balance - amount);
  }
}
