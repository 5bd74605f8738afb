import { BaseModel, DataOf, unset } from '../record/base-model';
import { dayjs, Dayjs } from '../time/dayjs';

/** A requested order time in the restaurant's local time, as the ordering platform expects it. */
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

  /** Returns the moment when clocks `offset` hours from UTC show this time. */
  getDateObject(offset = 0): Dayjs {
    const { year, month, day, hour, minute } = this;
    return dayjs.utc(Date.UTC(year, month - 1, day, hour, minute)).utcOffset(offset, true);
  }
}
