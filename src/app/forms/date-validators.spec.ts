import { FormControl } from '@angular/forms';
import { clock } from '../../core/time/clock';
import { DateValidators } from './date-validators';

describe('a date', () => {
  beforeEach(() => clock.set(new Date(2026, 2, 10, 9).valueOf()));
  afterEach(() => clock.reset());

  const { validDate, notFutureDate, ageLimit } = DateValidators;
  it.each([
    { rule: validDate(), date: '02/29/2024', errors: null },
    { rule: validDate(), date: '02/30/1990', errors: { dateInvalid: true } },
    { rule: validDate(), date: '2/3/1990', errors: { dateInvalid: true } },
    { rule: validDate(), date: '', errors: { dateInvalid: true } },
    { rule: validDate('YYYY-MM-DD'), date: '1990-02-14', errors: null },
    { rule: notFutureDate(), date: '03/10/2026', errors: null },
    { rule: notFutureDate(), date: '03/11/2026', errors: { dateIsInFuture: true } },
    { rule: notFutureDate(), date: '', errors: null },
    { rule: ageLimit(18, 'min'), date: '03/10/2008', errors: null },
    { rule: ageLimit(18, 'min'), date: '03/11/2008', errors: { minAge: true } },
    { rule: ageLimit(18, 'max'), date: '03/10/2008', errors: null },
    { rule: ageLimit(18, 'max'), date: '03/09/2008', errors: { maxAge: true } },
  ])('of "$date" has the errors $errors', ({ rule, date, errors }) => {
    expect(rule(new FormControl(date))).toEqual(errors);
  });
});
