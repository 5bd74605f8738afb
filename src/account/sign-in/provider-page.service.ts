import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';

/** The sign-in page of Apple or Google, outside the app. */
@Injectable({ providedIn: 'root' })
export class ProviderPage {
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly environment = inject(ENVIRONMENT);

  /** Ends when the guest is back, which in a browser is mostly in a new run of the app. */
  async open(address: string): Promise<void> {
    if (this.environment.isMobileApp) return this.openOverApp(address);
    this.window.location.assign(address);
    await new Promise((resolve) =>
      this.window.addEventListener('pageshow', resolve, { once: true }),
    );
  }

  /** The phone hands the callback's address to the app, which opens its page for it. */
  private async openOverApp(address: string): Promise<void> {
    const { Browser } = await import('@capacitor/browser');
    await Browser.open({ url: address });
  }
}
