import { toUSD } from '../money/money';
import { BaseModel, DataOf } from '../record/base-model';

/** A tip option: the percentage and the current amount. */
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

/** Returns the tip for a percentage. */
export function shareOf(subtotal: number, percent: number): number {
  return toUSD((subtotal * percent) / 100);
}

/** Returns the percentage that equals this tip, if there is one. */
export function findPercent(
  percents: number[],
  { tip, subtotal }: { tip: number; subtotal: number },
): number | undefined {
  return percents.find((percent) => shareOf(subtotal, percent) === tip);
}
