import type { AppState } from '../app-state/app-state';
import type { LocalAppState } from '../local-app-state/local-app-state';
import type { RootState } from '../root-state';

/** What people still find here after signing out. It goes when another one signs in. */
export type Belonging = 'basket' | 'lastSessionOrder' | 'waitlistDetails';

/** What ends a field. */
export type End =
  /** A group order whose bag is no longer the guest's. */
  | 'group order'
  /** Whoever was signed in is not any more. */
  | 'log-out'
  /** The tab is closed, or the guest comes back after a while: a phone has no tabs. */
  | 'visit';

interface Saving {
  /** Whose it is, and with whom it goes. What is the device's is there for the next one, too. */
  of: Belonging | 'user' | 'device';
  /** What ends it before that. Else whoever writes it does. */
  endsWith?: End[];
  /** Keys that stay out of what is saved, at any depth. */
  leftOut?: string[];
  /** It comes without a guest's doing, and can wait to be written until the page is at rest. */
  canWait?: true;
}

interface SavedSlices {
  appState: Partial<Record<keyof AppState, Saving>>;
  localAppState: Partial<Record<keyof LocalAppState, Saving>>;
}

// What pays is nobody's business after the order.
const paymentSecrets = ['cardnumber', 'cvv', 'billingfields', 'token', 'authtoken'];

/** What survives a restart. Menus come from the server again. */
const savedSlices: SavedSlices = {
  appState: {
    authentication: { of: 'user' },
    authenticationOauth: { of: 'user' },
    pendingAccountConfirmation: { of: 'user' },
    basket: {
      of: 'basket',
      leftOut: ['menu', 'crosssell', 'cross_sell', 'categoryProduct', 'images'],
    },
    unansweredPayment: { of: 'basket' },
    unansweredChanges: { of: 'basket' },
    tipPreset: { of: 'basket' },
    userTip: { of: 'basket' },
    defaultTip: { of: 'basket', canWait: true },
    lastSessionOrder: {
      of: 'lastSessionOrder',
      leftOut: ['menu', 'calendars', 'crosssell', 'cuvel', ...paymentSecrets],
    },
    confirmationPageViewed: { of: 'lastSessionOrder', canWait: true },
    selectedLocation: { of: 'device', leftOut: ['menu'] },
    redirect: { of: 'device', endsWith: ['visit'], canWait: true },
    mobileAppSettings: { of: 'device' },
  },
  localAppState: {
    authMode: { of: 'device', endsWith: ['visit'] },
    authSSO: { of: 'device', endsWith: ['visit'] },
    authPhone: { of: 'device', endsWith: ['visit'] },
    authRequestId: { of: 'device', endsWith: ['visit'] },
    otpCountdownExpiry: { of: 'device', endsWith: ['visit'] },
    leftBehind: { of: 'device' },
    basketLastModifiedTimestamp: { of: 'basket', canWait: true },
    orderWish: { of: 'basket' },
    groupOrder: { of: 'basket', endsWith: ['group order'], leftOut: ['menu'] },
    groupOrderParticipantName: { of: 'basket', endsWith: ['group order', 'log-out'] },
    ownLines: { of: 'basket', endsWith: ['group order'] },
    isGroupOrderChecked: { of: 'basket', endsWith: ['visit'] },
    waitlistDetails: { of: 'waitlistDetails', leftOut: ['menu'] },
    userEggmoji: { of: 'waitlistDetails' },
    // Whoever follows the party ends it, once that has gone.
    activeTrip: { of: 'device' },
  },
};

export interface SavedField extends Saving {
  slice: keyof SavedSlices;
  name: string;
}

export const savedFields: SavedField[] = Object.entries(savedSlices).flatMap(([slice, fields]) =>
  Object.entries(fields as Record<string, Saving>).map(([name, saving]) => ({
    slice: slice as keyof SavedSlices,
    name,
    ...saving,
  })),
);

/** A tab keeps them for itself. */
export function endsWithVisit({ endsWith }: SavedField): boolean {
  return !!endsWith?.includes('visit');
}

export function valueOf(state: RootState, { slice, name }: SavedField): unknown {
  return (state[slice] as Record<string, unknown>)[name];
}

export function without(gone: SavedField[], state: RootState): RootState {
  const kept = gone.filter((field) => valueOf(state, field) !== undefined);
  if (!kept.length) return state;
  const { appState, localAppState } = state;
  const rest = { ...state, appState: { ...appState }, localAppState: { ...localAppState } };
  for (const { slice, name } of kept) Object.assign(rest[slice], { [name]: undefined });
  return rest;
}
