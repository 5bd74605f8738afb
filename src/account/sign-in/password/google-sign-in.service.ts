import { inject, Injectable } from '@angular/core';
import { TemplateService } from '../../../api/scripts/template.service';
import { ENVIRONMENT } from '../../../core/config/environment';

/** The parts of Google's script that we use. */
interface GoogleAccounts {
  initialize(options: {
    client_id: string;
    callback(response: { credential: string }): void;
  }): void;
  renderButton(container: HTMLElement, options: object): void;
}

/** Signs in with Google, which is only possible through Google's own button. */
@Injectable({ providedIn: 'root' })
export class GoogleSignInService {
  private readonly environment = inject(ENVIRONMENT);
  private readonly templateService = inject(TemplateService);

  /**
   * Renders the button, which passes the guest's token to `signIn`. Returns whether this worked.
   */
  async renderButton(container: HTMLElement, signIn: (token: string) => void): Promise<boolean> {
    const { googleSignInJs, googleOauthClientId } = this.environment;
    if (!(await this.templateService.loadScript(googleSignInJs))) return false;
    const { google } = window as unknown as { google: { accounts: { id: GoogleAccounts } } };
    google.accounts.id.initialize({
      client_id: googleOauthClientId,
      callback: ({ credential }) => signIn(credential),
    });
    // A modal that is still opening has no width yet. Google allows at most 400.
    const width = Math.min(container.clientWidth || 320, 400);
    google.accounts.id.renderButton(container, { size: 'large', shape: 'pill', width });
    return true;
  }
}
