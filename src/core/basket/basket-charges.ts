/*
 * Holds the discounts, fees and donations of a basket, built from plain data.
 */
import { BaseModel, DataOf } from '../record/base-model';
import { CopiedRecord } from '../record/copied-record';

export class Discount extends BaseModel {
  description: string | null = null;
  amount = 0;
  type: string | null = null;

  constructor(data?: DataOf<Discount>) {
    super();
    // Must follow super(): the field defaults are assigned when it returns and would overwrite
    // values copied earlier.
    this.initialize(data);
  }
}

export class Fee extends BaseModel {
  description = '';
  amount = 0;
  declare note?: string | null;

  constructor(data?: DataOf<Fee>) {
    super();
    this.initialize(data);
  }
}

export class Donation extends CopiedRecord {
  declare id?: number;
  declare description?: string;
  declare amount?: number;
}
