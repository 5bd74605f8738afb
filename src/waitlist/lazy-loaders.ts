export const loadSelectedWaitlist = () =>
  import('./selected-waitlist').then((file) => file.SelectedWaitlist);
export const loadPartyRefresh = () => import('./party-refresh').then((file) => file.PartyRefresh);
export const loadWaitlist = () => import('./waitlist.service').then((file) => file.WaitlistService);
export const loadWaitlistStatusChanges = () =>
  import('./waitlist-status-changes').then((file) => file.WaitlistStatusChanges);
