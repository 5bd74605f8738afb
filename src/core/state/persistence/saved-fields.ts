import type { AppState } from '../app-state/app-state';
import type { LocalAppState } from '../local-app-state/local-app-state';
import type { RootState } from '../root-state';

/** What a person has on a device, by the field that holds it. */
export type Belonging = 'basket' | 'lastSessionOrder' | 'waitlistDetails';

interface Saving {
  /** Keys that stay out of what is saved, at any depth. */
  leftOut?: string[];
  /** It goes with this when another person signs in. Without it, the field is the device's. */
  personal?: Belonging;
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
      personal: 'basket',
      leftOut: ['restaurant', 'crosssell', 'cuvel', 'categoryProduct', 'images'],
    },
    unansweredPayment: { personal: 'basket' },
    tipIndex: { personal: 'basket' },
    userTip: { personal: 'basket' },
    defaultTip: { personal: 'basket', canWait: true },
    lastSessionOrder: {
      personal: 'lastSessionOrder',
      leftOut: ['menu', 'calendars', 'hoursLabelToday', 'crosssell', 'cuvel', ...paymentSecrets],
    },
    confirmationPageViewed: { personal: 'lastSessionOrder', canWait: true },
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
    basketLastModifiedTimestamp: { personal: 'basket', canWait: true },
    groupOrder: { personal: 'basket', leftOut: ['menu'] },
    groupOrderParticipantName: { personal: 'basket' },
    isGroupOrderChecked: { personal: 'basket' },
    waitlistDetails: { personal: 'waitlistDetails', leftOut: ['menu'] },
    userEggmoji: { personal: 'waitlistDetails' },
    // Whoever follows the party ends it, once that has gone.
    activeTrip: {},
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

export function valueOf(state: RootState, { slice, name }: SavedField): unknown {
  return (state[slice] as Record<string, unknown>)[name];
}
