import {
  HttpErrorResponse,
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
} from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { catchError, from, Observable, switchMap } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';
import { fullUrl } from '../url';

/**
 * If the platform's bot protection blocks a request, shows the guest a challenge and sends the
 * request again.
 */
@Injectable()
export class CloudflareManagedChallengeInterceptor implements HttpInterceptor {
  private readonly environment = inject(ENVIRONMENT);
  private readonly challenges = lazy(() =>
    import('./challenges').then(({ Challenges }) => Challenges),
  );

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const cleared = this.withClearance(request);
    return next.handle(cleared).pipe(
      catchError((failure: HttpErrorResponse) => {
        if (!this.mayBeChallenge(failure)) throw failure;
        const passed = this.challenges().then((challenges) => challenges.solve(failure));
        return from(passed).pipe(switchMap(() => next.handle(cleared)));
      }),
    );
  }

  /** Sends cookies to the platform, because one of them shows that the guest passed a challenge. */
  private withClearance(request: HttpRequest<unknown>): HttpRequest<unknown> {
    const { apiBaseUrl, enableCloudflareManagedChallengeInterceptor: isManaged } = this.environment;
    const isForPlatform = fullUrl(request.url).host === fullUrl(apiBaseUrl).host;
    return isManaged && isForPlatform ? request.clone({ withCredentials: true }) : request;
  }

  private mayBeChallenge({ headers, status }: HttpErrorResponse): boolean {
    const { isMobileApp, enableCloudflareManagedChallengeInterceptor: isManaged } =
      this.environment;
    if (isManaged) return headers?.get('cf-mitigated') === 'challenge';
    // The older protection can only be recognized by the whole response. Its pages are on the web
    // site.
    return !isMobileApp && status >= 400;
  }
}
