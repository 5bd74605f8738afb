import { inject } from '@angular/core';
import { ValidatorFn } from '@angular/forms';
import { ENVIRONMENT } from '../../core/config/environment';
import { translate } from '../../core/texts/translate';

interface Rule {
  pattern: RegExp;
  text: string;
}

const upperCase: Rule = { pattern: /[A-Z]/, text: 'Error.password.missing.upper_case' };
const number: Rule = { pattern: /\d/, text: 'Error.password.missing.number' };
const strength: Rule[] = [
  { pattern: /.{8}/, text: 'Error.password.missing.length' },
  upperCase,
  { pattern: /[a-z]/, text: 'Error.password.missing.lower_case' },
  number,
  { pattern: /[#?!@$%^&*-]/, text: 'Error.password.missing.sign' },
];

export const strengthDescription = translate('Error.password.strength');

/**
 * Validates the password of a new account. Only the length is required here; the message also
 * names the provider's other rules.
 */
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

/** Validates the new password of an existing account. */
export function passwordStrength(): ValidatorFn {
  const { showMissingPasswordRequirement } = inject(ENVIRONMENT);
  return ({ value: password }) => {
    const missing = missingIn(password, strength);
    if (!password || !missing) return null;
    const needs = `${translate('Error.password.password_must_include')} ${missing}.`;
    return { strength: showMissingPasswordRequirement ? needs : strengthDescription };
  };
}

function missingIn(password: string, rules: Rule[]): string {
  return rules
    .filter(({ pattern }) => !pattern.test(password))
    .map(({ text }) => translate(text))
    .join(', ');
}
