import { inject, Injectable } from '@angular/core';
import { AzureService } from '../api/identity/azure.service';
import { LocalAppStateActions } from '../shared/state/local-app-state-actions';
import { ProviderPage } from './provider-page.service';

/** For brands whose guests have their accounts at Azure AD B2C: its pages in place of our own. */
@Injectable({ providedIn: 'root' })
export class AzureGuardService {
  private readonly azureService = inject(AzureService);
  private readonly providerPage = inject(ProviderPage);
  private readonly localAppStateActions = inject(LocalAppStateActions);

  signIn(isSignUp = false): Promise<void> {
    this.localAppStateActions.setAuthenticationSSO('azure');
    return this.providerPage.open(this.azureService.redirectUri(isSignUp));
  }

  logout(): Promise<void> {
    return this.providerPage.open(this.azureService.logout());
  }
}
