import { BaseModel, DataOf, unset } from '../record/base-model';
import { dayjs, Dayjs } from '../time/dayjs';

/** A wanted time by the restaurant's clock, as it is sent to the ordering platform. */
export class TimeWanted extends BaseModel {
  day: number = unset;
  hour: number = unset;
  minute: number = unset;
  /** 1 to 12 */
  month: number = unset;
  year: number = unset;
  ismanualfire = false;

  constructor(data?: DataOf<TimeWanted>) {
    super();
    this.initialize(data);
  }

  /** The moment at which a clock `offset` hours from UTC shows this time. */
  getDateObject(offset = 0): Dayjs {
    const { year, month, day, hour, minute } = this;
    return dayjs.utc(Date.UTC(year, month - 1, day, hour, minute)).utcOffset(offset, true);
  }
}
