let rules: Intl.PluralRules | undefined;
const endings: Partial<Record<Intl.LDMLPluralRule, string>> = { one: 'st', two: 'nd', few: 'rd' };

/** Returns "1st", "2nd", "3rd", "4th" … "11th" … "21st". */
export function ordinal(number: number): string {
  // Created on first use, because this is slow on phones.
  rules ??= new Intl.PluralRules('en', { type: 'ordinal' });
  return `${number}${endings[rules.select(number)] ?? 'th'}`;
}
