import { DOCUMENT, inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { ENVIRONMENT } from '../../core/config/environment';

/** The sign-in page of Apple or Google, outside the app. */
@Injectable({ providedIn: 'root' })
export class ProviderPage {
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly router = inject(Router);
  private readonly environment = inject(ENVIRONMENT);
  private returns?: { remove(): Promise<void> };

  /** Ends when the guest is back, which in a browser is mostly in a new run of the app. */
  async open(address: string): Promise<void> {
    if (this.environment.isMobileApp) return this.openOverApp(address);
    this.window.location.assign(address);
    await new Promise((resolve) =>
      this.window.addEventListener('pageshow', resolve, { once: true }),
    );
  }

  /** The phone hands the callback's address to the app, whose page for it goes on. */
  private async openOverApp(address: string): Promise<void> {
    const [{ App }, { Browser }] = await Promise.all([
      import('@capacitor/app'),
      import('@capacitor/browser'),
    ]);
    const { cognitoCallbackRedirectUri } = this.environment;
    await this.returns?.remove();
    this.returns = await App.addListener('appUrlOpen', ({ url }) => {
      if (!url.startsWith(cognitoCallbackRedirectUri)) return;
      // Android closes the page by itself, and has no such call.
      Browser.close().catch(() => undefined);
      void this.router.navigateByUrl(url.slice(url.indexOf('/oauth')));
    });
    await Browser.open({ url: address });
  }
}
