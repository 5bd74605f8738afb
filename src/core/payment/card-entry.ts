import { BaseModel, DataOf, unset } from '../record/base-model';
import { clock } from '../time/clock';

/** The card vault's response for an entered card. */
export class TransactionData extends BaseModel {
  result: string | null = null;
  transactionId: string | null = null;
  cardInfo: CardInfo | null = null;

  constructor(data?: DataOf<TransactionData>) {
    super();
    this.initialize(data, { cardInfo: CardInfo });
  }
}

export class CardInfo extends BaseModel {
  brand: string | null = null;
  issuer: string | null = null;
  type: string | null = null;
  distinction: string | null = null;
  country: string | null = null;

  constructor(data?: DataOf<CardInfo>) {
    super();
    this.initialize(data);
  }
}

/** Tokens that replace the card number and security code. */
export class TokenizedTransaction extends BaseModel {
  transactionId: string = unset;
  aliasCC: string = unset;
  aliasCVV: string = unset;

  constructor(data?: DataOf<TokenizedTransaction>) {
    super();
    this.initialize(data);
  }
}

/** A token that lets the hosted card fields submit one basket. It expires after `ttlInHours`. */
export class OloCheckoutPaymentToken extends BaseModel {
  ttlInHours = 2;
  accesstoken: string = unset;
  /** In milliseconds. */
  createdAt = 0;

  constructor(data?: DataOf<OloCheckoutPaymentToken>) {
    super();
    this.initialize(data);
    this.createdAt = clock.now();
  }

  isValid(): boolean {
    return clock.now() - this.createdAt < this.ttlInHours * 3_600_000;
  }
}

export class WorldpayTransactionIds extends BaseModel {
  transactionId: string | null = null;
  orderId: string | null = null;

  constructor(data?: DataOf<WorldpayTransactionIds>) {
    super();
    this.initialize(data);
  }
}
