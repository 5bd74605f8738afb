import { toUSD } from '../../core/money/money';
import { PaymentType } from '../../core/payment/payment-type';

/** The part of a payment method that the rules need. */
export interface PaymentSource {
  id: string;
  kind: PaymentType;
  /** The guest wants to pay with it. Stays true while gift cards cover the order. */
  chosen: boolean;
  /** A gift card's balance, if known. */
  balance?: number;
  /** The user marked it as their default. */
  isDefault?: boolean;
  isExpired?: boolean;
}

interface Bill {
  total: number;
  tip: number;
  /** Whether the restaurant takes more than one payment for an order. */
  canSplit: boolean;
  /** The guest has chosen a time. */
  isForLater?: boolean;
}

/** How much of the bill a payment method pays. */
export interface Share {
  pays: boolean;
  /** Includes the tip. */
  amount: number;
  tip: number;
  /**
   * Why it can't be chosen: gift cards cover the bill, its balance is unknown, empty or too little
   * to pay alone, the card has expired, or it only pays for ASAP orders.
   */
  blocked?: 'covered' | 'unread' | 'empty' | 'tooLittle' | 'expired' | 'tooEarly';
}

/**
 * Splits the bill between the chosen methods. Gift cards pay first, smallest balance first; a card
 * or payment in store covers the rest.
 */
export function shareBill(
  payers: readonly PaymentSource[],
  { total, tip, canSplit, isForLater }: Bill,
): Share[] {
  const blockReasonOf = ({ kind, balance, isExpired }: PaymentSource) => {
    if (isExpired) return 'expired';
    if (kind === PaymentType.Prepaid && isForLater) return 'tooEarly';
    if (kind !== PaymentType.GiftCard) return undefined;
    if (balance === undefined) return 'unread';
    if (balance <= 0) return 'empty';
    return !canSplit && balance < total ? 'tooLittle' : undefined;
  };
  const giftCards = payers
    .filter((payer) => payer.kind === PaymentType.GiftCard && payer.chosen && !blockReasonOf(payer))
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
  const remainderPayer = payers.find(
    (payer) => payer.chosen && payer.kind !== PaymentType.GiftCard && !blockReasonOf(payer),
  );
  if (remainderPayer && !isCovered) shares.set(remainderPayer, take(left));

  return payers.map((payer) => {
    const share = shares.get(payer);
    if (share) return share;
    const isNotNeeded = isCovered && payer.kind !== PaymentType.PayInStore;
    const blocked = blockReasonOf(payer) ?? (isNotNeeded ? 'covered' : undefined);
    return { pays: false, amount: 0, tip: 0, blocked };
  });
}

/** Selects a method, and deselects those that can't be combined with it. */
export function choose<Method extends PaymentSource>(
  methods: readonly Method[],
  id: string,
  canSplit: boolean,
): Method[] {
  const tapped = methods.find((method) => method.id === id);
  if (!tapped) return [...methods];
  const stays = (method: Method) =>
    method.chosen && canSplit && canCombine(method.kind, tapped.kind);
  return methods.map((method) => ({ ...method, chosen: method === tapped || stays(method) }));
}

/** Deselects a method. If no card is left, selects the user's default card. */
export function deselect<Method extends PaymentSource>(
  methods: readonly Method[],
  id: string,
  canSplit: boolean,
): Method[] {
  const others = methods.map((method) =>
    method.id === id ? { ...method, chosen: false } : method,
  );
  const cards = others.filter(({ kind }) => kind === PaymentType.CreditCard);
  const usual = cards.find(({ isDefault, isExpired }) => isDefault && !isExpired);
  return usual && !cards.some(({ chosen }) => chosen) ? choose(others, usual.id, canSplit) : others;
}

/** Gift cards combine with each other and with one card; other methods pay alone. */
function canCombine(one: PaymentType, other: PaymentType): boolean {
  const kinds = [one, other];
  return (
    kinds.includes(PaymentType.GiftCard) &&
    kinds.every((kind) => kind === PaymentType.GiftCard || kind === PaymentType.CreditCard)
  );
}
