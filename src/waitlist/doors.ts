/**
 * Loads waitlist classes through dynamic imports, so that a bundler can split their modules from
 * the code that calls these functions.
 */
export const loadChosenLine = () => import('./chosen-line').then((file) => file.ChosenLine);
export const loadPartyRenewal = () => import('./party-renewal').then((file) => file.PartyRenewal);
export const loadWaitlist = () => import('./waitlist.service').then((file) => file.WaitlistService);
export const loadWaitlistWatch = () =>
  import('./waitlist-status-changes').then((file) => file.WaitlistStatusChanges);
