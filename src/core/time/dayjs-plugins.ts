import { Dayjs, PluginFunc } from 'dayjs/esm';
import { clock } from './clock';

const minute = 60_000;

/** Private fields of a day.js value. If `$u` is set, day.js uses the UTC fields of `$d`. */
type DayjsInternals = Dayjs & { $u?: boolean; $d: Date; $offset?: number };

type UtcOffset = (offset?: number | string, keepLocalTime?: boolean) => number | Dayjs;

/**
 * Stores a time with a fixed offset as the UTC fields of a shifted date. The official utc plugin
 * shifts the device's local date, which is an hour off near daylight saving changes.
 */
export const fixedOffset: PluginFunc = (_options, { prototype }, dayjs) => {
  const { valueOf, toDate, format } = prototype as DayjsInternals;
  const utcOffset = prototype.utcOffset as UtcOffset;
  const isFixed = ({ $u, $offset }: DayjsInternals) => $u === true && $offset !== undefined;

  Object.assign(prototype, {
    utcOffset(this: DayjsInternals, offset?: number | string, keepLocalTime = false) {
      if (offset === undefined) return isFixed(this) ? this.$offset : utcOffset.call(this);
      if (typeof offset === 'string') return utcOffset.call(this, offset, keepLocalTime);

      const minutes = Math.abs(offset) <= 16 ? offset * 60 : offset;
      const shift = keepLocalTime ? this.utcOffset() : minutes;
      const shifted = dayjs.utc(this.valueOf() + shift * minute) as DayjsInternals;
      shifted.$offset = minutes;
      return shifted;
    },

    valueOf(this: DayjsInternals) {
      return isFixed(this) ? this.$d.valueOf() - this.$offset! * minute : valueOf.call(this);
    },

    toDate(this: DayjsInternals, type?: 's') {
      // Day.js passes 's' when it needs the date to change its fields.
      if (type === 's' && isFixed(this)) return new Date(this.$d);
      return (toDate as (type?: 's') => Date).call(this, type);
    },

    format(this: DayjsInternals, template?: string) {
      return format.call(this, template ?? (isFixed(this) ? 'YYYY-MM-DDTHH:mm:ssZ' : undefined));
    },
  });
};

/** Makes `dayjs()` and `dayjs.utc()` use the app's clock. */
export const appClock: PluginFunc = (_options, { prototype }) => {
  const inner = prototype as unknown as { parse(config: { date?: unknown }): void };
  const { parse } = inner;

  inner.parse = function (config) {
    parse.call(
      this,
      config.date === undefined ? Object.assign(config, { date: clock.now() }) : config,
    );
  };
};
