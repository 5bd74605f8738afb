import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../core/config/environment';

/** What Apple or Google send back in the address of the callback. */
export interface ProviderAnswer {
  code?: string;
  error?: string;
  error_description?: string;
  /** Names the start of the sign-in that this is the answer to. */
  state?: string;
}

/** The sign-in page of Apple or Google, outside the app. */
@Injectable({ providedIn: 'root' })
export class ProviderPage {
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly environment = inject(ENVIRONMENT);
  private take?: (answer: ProviderAnswer) => void;
  private taken?: string;

  /** Ends when the guest is back, which in a browser is mostly in a new run of the app. */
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

  /** For the phone app, which goes on below. Who just closes the page has none. */
  answer(): Promise<ProviderAnswer> {
    return new Promise((resolve) => (this.take = resolve));
  }

  /** The phone hands the callback's address to the app. Answers whether somebody waits for it here. */
  receive(callback: URL): boolean {
    // Some phones hand over the same address twice.
    if (callback.href === this.taken) return true;
    const { take } = this;
    this.take = undefined;
    if (take) this.taken = callback.href;
    take?.(Object.fromEntries(callback.searchParams));
    return !!take;
  }
}
