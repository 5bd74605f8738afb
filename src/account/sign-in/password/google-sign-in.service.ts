import { inject, Injectable } from '@angular/core';
import { TemplateService } from '../../../api/scripts/template.service';
import { ENVIRONMENT } from '../../../core/config/environment';

/** What Google's script offers, as far as we use it. */
interface GoogleAccounts {
  initialize(options: { client_id: string; callback(answer: { credential: string }): void }): void;
  renderButton(place: HTMLElement, options: object): void;
}

/** Asks Google who the guest is, which begins with a tap on its own button alone. */
@Injectable({ providedIn: 'root' })
export class GoogleSignInService {
  private readonly environment = inject(ENVIRONMENT);
  private readonly templateService = inject(TemplateService);

  /** Draws the button, which hands over the guest's token. Answers whether that worked. */
  async draw(place: HTMLElement, signIn: (token: string) => void): Promise<boolean> {
    const { googleSignInJs, googleOauthClientId } = this.environment;
    if (!(await this.templateService.loadScript(googleSignInJs))) return false;
    const { google } = window as unknown as { google: { accounts: { id: GoogleAccounts } } };
    google.accounts.id.initialize({
      client_id: googleOauthClientId,
      callback: ({ credential }) => signIn(credential),
    });
    // A window that is about to open has no width yet; more than 400 Google does not take.
    const width = Math.min(place.clientWidth || 320, 400);
    google.accounts.id.renderButton(place, { size: 'large', shape: 'pill', width });
    return true;
  }
}
