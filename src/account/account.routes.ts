import { inject } from '@angular/core';
import { CanActivateFn, RedirectCommand, Route, Router, Routes } from '@angular/router';
import { ENVIRONMENT, libraryEnvironment } from '../core/config/environment';
import { lazy } from '../core/lazy';
import { translate } from '../core/texts/translate';
import { pageTitle } from '../shared/document/page-title';
import { AuthenticationGuard } from '../shared/guards/sign-in.guards';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { loadAzureGuard } from './lazy-loaders';
import { SignInPageComponent } from './sign-in/sign-in-page.component';
import { SignInProgress } from './sign-in/sign-in-progress.service';
import { ReturnUrl } from './sign-in/return-url.service';

const { vendorName } = libraryEnvironment;

function describe(name: string, description = '', robots = ''): Route['data'] {
  const metatags = { description: translate(description, { brand: vendorName }), robots };
  return { title: pageTitle(name), metatags };
}

/** Blocks our sign-in forms if the brand has no accounts or keeps them at Azure. */
const requireOwnSignIn: CanActivateFn = ({ firstChild }) => {
  const { guestOnly, azure } = inject(ENVIRONMENT);
  if (guestOnly) return inject(Router).parseUrl('/');
  if (!azure) return true;
  const azureGuard = lazy(loadAzureGuard);
  return azureGuard().then((guard) => {
    void guard.signIn(firstChild?.routeConfig?.path === 'signup');
    return false;
  });
};

/** Opening the first form restarts the sign-in. */
const restartSignIn: CanActivateFn = () => {
  const progress = inject(SignInProgress);
  if (progress.state() === 'signed-in') return inject(Router).parseUrl(inject(ReturnUrl).url);
  progress.reset();
  inject(LocalAppStateActions).setGroupOrderChecked(false);
  const form = progress.form();
  return form === 'get-started' || inject(Router).parseUrl(`/account/${form}`);
};

/**
 * Opens a later form only if it matches the sign-in's progress, for example after a reload.
 * Otherwise redirects to the form that does.
 */
const checkSignInStep: CanActivateFn = ({ routeConfig }) => {
  const { form, state, hasPasswords } = inject(SignInProgress);
  // With passwords, the URL decides which form opens.
  if (hasPasswords && state() === 'nothing') {
    inject(LocalAppStateActions).setAuthenticationMode(
      routeConfig?.path === 'signup' ? 'signup' : 'login',
    );
  }
  if (form() === routeConfig?.path) return true;
  const address = form() ? `/account/${form()}` : inject(ReturnUrl).url;
  return inject(Router).parseUrl(address);
};

/**
 * Moves the token of an e-mail link from the URL to the navigation state, because anyone who sees
 * the token could take over the account.
 */
const hideResetToken: CanActivateFn = ({ queryParams }) => {
  const { verification_token, user_id } = queryParams;
  if (!verification_token) return true;
  const page = inject(Router).parseUrl('/account/forgot-password');
  return new RedirectCommand(page, { state: { verification_token, user_id } });
};

/** The pages under /account. The sign-in steps have separate URLs, but share one page. */
export const accountRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    canActivate: [AuthenticationGuard],
    data: describe('Account.complete_profile', '', 'noindex, nofollow'),
    loadComponent: () =>
      import('./complete-profile/complete-profile-page.component').then(
        (file) => file.CompleteProfilePageComponent,
      ),
  },
  // The shell's guard sends users with an incomplete profile here.
  { path: 'complete-profile', redirectTo: '' },
  {
    path: 'settings',
    canActivate: [AuthenticationGuard],
    data: describe(
      'Account.pages.settings',
      'Account.pages.settings_for_search_engines',
      'noindex, nofollow',
    ),
    loadComponent: () =>
      import('./settings/custom-settings.component').then((file) => file.CustomSettingsComponent),
  },
  {
    path: 'forgot-password',
    canActivate: [requireOwnSignIn, hideResetToken],
    data: describe('Account.forgot_password', 'Account.pages.forgot_password_for_search_engines'),
    loadComponent: () =>
      import('./password/custom-forgot-password-page.component').then(
        (file) => file.CustomForgotPasswordPageComponent,
      ),
  },
  {
    path: '',
    component: SignInPageComponent,
    canActivate: [requireOwnSignIn],
    children: [
      {
        path: 'get-started',
        canActivate: [restartSignIn],
        data: describe(
          'Common.Labels.get_started',
          'Account.pages.get_started_for_search_engines',
          'index, follow',
        ),
        children: [],
      },
      {
        path: 'login',
        canActivate: [checkSignInStep],
        data: describe(
          'Common.Labels.log_in',
          'Account.pages.log_in_for_search_engines',
          'index, follow',
        ),
        children: [],
      },
      {
        path: 'signup',
        canActivate: [checkSignInStep],
        data: describe(
          'Common.Labels.create_account',
          'Account.pages.sign_up_for_search_engines',
          'index, follow',
        ),
        children: [],
      },
    ],
  },
];
