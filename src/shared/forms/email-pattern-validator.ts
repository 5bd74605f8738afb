import { ValidatorFn } from '@angular/forms';

/** Matches one complete email address. Rejects a repeated ending (".com.com"), which is a typo. */
const emailPattern =
  /^(?!.*\.([a-z]{2,4})\.\1$)[\w!#$%&'*+/=?^`{|}~-]+(\.[\w!#$%&'*+/=?^`{|}~-]+)*@([a-z\d]+(-+[a-z\d]+)*\.)+[a-z]{2,}$/i;

/** Ignores spaces around the address, because phone keyboards add them. */
export function emailPatternValidator(pattern = emailPattern): ValidatorFn {
  return ({ value }) => {
    const email = String(value ?? '').trim();
    if (!email || pattern.test(email)) return null;
    return { pattern: { requiredPattern: String(pattern), actualValue: value } };
  };
}
