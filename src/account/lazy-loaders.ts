export const loadAzureGuard = () =>
  import('./azure-guard.service').then((file) => file.AzureGuardService);
export const loadProviderPage = () =>
  import('./provider-page.service').then((file) => file.ProviderPage);
export const loadSignIn = () =>
  import('./sign-in-modals.service').then((file) => file.SignInModals);
