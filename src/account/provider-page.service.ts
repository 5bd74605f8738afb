import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../core/config/environment';

/** The query parameters that Apple or Google add to the callback URL. */
export interface ProviderResponse {
  code?: string;
  error?: string;
  error_description?: string;
  /** Identifies the sign-in attempt that this response belongs to. */
  state?: string;
}

/** The sign-in page of Apple or Google, outside the app. */
@Injectable({ providedIn: 'root' })
export class ProviderPage {
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly environment = inject(ENVIRONMENT);
  private take?: (response: ProviderResponse) => void;
  private taken?: string;

  /**
   * Opens the page. In a browser, this usually ends the app, and the callback URL starts it again.
   * The promise resolves only if the guest goes back to this page.
   */
  async open(address: string): Promise<void> {
    if (this.environment.isMobileApp) return this.openOverApp(address);
    this.window.location.assign(address);
    await new Promise((resolve) =>
      this.window.addEventListener('pageshow', resolve, { once: true }),
    );
  }

  private async openOverApp(address: string): Promise<void> {
    const { Browser } = await import('@capacitor/browser');
    await Browser.open({ url: address });
  }

  /**
   * Waits for the callback in the phone app, which keeps running below the page. Never resolves if
   * the guest closes the page.
   */
  waitForResponse(): Promise<ProviderResponse> {
    return new Promise((resolve) => (this.take = resolve));
  }

  /** Receives the callback URL from the phone. Returns whether a sign-in was waiting for it. */
  handleCallback(callback: URL): boolean {
    // Some phones send the same URL twice.
    if (callback.href === this.taken) return true;
    const { take } = this;
    this.take = undefined;
    if (take) this.taken = callback.href;
    take?.(Object.fromEntries(callback.searchParams));
    return !!take;
  }
}
