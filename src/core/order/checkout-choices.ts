import type { PaymentType } from '../payment/payment-type';
import { BaseModel, DataOf, unset } from '../record/base-model';
import type { BillingScheme, BillingSchemeAccount } from './billing-scheme';

/** One choice of tip: a percentage, and what it comes to now. */
export class TipPreset extends BaseModel {
  key: number | null = null;
  value: number | null = null;
  declare isDefault?: boolean;
  declare isCusttom?: boolean;

  constructor(data?: DataOf<TipPreset>) {
    super();
    this.initialize(data);
  }
}

/** One payment line on the checkout page; `instance` is the block that shows it. */
export class PaymentContainer<Block = unknown> extends BaseModel {
  type: PaymentType = unset;
  billingScheme: BillingScheme = unset;
  billingSchemeAccount: BillingSchemeAccount | null = null;
  selected = false;
  added = false;
  declare instance?: Block;

  constructor(data?: DataOf<PaymentContainer<Block>>) {
    super();
    this.initialize(data);
  }
}

/** Tells which payment block changed, among all that are shown. */
export class PaymentListChange<Block = unknown> extends BaseModel {
  changed: Block | null = null;
  list: Block[] = [];

  constructor(data?: DataOf<PaymentListChange<Block>>) {
    super();
    this.initialize(data);
  }
}
