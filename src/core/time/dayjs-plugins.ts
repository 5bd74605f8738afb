import { Dayjs, PluginFunc } from 'dayjs/esm';
import { clock } from './clock';

const minute = 60_000;

/** What day.js keeps inside a value. With `$u`, `$d` is read and changed by its UTC fields. */
type Insides = Dayjs & { $u?: boolean; $d: Date; $offset?: number };

type UtcOffset = (offset?: number | string, keepLocalTime?: boolean) => number | Dayjs;

/**
 * Holds a time at a fixed offset as the UTC fields of a shifted date. The utc plug-in shifts the
 * device's local date instead, which is an hour off around each change to or from summer time.
 */
export const fixedOffset: PluginFunc = (_options, { prototype }, dayjs) => {
  const { valueOf, toDate, format } = prototype as Insides;
  const utcOffset = prototype.utcOffset as UtcOffset;
  const isFixed = ({ $u, $offset }: Insides) => $u === true && $offset !== undefined;

  Object.assign(prototype, {
    utcOffset(this: Insides, offset?: number | string, keepLocalTime = false) {
      if (offset === undefined) return isFixed(this) ? this.$offset : utcOffset.call(this);
      if (typeof offset === 'string') return utcOffset.call(this, offset, keepLocalTime);

      const minutes = Math.abs(offset) <= 16 ? offset * 60 : offset;
      const shift = keepLocalTime ? this.utcOffset() : minutes;
      const shifted = dayjs.utc(this.valueOf() + shift * minute) as Insides;
      shifted.$offset = minutes;
      return shifted;
    },

    valueOf(this: Insides) {
      return isFixed(this) ? this.$d.valueOf() - this.$offset! * minute : valueOf.call(this);
    },

    toDate(this: Insides, type?: 's') {
      // Day.js asks for 's' when it wants the date whose fields it is going to set.
      if (type === 's' && isFixed(this)) return new Date(this.$d);
      return (toDate as (type?: 's') => Date).call(this, type);
    },

    format(this: Insides, template?: string) {
      return format.call(this, template ?? (isFixed(this) ? 'YYYY-MM-DDTHH:mm:ssZ' : undefined));
    },
  });
};

/** Makes `dayjs()` and `dayjs.utc()` ask the app's clock for the present time. */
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
