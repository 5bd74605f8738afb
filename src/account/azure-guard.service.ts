import { inject, Injectable } from '@angular/core';
import { AzureService } from '../api/identity/azure.service';
import { startProviderSignIn } from '../shared/account/provider-start';
import { ProviderPage } from './provider-page.service';

/** Opens the sign-in pages of Azure AD B2C, for brands that keep their accounts there. */
@Injectable({ providedIn: 'root' })
export class AzureGuardService {
  private readonly azureService = inject(AzureService);
  private readonly providerPage = inject(ProviderPage);

  signIn(isSignUp = false): Promise<void> {
    const page = this.azureService.redirectUri(isSignUp);
    return this.providerPage.open(startProviderSignIn('azure', page));
  }

  logout(): Promise<void> {
    return this.providerPage.open(this.azureService.logout());
  }
}
