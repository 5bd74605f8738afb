import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { App } from '@capacitor/app';
import { Browser } from '@capacitor/browser';
import { loadProviderPage } from '../../account/lazy-loaders';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { BusyScreen } from '../../shared/busy/busy-screen';
import { OverlayService } from '../../shared/overlays/overlay.service';

/** Opens pages of the app for links in other apps and messages. */
@Injectable({ providedIn: 'root' })
export class AppLinks {
  private readonly router = inject(Router);
  private readonly overlays = inject(OverlayService);
  private readonly busyScreen = inject(BusyScreen);
  private readonly providerPage = lazy(loadProviderPage);
  private readonly webSite = new URL(inject(ENVIRONMENT).frontendBaseUrl).origin;

  /** Call this once, when the app starts. Also opens the link that started the app. */
  async start(): Promise<void> {
    await App.addListener('appUrlOpen', ({ url }) => {
      const page = this.pathOf(url);
      if (!page) return;
      // Closes the in-app browser that the guest may come from. iPhones reject this if there is none.
      Browser.close().catch(() => undefined);
      void this.openLink(page);
    });
  }

  /** Resumes a sign-in if the link is a response of Apple or Google; otherwise opens its page. */
  private async openLink(page: string): Promise<void> {
    const url = new URL(page, this.webSite);
    const isCallback = url.pathname === '/oauth/callback';
    const isAwaited = isCallback && (await this.providerPage()).handleCallback(url);
    if (!isAwaited) await this.open(page);
  }

  /** Opens a page, whatever the guest is doing. Closes all modals first. */
  async open(page: string): Promise<void> {
    // The invitation to a group order is a modal over an empty page. Closing it would leave only
    // that page, because the router ignores a link to the same URL.
    if (page === this.router.url && page.startsWith('/order/group-order/')) return;
    // A question that waits for open modals to close belongs to the old page. The busy screen holds
    // it back.
    await this.busyScreen.showDuring(async () => {
      await this.overlays.closeAll();
      // `isRedirected` makes the page open first and ask for the guest's restaurant over it.
      await this.router.navigateByUrl(page, { info: { isRedirected: true } });
    });
  }

  /** Returns the path if the URL belongs to our web site or uses the app's own URL scheme. */
  private pathOf(url: string): string | undefined {
    const { protocol, origin, pathname, search, hash } = new URL(url);
    const isOwn = protocol === 'ravelli:' || origin === this.webSite;
    return isOwn && pathname ? pathname + search + hash : undefined;
  }
}
