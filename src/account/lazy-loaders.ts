export const loadAzureGuard = () =>
  import('./azure-guard.service').then((file) => file.AzureGuardService);
export const loadProviderPage = () =>
  import('./provider-page.service').then((file) => file.ProviderPage);
export const loadSignIn = () =>
  import('./sign-in-windows.service').then((file) => file.SignInWindows);
