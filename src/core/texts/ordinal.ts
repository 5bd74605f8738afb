let rules: Intl.PluralRules | undefined;
const endings: Partial<Record<Intl.LDMLPluralRule, string>> = { one: 'st', two: 'nd', few: 'rd' };

/** 1st, 2nd, 3rd, 4th … 11th … 21st */
export function ordinal(number: number): string {
  // Made when first needed: a slow phone takes its time for it.
  rules ??= new Intl.PluralRules('en', { type: 'ordinal' });
  return `${number}${endings[rules.select(number)] ?? 'th'}`;
}
