/** The app shows those named exactly "Allergen" (menu) and "Calories" (product page). */
export const disclaimers = [
  {
    code: 'AL',
    name: 'Allergen',
    disclaimer: 'Our kitchens handle all major allergens.',
    images: [],
  },
  {
    code: 'CA',
    name: 'Calories',
    disclaimer: '2,000 calories a day is used for general advice. For more ',
    images: [],
  },
];
