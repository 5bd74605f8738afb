import { BaseModel, DataOf } from '../record/base-model';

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
