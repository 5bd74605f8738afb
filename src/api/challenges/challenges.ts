import { HttpErrorResponse } from '@angular/common/http';
import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';

/** The ways in which a guest can show the platform's protection that they are no robot. */
@Injectable({ providedIn: 'root' })
export class Challenges {
  private readonly environment = inject(ENVIRONMENT);
  private readonly page = inject(DOCUMENT).location;
  private readonly turnstile = lazy(() => import('./turnstile').then((file) => file.Turnstile));
  private readonly inAppBrowser = lazy(() =>
    import('./in-app-challenge').then((file) => file.InAppChallenge),
  );
  private underWay?: Promise<void>;

  /** Ends when the request can be sent again. One challenge does for all that wait meanwhile. */
  pass(failure: HttpErrorResponse): Promise<void> {
    this.underWay ??= this.begin(failure).finally(() => (this.underWay = undefined));
    return this.underWay;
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
      if (kind) this.leave(`/security-${kind}`, 'originalUrl');
      throw failure;
    }
    if (enableNativeHTTP) return (await this.inAppBrowser()).pass();
    if (hasTurnstile && cloudflareTurnstileSiteKey && this.page.host === new URL(apiBaseUrl).host) {
      const isPassed = await (await this.turnstile()).pass(cloudflareTurnstileSiteKey);
      if (isPassed) return;
    }
    this.leave(new URL('/managed-challenge-redirect', apiBaseUrl).href, 'url');
    throw failure;
  }

  /** That page leads back to this one. */
  private leave(address: string, returnTo: string): void {
    this.page.assign(`${address}?${returnTo}=${encodeURIComponent(btoa(this.page.href))}`);
  }
}

/** What the older protection wants, if it is behind an answer at all. */
function challengeOf({ headers, status, error }: HttpErrorResponse): string | undefined {
  const kind = headers.get('cf-mitigated');
  if (kind) return kind;
  const isPage = headers.get('content-type')?.includes('text') && typeof error === 'string';
  const isBlocked = headers.get('server') === 'cloudflare' && (status === 403 || status === 503);
  if (!isPage || !isBlocked) return undefined;
  if (error.includes('captcha')) return 'challenge';
  return /challenge|cloudflare/.test(error) ? 'js-challenge' : undefined;
}
