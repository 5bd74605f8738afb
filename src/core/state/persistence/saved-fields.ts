import type { AppState } from '../app-state/app-state';
import type { LocalAppState } from '../local-app-state/local-app-state';
import type { RootState } from '../root-state';

/** Keys that stay out of what is saved, at any depth. */
type LeftOut = string[];

interface SavedSlices {
  appState: Partial<Record<keyof AppState, LeftOut>>;
  localAppState: Partial<Record<keyof LocalAppState, LeftOut>>;
}

// What pays is nobody's business after the order.
const paymentSecrets = ['cardnumber', 'cvv', 'billingfields', 'token', 'authtoken'];

/** What survives a restart. Menus come from the server again. */
const savedSlices: SavedSlices = {
  appState: {
    authentication: [],
    pendingAccountConfirmation: [],
    basket: ['restaurant', 'crosssell', 'cuvel', 'categoryProduct', 'images'],
    unansweredPayment: [],
    lastSessionOrder: [
      'menu',
      'calendars',
      'hoursLabelToday',
      'crosssell',
      'cuvel',
      ...paymentSecrets,
    ],
    redirect: [],
    tipIndex: [],
    userTip: [],
    defaultTip: [],
    authenticationOauth: [],
    confirmationPageViewed: [],
    mobileAppSettings: [],
    selectedLocation: ['menu'],
  },
  localAppState: {
    authMode: [],
    authSSO: [],
    authPhone: [],
    authRequestId: [],
    userEggmoji: [],
    waitlistDetails: ['menu'],
    otpCountdownExpiry: [],
    groupOrder: ['menu'],
    groupOrderParticipantName: [],
    basketLastModifiedTimestamp: [],
    isGroupOrderChecked: [],
    activeTrip: [],
  },
};

export interface SavedField {
  slice: keyof SavedSlices;
  name: string;
  leftOut: LeftOut;
}

export const savedFields: SavedField[] = Object.entries(savedSlices).flatMap(([slice, fields]) =>
  Object.entries(fields as Record<string, LeftOut>).map(([name, leftOut]) => ({
    slice: slice as keyof SavedSlices,
    name,
    leftOut,
  })),
);

export function valueOf(state: RootState, { slice, name }: SavedField): unknown {
  return (state[slice] as Record<string, unknown>)[name];
}
