import { BaseModel, DataOf } from '../record/base-model';
import { Dayjs, dayjs } from '../time/dayjs';

const LoyaltyHistoryEventType = {
  REDEMPTION: 'Redemption',
  CHECKIN: 'Checkin',
} as const;

/** An entry in the points history. */
export class LoyaltyHistoryEvent extends BaseModel {
  declare event_type?: string;
  declare event_title?: string;
  declare event_value?: string;
  declare description?: string;
  declare date?: Dayjs;
  declare event_expiry?: Dayjs;

  constructor(data?: Omit<DataOf<LoyaltyHistoryEvent>, 'event_value_points'>) {
    super();
    this.initialize(data);
    for (const field of ['event_title', 'event_value', 'description'] as const) {
      this[field] = this[field]?.replace(/punches/i, '');
    }
    for (const field of ['date', 'event_expiry'] as const) {
      if (this[field]) this[field] = dayjs(this[field]);
    }
    this.event_value = this.event_value?.replace('(0)', '');
  }

  get event_value_points(): string | undefined {
    const redeemed = this.event_type === LoyaltyHistoryEventType.REDEMPTION;
    return redeemed ? this.formatRedemptionPoints() : this.event_value;
  }

  formatRedemptionPoints(): string {
    const points = this.event_value?.replace(/[{}()]/g, '');
    return !points || points === '0' || points === 'Item' ? '' : `-${points}`;
  }
}
