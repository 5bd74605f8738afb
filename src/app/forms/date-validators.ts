import type { ValidatorFn } from '@angular/forms';
import { dayjs } from '../../core/time/dayjs';

const usual = 'MM/DD/YYYY';

/** Rules for whole dates, "02/14/1990" unless another format is given. */
export const DateValidators = {
  isDateValid(value: unknown, format = usual): value is string {
    return typeof value === 'string' && dayjs(value, format, true).isValid();
  },

  /** Gives a field the error `dateInvalid`, also an empty one. */
  validDate(format = usual): ValidatorFn {
    return ({ value }) =>
      DateValidators.isDateValid(value, format) ? null : { dateInvalid: true };
  },

  /** Gives a field the error `dateIsInFuture`. */
  notFutureDate(format = usual): ValidatorFn {
    return ({ value }) =>
      DateValidators.isDateValid(value, format) && dayjs(value, format).isAfter(dayjs())
        ? { dateIsInFuture: true }
        : null;
  },

  /** Gives a field the error `minAge` or `maxAge`. The birthday itself counts as reached. */
  ageLimit(years: number, kind: 'min' | 'max', format = usual): ValidatorFn {
    return ({ value }) => {
      if (!DateValidators.isDateValid(value, format)) return null;
      const reached = dayjs(value, format).add(years, 'year');
      if (kind === 'min') return reached.isAfter(dayjs(), 'day') ? { minAge: true } : null;
      return reached.isBefore(dayjs(), 'day') ? { maxAge: true } : null;
    };
  },
};
