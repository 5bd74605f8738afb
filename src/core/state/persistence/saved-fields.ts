import type { AppState } from '../app-state/app-state';
import type { LocalAppState } from '../local-app-state/local-app-state';
import type { RootState } from '../root-state';

/** Data that stays after signing out, until another user signs in. */
export type Belonging = 'basket' | 'lastSessionOrder' | 'waitlistDetails';

/** Events that clear a saved field. */
export type ExpiryEvent =
  /** The bag was ordered or replaced, or it expired. */
  | 'bag'
  /** The guest's bag is no longer that of the group order. */
  | 'group order'
  /** The user signed out or their session expired. */
  | 'log-out'
  /** The tab was closed, or the guest returned after a long pause (phones have no tabs). */
  | 'visit';

interface SavingRules {
  /** Whose data it is. Data of the device stays when another user signs in. */
  owner: Belonging | 'user' | 'device';
  /** Events that clear it earlier. Without them, the code that sets the field also clears it. */
  expiresOn?: ExpiryEvent[];
  /** Keys that are never saved, at any depth. */
  omittedKeys?: string[];
  /** Not the guest's own input, so saving can wait until the page has loaded. */
  canWait?: true;
}

interface SavedSlices {
  appState: Partial<Record<keyof AppState, SavingRules>>;
  localAppState: Partial<Record<keyof LocalAppState, SavingRules>>;
}

// Payment data is never saved with the order.
const paymentSecrets = ['cardnumber', 'cvv', 'billingfields', 'token', 'authtoken'];

/** What survives a restart. Menus are reloaded from the server. */
const savedSlices: SavedSlices = {
  appState: {
    authentication: { owner: 'user' },
    authenticationOauth: { owner: 'user' },
    pendingAccountConfirmation: { owner: 'user' },
    basket: {
      owner: 'basket',
      omittedKeys: ['menu', 'crosssell', 'cross_sell', 'categoryProduct', 'images'],
    },
    foreignBasketId: { owner: 'basket' },
    unansweredPayment: { owner: 'basket' },
    unansweredChanges: { owner: 'basket' },
    hasReopenedOrder: { owner: 'basket', expiresOn: ['bag'] },
    tipPreset: { owner: 'basket' },
    userTip: { owner: 'basket' },
    defaultTip: { owner: 'basket', canWait: true },
    lastSessionOrder: {
      owner: 'lastSessionOrder',
      omittedKeys: ['menu', 'calendars', 'crosssell', 'cuvel', ...paymentSecrets],
    },
    confirmationPageViewed: { owner: 'lastSessionOrder', canWait: true },
    selectedLocation: { owner: 'device', omittedKeys: ['menu'] },
    redirect: { owner: 'device', expiresOn: ['visit'], canWait: true },
    mobileAppSettings: { owner: 'device' },
  },
  localAppState: {
    authMode: { owner: 'device', expiresOn: ['visit'] },
    authSSO: { owner: 'device', expiresOn: ['visit'] },
    authPhone: { owner: 'device', expiresOn: ['visit'] },
    authRequestId: { owner: 'device', expiresOn: ['visit'] },
    otpCountdownExpiry: { owner: 'device', expiresOn: ['visit'] },
    leftBehind: { owner: 'device' },
    basketLastModifiedTimestamp: { owner: 'basket', canWait: true },
    orderWish: { owner: 'basket' },
    groupOrder: { owner: 'basket', expiresOn: ['group order'], omittedKeys: ['menu'] },
    groupOrderParticipantName: { owner: 'basket', expiresOn: ['group order', 'log-out'] },
    ownLines: { owner: 'basket', expiresOn: ['group order'] },
    isGroupOrderChecked: { owner: 'basket', expiresOn: ['visit'] },
    waitlistDetails: { owner: 'waitlistDetails', omittedKeys: ['menu'] },
    isJoiningWaitlist: { owner: 'waitlistDetails', expiresOn: ['visit'] },
    userEggmoji: { owner: 'waitlistDetails' },
    // `RadarTripService` clears it when the party is over.
    activeTrip: { owner: 'device' },
  },
};

export interface SavedField extends SavingRules {
  slice: keyof SavedSlices;
  name: string;
}

export const savedFields: SavedField[] = Object.entries(savedSlices).flatMap(([slice, fields]) =>
  Object.entries(fields as Record<string, SavingRules>).map(([name, saving]) => ({
    slice: slice as keyof SavedSlices,
    name,
    ...saving,
  })),
);

/** Whether each tab has its own value. */
export function expiresWithVisit({ expiresOn }: SavedField): boolean {
  return !!expiresOn?.includes('visit');
}

export function valueOf(state: RootState, { slice, name }: SavedField): unknown {
  return (state[slice] as Record<string, unknown>)[name];
}

export function clearFields(fields: SavedField[], state: RootState): RootState {
  const filled = fields.filter((field) => valueOf(state, field) !== undefined);
  if (!filled.length) return state;
  const { appState, localAppState } = state;
  const rest = { ...state, appState: { ...appState }, localAppState: { ...localAppState } };
  for (const { slice, name } of filled) Object.assign(rest[slice], { [name]: undefined });
  return rest;
}
