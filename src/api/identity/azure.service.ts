import { inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';

/** Builds the URLs of the pages where guests of Azure AD B2C sign in and out. */
@Injectable({ providedIn: 'root' })
export class AzureService {
  private readonly environment = inject(ENVIRONMENT);

  redirectUri(isSignUp = false): string {
    const { azureSignupEndpoint, azureEndpoint, azureRedirectUri } = this.environment;
    return this.pageAt(isSignUp ? azureSignupEndpoint : azureEndpoint, azureRedirectUri);
  }

  logout(): string {
    const { azureLogoutEndpoint, azureLogoutRedirectUri } = this.environment;
    return this.pageAt(azureLogoutEndpoint, azureLogoutRedirectUri);
  }

  /** Adds the query to an endpoint, which already has one with the brand's policy. */
  private pageAt(endpoint: string | null, returnsTo: string | null): string {
    const { azureResponseType, azureClientId } = this.environment;
    const query = Object.entries({
      response_type: azureResponseType,
      client_id: azureClientId,
      redirect_uri: returnsTo,
    })
      .filter(([, value]) => value != null)
      .map(([name, value]) => `${name}=${encodeURIComponent(value!)}`);
    return `${endpoint}&${query.join('&')}`;
  }
}
