import { inject } from '@angular/core';
import { ValidatorFn } from '@angular/forms';
import { ENVIRONMENT } from '../../core/config/environment';
import { translate } from '../../core/texts/translate';

interface Rule {
  pattern: RegExp;
  text: string;
}

const upperCase: Rule = { pattern: /[A-Z]/, text: '1 uppercase letter' };
const number: Rule = { pattern: /\d/, text: '1 number' };
const strength: Rule[] = [
  { pattern: /.{8}/, text: '8 characters' },
  upperCase,
  { pattern: /[a-z]/, text: '1 lowercase letter' },
  number,
  { pattern: /[#?!@$%^&*-]/, text: 'one of # ? ! @ $ % ^ & * -' },
];

export const strengthInWords =
  'Use 8 to 25 characters with an uppercase letter, a lowercase letter, a number and one of # ? ! @ $ % ^ & * -';

/** For a new account. What else its provider may ask for is said along with the length. */
export function passwordLength(): ValidatorFn {
  const { showMissingPasswordRequirement } = inject(ENVIRONMENT);
  return ({ value: password }) => {
    if (!password || password.length >= 8) return null;
    const include = showMissingPasswordRequirement
      ? missingIn(password, [upperCase, number])
      : translate('Error.password.password_requirements');
    const also = include && ` ${translate('Common.Labels.Include')} ${include}.`;
    return { length: translate('Error.password.min') + also };
  };
}

/** For another password of an account. */
export function passwordStrength(): ValidatorFn {
  const { showMissingPasswordRequirement } = inject(ENVIRONMENT);
  return ({ value: password }) => {
    const missing = missingIn(password, strength);
    if (!password || !missing) return null;
    const needs = `${translate('Error.password.password_must_include')} ${missing}.`;
    return { strength: showMissingPasswordRequirement ? needs : strengthInWords };
  };
}

function missingIn(password: string, rules: Rule[]): string {
  return rules
    .filter(({ pattern }) => !pattern.test(password))
    .map(({ text }) => text)
    .join(', ');
}
