import type { AppState } from '../app-state/app-state';
import type { LocalAppState } from '../local-app-state/local-app-state';

/*
 * Whose the fields of the state are. Those that stand in no list here are the device's.
 */

/** They go when their user signs out. */
export const accountFields: (keyof AppState)[] = [
  'authentication',
  'authenticationOauth',
  'authenticationOauthLoyalty',
  'pendingAccountConfirmation',
  'sessionmUser',
  'punchhUser',
  'cognitoUser',
  'contactOptions',
  'contactDetails',
  'addresses',
  'billingAccounts',
  'favoriteLocations',
  'favoriteOrders',
  'savedProducts',
  'recent',
  'rewards',
  'loyaltyScheme',
  'loyaltyPoints',
  'walletRewards',
  'purchasableRewards',
  'viewedRewards',
  'loyaltyChallenges',
  'inboxMessages',
];

/** They do, too; but guests have them as well, and keep them when they sign in. */
export const guestFields: (keyof AppState)[] = ['addressesGuest', 'curbsideArrivalOrders'];

/** What people still find here after signing out. It goes when another one signs in. */
export type Belonging = 'basket' | 'lastSessionOrder' | 'waitlistDetails';

const fieldsOf: Record<Belonging, (keyof AppState | keyof LocalAppState)[]> = {
  basket: [
    'basket',
    'unansweredPayment',
    'unansweredChanges',
    'tipIndex',
    'userTip',
    'defaultTip',
    'basketLastModifiedTimestamp',
    'groupOrder',
    'groupOrderParticipantName',
    'isGroupOrderChecked',
  ],
  lastSessionOrder: ['lastSessionOrder', 'confirmationPageViewed'],
  waitlistDetails: ['waitlistDetails', 'userEggmoji'],
};

export function belongingWith(field: string): Belonging | undefined {
  const isHere = ([, fields]: [string, string[]]) => fields.includes(field);
  return Object.entries(fieldsOf).find(isHere)?.[0] as Belonging | undefined;
}
