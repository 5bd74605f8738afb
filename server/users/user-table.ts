import type { Details } from './user.ts';

/** The users of the seed data. */
export const userTable: (Details & { userId: string; password?: string })[] = [
  {
    userId: 'us-0001',
    firstName: 'Dana',
    lastName: 'Reyes',
    email: 'dana@example.com',
    phone: '+12175550143',
    zipCode: '60991',
    birthday: '1990-02-14',
    emailOptIn: true,
    // She opted out by replying to a text message.
    smsOptIn: true,
    marketingSms: false,
    favouriteLocationExtrefs: '101',
    favouriteLocationIds: '101',
    hasNestedProfile: true,
    password: 'Brunch-4-two!',
  },
  {
    userId: 'us-0002',
    firstName: 'Sam',
    lastName: 'Okar',
    email: 'sam@example.com',
    phone: '+12175550188',
  },
  {
    userId: 'us-0003',
    firstName: 'Lina',
    lastName: 'Moss',
    email: 'taken@example.com',
    phone: '+12175550199',
  },
  // Signs in with Apple or Google and has to complete the sign-up.
  {
    userId: 'us-0004',
    firstName: 'Imre',
    lastName: 'Valk',
    email: 'imre@example.com',
    termsAndConditions: false,
  },
];
