/** What the app itself needs of its areas. Each is loaded when it is asked for. */
export const loadTimeSelection = () =>
  import('../handoff/shared-component.service').then((file) => file.SharedComponentService);
export const loadSignIn = () =>
  import('../account/sign-in-windows.service').then((file) => file.SignInWindows);
export const loadAzureGuard = () =>
  import('../account/azure-guard.service').then((file) => file.AzureGuardService);
export const loadWaitlistWatch = () =>
  import('../waitlist/waitlist-status-changes').then((file) => file.WaitlistStatusChanges);
export const loadWaitlist = () =>
  import('../waitlist/waitlist.service').then((file) => file.WaitlistService);
export const loadGroupOrdering = () =>
  import('../bag/group-ordering.service').then((file) => file.GroupOrdering);
export const loadOrderSubmission = () =>
  import('../checkout/order-submission.service').then((file) => file.OrderSubmission);
export const loadTips = () => import('../bag/tip.service').then((file) => file.TipService);
