import { ValidatorFn } from '@angular/forms';

/**
 * One whole e-mail address. An ending that stands there twice (".com.com") is a slip of the
 * keyboard, which would send the receipt nowhere.
 */
const emailPattern =
  /^(?!.*\.([a-z]{2,4})\.\1$)[\w!#$%&'*+/=?^`{|}~-]+(\.[\w!#$%&'*+/=?^`{|}~-]+)*@([a-z\d]+(-+[a-z\d]+)*\.)+[a-z]{2,}$/i;

/** Blanks around an address do no harm: phone keyboards add them. */
export function emailPatternValidator(pattern = emailPattern): ValidatorFn {
  return ({ value }) => {
    const email = String(value ?? '').trim();
    if (!email || pattern.test(email)) return null;
    return { pattern: { requiredPattern: String(pattern), actualValue: value } };
  };
}
