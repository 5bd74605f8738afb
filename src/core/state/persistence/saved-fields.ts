import type { AppState } from '../app-state/app-state';
import type { LocalAppState } from '../local-app-state/local-app-state';
import type { RootState } from '../root-state';
import { Belonging, belongingWith } from './personal-fields';

interface Saving {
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
    authentication: {},
    authenticationOauth: {},
    pendingAccountConfirmation: {},
    basket: {
      leftOut: ['restaurant', 'crosssell', 'cuvel', 'categoryProduct', 'images'],
    },
    unansweredPayment: {},
    unansweredChanges: {},
    tipIndex: {},
    userTip: {},
    defaultTip: { canWait: true },
    lastSessionOrder: {
      leftOut: ['menu', 'calendars', 'hoursLabelToday', 'crosssell', 'cuvel', ...paymentSecrets],
    },
    confirmationPageViewed: { canWait: true },
    selectedLocation: { leftOut: ['menu'] },
    redirect: { canWait: true },
    mobileAppSettings: {},
  },
  localAppState: {
    authMode: {},
    authSSO: {},
    authPhone: {},
    authRequestId: {},
    otpCountdownExpiry: {},
    leftBehind: {},
    basketLastModifiedTimestamp: { canWait: true },
    groupOrder: { leftOut: ['menu'] },
    groupOrderParticipantName: {},
    isGroupOrderChecked: {},
    waitlistDetails: { leftOut: ['menu'] },
    userEggmoji: {},
    // Whoever follows the party ends it, once that has gone.
    activeTrip: {},
  },
};

export interface SavedField extends Saving {
  slice: keyof SavedSlices;
  name: string;
  /** What it belongs to, unless it is the device's or the account's. */
  personal?: Belonging;
}

export const savedFields: SavedField[] = Object.entries(savedSlices).flatMap(([slice, fields]) =>
  Object.entries(fields as Record<string, Saving>).map(([name, saving]) => ({
    slice: slice as keyof SavedSlices,
    name,
    personal: belongingWith(name),
    ...saving,
  })),
);

export function valueOf(state: RootState, { slice, name }: SavedField): unknown {
  return (state[slice] as Record<string, unknown>)[name];
}
