const brandsWithIcon = ['visa', 'mastercard', 'amex', 'discover'];

/** The icon of a saved card, by its brand where we have one. */
export function cardIcon(brand = ''): string {
  const name = brand.toLowerCase();
  return brandsWithIcon.includes(name) ? `24-${name}-card` : '16-credit-card';
}
