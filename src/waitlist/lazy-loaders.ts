export const loadChosenLine = () =>
  import('./selected-waitlist').then((file) => file.SelectedWaitlist);
export const loadPartyRenewal = () => import('./party-refresh').then((file) => file.PartyRefresh);
export const loadWaitlist = () => import('./waitlist.service').then((file) => file.WaitlistService);
export const loadWaitlistWatch = () =>
  import('./waitlist-status-changes').then((file) => file.WaitlistStatusChanges);
