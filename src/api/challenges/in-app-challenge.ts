import { inject, Injectable } from '@angular/core';
import { CapacitorCookies, CapacitorHttp, PluginListenerHandle } from '@capacitor/core';
import {
  DefaultAndroidWebViewOptions,
  DefaultWebViewOptions,
  InAppBrowser,
} from '@capacitor/inappbrowser';
import { ENVIRONMENT } from '../../core/config/environment';
import { saveClearance } from '../native/clearance';

const options = {
  ...DefaultWebViewOptions,
  showURL: false,
  clearCache: true,
  clearSessionCache: true,
  // `isSolved()` needs the browser's cookies.
  android: { ...DefaultAndroidWebViewOptions, isIsolated: false },
};

/**
 * Opens the challenge in a browser over the phone app. Saves the cookies and headers that it
 * returns, which the phone's own HTTP then sends.
 */
@Injectable({ providedIn: 'root' })
export class InAppChallenge {
  private readonly platform = new URL(inject(ENVIRONMENT).apiBaseUrl).origin;

  async solve(): Promise<void> {
    const hello = `${this.platform}/hello`;
    const url = `${this.platform}/managed-challenge-redirect?url=${encodeURIComponent(btoa(hello))}`;
    const listeners: PluginListenerHandle[] = [];
    try {
      const response = await new Promise<string>((resolve, reject) => {
        const fail = () => reject(new Error('Unable to obtain challenge clearance'));
        const watch = async () => {
          listeners.push(
            await InAppBrowser.addListener(
              'browserPageNavigationCompleted',
              ({ url: page = '' }) => {
                if (page.startsWith(hello)) resolve(page);
                if (page.includes('cf_fail')) fail();
              },
            ),
            // The browser reports its first page without the URL, so ask the platform whether the
            // challenge is already solved.
            await InAppBrowser.addListener('browserPageLoaded', async () => {
              const userAgent = encodeURIComponent(navigator.userAgent);
              if (await this.isSolved(url, hello)) resolve(`${hello}#user-agent=${userAgent}`);
            }),
            // The guest closed the challenge.
            await InAppBrowser.addListener('browserClosed', fail),
          );
          await InAppBrowser.openInWebView({ url, options });
        };
        watch().catch(reject);
      });
      await this.saveResult(new URLSearchParams(new URL(response).hash.slice(1)));
    } finally {
      for (const listener of listeners) void listener.remove();
      await InAppBrowser.close().catch(() => undefined);
    }
  }

  /**
   * Requests the challenge's page with the cookies of the browser. It redirects to `hello` once the
   * challenge is solved. Doesn't repeat the blocked request, because that could change something.
   */
  private async isSolved(url: string, hello: string): Promise<boolean> {
    const headers = { 'User-Agent': navigator.userAgent };
    const request = CapacitorHttp.request({ method: 'GET', url, headers });
    const response = await request.catch(() => undefined);
    return !!response?.url.startsWith(hello);
  }

  private async saveResult(clearance: URLSearchParams): Promise<void> {
    const {
      ['user-agent']: userAgent,
      ['extra-headers']: headers,
      ...cookies
    } = Object.fromEntries(clearance);
    saveClearance({
      ...(userAgent && { 'User-Agent': userAgent }),
      ...JSON.parse(headers || '{}'),
    });
    for (const [key, value] of Object.entries(cookies)) {
      await CapacitorCookies.setCookie({ url: this.platform, key, value });
    }
  }
}
