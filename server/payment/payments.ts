import { randomUUID } from 'node:crypto';
import type { Clock } from '../platform/clock.ts';
import { HOUR } from '../platform/local-time.ts';
import type { User } from '../users/user.ts';
import type { Card } from './cards.ts';
import { GiftCards } from './gift-cards.ts';

const checkoutLifetime = 2 * HOUR;

/** Permission to submit one basket through the card-entry frame. */
interface Checkout {
  basketId: string;
  user: User | undefined;
  endsAt: number;
}

/** Checkout tokens, the card vault and gift cards. */
export class Payments {
  readonly giftCards = new GiftCards();
  private readonly checkouts = new Map<string, Checkout>();
  private readonly vault = new Map<string, Card>();

  constructor(private readonly platform: { clock: Clock }) {}

  /** Creates the token that the card-entry frame sends instead of the user's access token. */
  createCheckoutToken(basketId: string, user: User | undefined): string {
    const token = `cot-${randomUUID()}`;
    const endsAt = this.platform.clock.now() + checkoutLifetime;
    this.checkouts.set(token, { basketId, user, endsAt });
    return token;
  }

  findCheckout(token: string, basketId: string): Checkout | undefined {
    const checkout = this.checkouts.get(token);
    const isGood = checkout?.basketId === basketId && this.platform.clock.now() < checkout.endsAt;
    return isGood ? checkout : undefined;
  }

  /** Stores the card and returns a transaction id, which leads to the card's tokens. */
  storeInVault(card: Card): string {
    const transactionId = `t-${randomUUID()}`;
    this.vault.set(tokenOf(transactionId), card);
    return transactionId;
  }

  tokensOf(transactionId: string): { transactionId: string; aliasCC: string; aliasCVV: string }[] {
    const aliasCC = tokenOf(transactionId);
    return this.vault.has(aliasCC)
      ? [{ transactionId, aliasCC, aliasCVV: tokenOf(`${transactionId}-cvv`) }]
      : [];
  }

  findCardByToken(token: string): Card | undefined {
    return this.vault.get(token);
  }
}

function tokenOf(transactionId: string): string {
  return `tok_${transactionId}`;
}
