import { HttpErrorResponse } from '@angular/common/http';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';

/** Lets guests prove to the platform's bot protection that they aren't robots. */
@Injectable({ providedIn: 'root' })
export class Challenges {
  private readonly environment = inject(ENVIRONMENT);
  private readonly page = inject(DOCUMENT).location;
  private readonly turnstile = lazy(() => import('./turnstile').then((file) => file.Turnstile));
  private readonly inAppBrowser = lazy(() =>
    import('./in-app-challenge').then((file) => file.InAppChallenge),
  );
  private pending?: Promise<void>;

  /**
   * Resolves when the failed request can be sent again. All requests that fail meanwhile share one
   * challenge.
   */
  solve(failure: HttpErrorResponse): Promise<void> {
    this.pending ??= this.begin(failure).finally(() => (this.pending = undefined));
    return this.pending;
  }

  private async begin(failure: HttpErrorResponse): Promise<void> {
    const {
      enableCloudflareManagedChallengeInterceptor: isManaged,
      enableCloudflareTurnstile: hasTurnstile,
      cloudflareTurnstileSiteKey,
      enableNativeHTTP,
      apiBaseUrl,
    } = this.environment;
    if (!isManaged) {
      const kind = challengeOf(failure);
      if (kind) this.openChallengePage(`/security-${kind}`, 'originalUrl');
      throw failure;
    }
    if (enableNativeHTTP) return (await this.inAppBrowser()).solve();
    if (hasTurnstile && cloudflareTurnstileSiteKey && this.page.host === new URL(apiBaseUrl).host) {
      const isPassed = await (await this.turnstile()).solve(cloudflareTurnstileSiteKey);
      if (isPassed) return;
    }
    this.openChallengePage(new URL('/managed-challenge-redirect', apiBaseUrl).href, 'url');
    throw failure;
  }

  /** Opens a page of the bot protection, which returns to the current page. */
  private openChallengePage(address: string, returnTo: string): void {
    this.page.assign(`${address}?${returnTo}=${encodeURIComponent(btoa(this.page.href))}`);
  }
}

/** Returns which challenge the older bot protection wants, if the response came from it. */
function challengeOf({ headers, status, error }: HttpErrorResponse): string | undefined {
  const kind = headers.get('cf-mitigated');
  if (kind) return kind;
  const isPage = headers.get('content-type')?.includes('text') && typeof error === 'string';
  const isBlocked = headers.get('server') === 'cloudflare' && (status === 403 || status === 503);
  if (!isPage || !isBlocked) return undefined;
  if (error.includes('captcha')) return 'challenge';
  return /challenge|cloudflare/.test(error) ? 'js-challenge' : undefined;
}
