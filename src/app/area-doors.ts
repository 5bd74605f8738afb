/*
 * Gathers the dynamic imports through which the root reaches the account, handoff, waitlist, bag
 * and checkout areas, and offers four of them to shared services under the AREA_WINDOWS token.
 * Each loader resolves to a class, not an instance, so whoever calls it still has to get the
 * service from an injector. A static import of one of these files here would pull its area into
 * the bundle of the root.
 */
import type { Provider } from '@angular/core';
import { lazy } from '../core/lazy';
import { AREA_WINDOWS, type AreaWindows } from '../shared/area-windows';

// What the root needs of the areas. Each is loaded when it is first asked for.
const loadTimeSelection = () =>
  import('../handoff/shared-component.service').then((file) => file.SharedComponentService);
const loadSignIn = () =>
  import('../account/sign-in-windows.service').then((file) => file.SignInWindows);
const loadAzureGuard = () =>
  import('../account/azure-guard.service').then((file) => file.AzureGuardService);
export const loadProviderPage = () =>
  import('../account/provider-page.service').then((file) => file.ProviderPage);
export const loadWaitlistWatch = () =>
  import('../waitlist/waitlist-status-changes').then((file) => file.WaitlistStatusChanges);
export const loadWaitlist = () =>
  import('../waitlist/waitlist.service').then((file) => file.WaitlistService);
export const loadChosenLine = () =>
  import('../waitlist/chosen-line').then((file) => file.ChosenLine);
export const loadGroupOrdering = () =>
  import('../bag/group-ordering.service').then((file) => file.GroupOrdering);
export const loadOrderSubmission = () =>
  import('../checkout/order-submission.service').then((file) => file.OrderSubmission);
export const loadTips = () => import('../bag/tip.service').then((file) => file.TipService);

/** The windows of areas that shared services open. */
export const areaWindows: Provider = {
  provide: AREA_WINDOWS,
  // The wrappers are created when an injector first needs the token, not when this module loads.
  // The return type makes the compiler reject a missing window.
  useFactory: (): AreaWindows => ({
    signIn: lazy(loadSignIn),
    azureGuard: lazy(loadAzureGuard),
    groupOrdering: lazy(loadGroupOrdering),
    timeSelection: lazy(loadTimeSelection),
  }),
};
