type Step = string | number | null | undefined;

/** The menu of a restaurant, or its page of a category or a dish, as the router takes it. */
export function menuPage(restaurant: Step, ...below: Step[]): string[] {
  return ['/location', restaurant, 'menu', ...below].flatMap((step) => (step ? `${step}` : []));
}
