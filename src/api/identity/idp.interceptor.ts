import {
  HttpErrorResponse,
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
} from '@angular/common/http';
import { inject, Injectable, Injector } from '@angular/core';
import { catchError, from, map, Observable, of, switchAll, switchMap, tap } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';
import { translate } from '../../core/texts/translate';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { OAuthToken } from '../../core/user/oauth-token';
import { withoutSegment } from '../url';
import { LocalSignOut } from './local-sign-out';
import { expiresSoon, syncClock } from './platform-time';

const refreshPath = '/profiles/refresh';

/**
 * Adds the signed-in user's token to platform requests, and refreshes it in time. A request belongs
 * to the user who was signed in when it began: it's never repeated for the next user.
 */
@Injectable()
export class IdpInterceptor implements HttpInterceptor {
  private readonly environment = inject(ENVIRONMENT);
  private readonly store = inject(StoreHandle);
  private readonly idp = inject(CuvelSSOProvider);
  private readonly injector = inject(Injector);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    if (!this.needsToken(request)) return next.handle(request);
    return this.send(request, next).pipe(tap((event) => syncClock(event, request)));
  }

  private send(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const token = this.storedToken();
    if (!token) return next.handle(request);
    if (request.url.includes(refreshPath)) return this.sendRefresh(request, next, token);
    if (!expiresSoon(token)) return this.setAuth(request, next);
    return this.requestNewToken().pipe(
      // `switchAll()` sends the request last, so that `catchError()` only gets errors of the refresh.
      map((newToken) => (newToken ? this.setAuth(request, next, newToken) : next.handle(request))),
      catchError((failure: HttpErrorResponse) => of(this.sendWithoutToken(request, next, failure))),
      switchAll(),
    );
  }

  /**
   * Sends a GET although the token couldn't be refreshed, because menus and restaurants need none.
   * Other requests fail with the error of the refresh.
   */
  private sendWithoutToken(
    request: HttpRequest<unknown>,
    next: HttpHandler,
    refreshFailure: HttpErrorResponse,
  ): Observable<HttpEvent<unknown>> {
    if (request.method !== 'GET') throw refreshFailure;
    return next.handle(withHeaders(request)).pipe(
      catchError((failure: HttpErrorResponse) => {
        // The caller would take a 401 or 403 for an answer about the user, for example that a
        // basket wasn't ordered.
        throw [401, 403].includes(failure.status) ? refreshFailure : failure;
      }),
    );
  }

  /**
   * Sends a request with the user's token. After a 401, refreshes the token and tries once more. If
   * the server refuses a new token, too, the user is signed out.
   */
  setAuth(
    request: HttpRequest<unknown>,
    next: HttpHandler,
    newToken?: string,
  ): Observable<HttpEvent<unknown>> {
    const owner = this.userId();
    const token = newToken ?? this.storedToken()?.token;
    return next.handle(withHeaders(request, token)).pipe(
      catchError((failure: HttpErrorResponse) => {
        if (failure.status !== 401) throw failure;
        const now = this.userId();
        if (owner !== now) throw now ? failure : signedOutError(failure);
        return (newToken ? of(undefined) : this.requestNewToken(token)).pipe(
          catchError(() => {
            throw failure;
          }),
          switchMap((newer) => {
            if (newer) return this.setAuth(request, next, newer);
            this.signOut(owner);
            throw signedOutError(failure);
          }),
        );
      }),
    );
  }

  /**
   * Refreshes the token. Returns nothing if the user is no longer signed in. After other errors,
   * the user stays signed in.
   */
  private requestNewToken(refused?: string): Observable<string | undefined> {
    return from(this.idp.refreshAuthentication(refused)).pipe(
      // Take the token from the store: another request may have refreshed it again since.
      map(() => this.storedToken()?.token),
      catchError((failure: HttpErrorResponse) => {
        if (isRefreshRejected(failure) || !this.storedToken()) return of(undefined);
        throw failure;
      }),
    );
  }

  private sendRefresh(
    request: HttpRequest<unknown>,
    next: HttpHandler,
    token: OAuthToken,
  ): Observable<HttpEvent<unknown>> {
    const owner = this.userId();
    return next.handle(withHeaders(request, token.getRefreshToken())).pipe(
      catchError((failure: HttpErrorResponse) => {
        if (isRefreshRejected(failure)) this.signOut(owner);
        throw failure;
      }),
    );
  }

  /**
   * Returns whether a request needs the user's token. Some have their own, because they are for a
   * user whom the app may have removed by now.
   */
  private needsToken({ url, headers }: HttpRequest<unknown>): boolean {
    const { supportsAPIv5, apiBaseUrl, idpInterceptorIgnoredRoutes = [] } = this.environment;
    return (
      supportsAPIv5 &&
      !headers.has('Authorization') &&
      url.startsWith(apiBaseUrl) &&
      !['token-exchange', ...idpInterceptorIgnoredRoutes].some((route) => url.includes(route))
    );
  }

  private storedToken(): OAuthToken | undefined {
    const { authenticationOauth } = this.store.getValue().appState;
    return authenticationOauth?.token ? authenticationOauth : undefined;
  }

  private userId(): string | undefined {
    return this.store.getValue().appState.authentication?.userguid;
  }

  /** Signs the user out on this device, once, even if several requests fail together. */
  private signOut(owner?: string): void {
    if (this.storedToken() && owner === this.userId()) {
      this.injector.get(LocalSignOut).signOut();
    }
  }
}

/** Returns whether the server rejected the refresh token, not the bot protection in front of it. */
function isRefreshRejected({ status, headers }: HttpErrorResponse): boolean {
  return [400, 401, 403].includes(status) && !headers.has('cf-mitigated');
}

/** Replaces the server's message with one that guests understand. */
function signedOutError({
  status,
  statusText,
  headers,
  url,
}: HttpErrorResponse): HttpErrorResponse {
  const error = { message: translate('Error.logged_out') };
  return new HttpErrorResponse({ status, statusText, headers, url: url ?? undefined, error });
}

function withHeaders(request: HttpRequest<unknown>, token?: string | null): HttpRequest<unknown> {
  return request.clone({
    // Some paths contain the token of older versions, which is null here.
    url: withoutSegment(request.url, 'null'),
    setHeaders: { 'Content-Type': 'application/json', ...bearer(token) },
  });
}

/** Returns the header that identifies the user. */
export function bearer(token?: string | null): Record<string, string> {
  return token ? { Authorization: `Bearer ${token}` } : {};
}
