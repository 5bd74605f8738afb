import { toUSD } from '../../core/money/money';
import { PaymentType } from '../../core/payment/payment-type';

/** What the rules have to know of a way to pay. */
export interface PaymentSource {
  id: string;
  kind: PaymentType;
  /** The guest wants to pay with it. Stays true while gift cards cover the order. */
  chosen: boolean;
  /** What a gift card holds, if that could be read. */
  balance?: number;
  /** The card that the guest has marked as the usual one. */
  isDefault?: boolean;
  /** No bank takes it any more. */
  isExpired?: boolean;
}

export interface Bill {
  total: number;
  tip: number;
  /** Whether the restaurant takes more than one payment for an order. */
  canSplit: boolean;
  /** The guest has chosen a time. */
  isForLater?: boolean;
}

/** What a way to pay comes to. */
export interface Share {
  pays: boolean;
  /** Includes the tip. */
  amount: number;
  tip: number;
  /**
   * Why it can't be chosen: gift cards pay all, or nobody knows what it holds, or it holds nothing, or
   * too little to pay alone, or it has expired, or pays only for what is wanted at once.
   */
  blocked?: 'covered' | 'unread' | 'empty' | 'tooLittle' | 'expired' | 'tooEarly';
}

/**
 * Who pays what. Gift cards come first, the smallest balance in front; a card or the restaurant's
 * till takes the rest.
 */
export function shareBill(
  payers: readonly PaymentSource[],
  { total, tip, canSplit, isForLater }: Bill,
): Share[] {
  const lackOf = ({ kind, balance, isExpired }: PaymentSource) => {
    if (isExpired) return 'expired';
    if (kind === PaymentType.Prepaid && isForLater) return 'tooEarly';
    if (kind !== PaymentType.GiftCard) return undefined;
    if (balance === undefined) return 'unread';
    if (balance <= 0) return 'empty';
    return !canSplit && balance < total ? 'tooLittle' : undefined;
  };
  const giftCards = payers
    .filter((payer) => payer.kind === PaymentType.GiftCard && payer.chosen && !lackOf(payer))
    .sort((one, other) => (one.balance ?? 0) - (other.balance ?? 0));

  let left = total;
  let tipLeft = tip;
  const take = (most: number): Share => {
    const amount = Math.min(most, left);
    const tipPart = Math.min(most, tipLeft);
    left = toUSD(left - amount);
    tipLeft = toUSD(tipLeft - tipPart);
    return { pays: true, amount, tip: tipPart };
  };

  const shares = new Map<PaymentSource, Share>();
  for (const card of giftCards) if (left > 0) shares.set(card, take(card.balance ?? 0));
  const isCovered = left <= 0;
  const rest = payers.find(
    (payer) => payer.chosen && payer.kind !== PaymentType.GiftCard && !lackOf(payer),
  );
  if (rest && !isCovered) shares.set(rest, take(left));

  return payers.map((payer) => {
    const share = shares.get(payer);
    if (share) return share;
    const isNeedless = isCovered && payer.kind !== PaymentType.PayInStore;
    const blocked = lackOf(payer) ?? (isNeedless ? 'covered' : undefined);
    return { pays: false, amount: 0, tip: 0, blocked };
  });
}

/** The choice after a tap on one way to pay. */
export function choose<Line extends PaymentSource>(
  lines: readonly Line[],
  id: string,
  canSplit: boolean,
): Line[] {
  const tapped = lines.find((line) => line.id === id);
  if (!tapped) return [...lines];
  const stays = (line: Line) => line.chosen && canSplit && goTogether(line.kind, tapped.kind);
  return lines.map((line) => ({ ...line, chosen: line === tapped || stays(line) }));
}

/** The choice once a gift card is taken off: the usual card steps in when no other card is left. */
export function takeOff<Line extends PaymentSource>(
  lines: readonly Line[],
  id: string,
  canSplit: boolean,
): Line[] {
  const others = lines.map((line) => (line.id === id ? { ...line, chosen: false } : line));
  const cards = others.filter(({ kind }) => kind === PaymentType.CreditCard);
  const usual = cards.find(({ isDefault, isExpired }) => isDefault && !isExpired);
  return usual && !cards.some(({ chosen }) => chosen) ? choose(others, usual.id, canSplit) : others;
}

/** Gift cards take any number of others and one card beside them; all else pays alone. */
function goTogether(one: PaymentType, other: PaymentType): boolean {
  const kinds = [one, other];
  return (
    kinds.includes(PaymentType.GiftCard) &&
    kinds.every((kind) => kind === PaymentType.GiftCard || kind === PaymentType.CreditCard)
  );
}
