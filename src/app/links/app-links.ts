import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { App } from '@capacitor/app';
import { Browser } from '@capacitor/browser';
import { loadProviderPage } from '../../account/lazy-loaders';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { OverlayService } from '../../shared/overlays/overlay.service';

/** Opens the pages to which other apps and messages lead. */
@Injectable({ providedIn: 'root' })
export class AppLinks {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly providerPage = lazy(loadProviderPage);
  private readonly webSite = new URL(inject(ENVIRONMENT).frontendBaseUrl).origin;

  /** For the start of the app, once; also opens the link that has started it. */
  async start(): Promise<void> {
    await App.addListener('appUrlOpen', ({ url }) => {
      const page = this.pageOf(url);
      if (!page) return;
      // The guest may come from a page over the app. Android closes it by itself, and has no such call.
      Browser.close().catch(() => undefined);
      void this.follow(page);
    });
  }

  /** A guest who comes back from Apple or Google goes on where they have left. */
  private async follow(page: string): Promise<void> {
    const address = new URL(page, this.webSite);
    const isCallback = address.pathname === '/oauth/callback';
    const isAwaited = isCallback && (await this.providerPage()).receive(address);
    if (!isAwaited) await this.open(page);
  }

  /** Wherever the guest is, and whatever they are asked there. */
  async open(page: string): Promise<void> {
    // A question that waits for open modals to close belongs to the old page. The cover holds it back.
    await this.busyScreen.showDuring(async () => {
      await this.overlays.closeAll();
      // The page opens first, and the guest is asked for their restaurant over it.
      await this.router.navigateByUrl(page, { info: { isRedirected: true } });
    });
  }

  /** The pages of the web site are the app's own, and so are those of its own kind of address. */
  private pageOf(address: string): string | undefined {
    if (!URL.canParse(address)) return undefined;
    const { protocol, origin, pathname, search, hash } = new URL(address);
    const isOwn = protocol === 'ravelli:' || origin === this.webSite;
    return isOwn && pathname ? pathname + search + hash : undefined;
  }
}
