import {
  HttpErrorResponse,
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
} from '@angular/common/http';
import { inject, Injectable, Injector } from '@angular/core';
import { catchError, from, map, Observable, of, switchMap } from 'rxjs';
import { ENVIRONMENT } from '../../core/config/environment';
import { StoreHandle } from '../../core/state/root-state';
import { CuvelSSOProvider } from '../../core/user/cuvel-sso-provider';
import { OAuthToken } from '../../core/user/oauth-token';
import { withoutSegment } from '../address';
import { expiresSoon } from './expiry';
import { LocalSignOut } from './local-sign-out';

const refreshPath = '/profiles/refresh';

/** Sends the signed-in user's token to the platform server, and renews it in time. */
@Injectable()
export class IdpInterceptor implements HttpInterceptor {
  private readonly environment = inject(ENVIRONMENT);
  private readonly store = inject(StoreHandle);
  private readonly idp = inject(CuvelSSOProvider);
  private readonly injector = inject(Injector);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    const token = this.storedToken();
    if (!token || !this.concerns(request)) return next.handle(request);
    if (request.url.includes(refreshPath)) return this.sendRefresh(request, next, token);
    if (!expiresSoon(token)) return this.setAuth(request, next);
    return this.renewToken().pipe(
      switchMap((renewed) =>
        renewed ? this.setAuth(request, next, renewed) : next.handle(request),
      ),
    );
  }

  /** With a renewed token there is no second try: a 401 then ends the sign-in. */
  setAuth(
    request: HttpRequest<unknown>,
    next: HttpHandler,
    renewed?: string,
  ): Observable<HttpEvent<unknown>> {
    return next.handle(withBearer(request, renewed ?? this.storedToken()?.token)).pipe(
      catchError((failure: HttpErrorResponse) => {
        if (failure.status !== 401) throw failure;
        if (!renewed) return this.tryAgain(request, next, failure);
        this.signOut();
        throw failure;
      }),
    );
  }

  private tryAgain(
    request: HttpRequest<unknown>,
    next: HttpHandler,
    failure: HttpErrorResponse,
  ): Observable<HttpEvent<unknown>> {
    return this.renewToken().pipe(
      catchError(() => {
        throw failure;
      }),
      switchMap((renewed) => {
        if (renewed) return this.setAuth(request, next, renewed);
        this.signOut();
        throw failure;
      }),
    );
  }

  /** Nothing when nobody is signed in any more; other failures leave the user signed in. */
  private renewToken(): Observable<string | undefined> {
    return from(this.idp.refreshAuthentication()).pipe(
      map((user) => user.authToken?.token),
      catchError((failure: HttpErrorResponse) => {
        if (endsSignIn(failure) || !this.storedToken()) return of(undefined);
        throw failure;
      }),
    );
  }

  private sendRefresh(
    request: HttpRequest<unknown>,
    next: HttpHandler,
    token: OAuthToken,
  ): Observable<HttpEvent<unknown>> {
    return next.handle(withBearer(request, token.getRefreshToken())).pipe(
      catchError((failure: HttpErrorResponse) => {
        if (endsSignIn(failure)) this.signOut();
        throw failure;
      }),
    );
  }

  private concerns({ url }: HttpRequest<unknown>): boolean {
    const { supportsAPIv5, apiBaseUrl, idpInterceptorIgnoredRoutes = [] } = this.environment;
    return (
      supportsAPIv5 &&
      url.startsWith(apiBaseUrl) &&
      !['token-exchange', ...idpInterceptorIgnoredRoutes].some((route) => url.includes(route))
    );
  }

  private storedToken(): OAuthToken | undefined {
    const { authenticationOauth } = this.store.getValue().appState;
    return authenticationOauth?.token ? authenticationOauth : undefined;
  }

  /** Several requests can fail together; the first of them signs out. */
  private signOut(): void {
    if (this.storedToken()) this.injector.get(LocalSignOut).signOut();
  }
}

/** Whether the server no longer takes the refresh token. */
function endsSignIn({ status }: HttpErrorResponse): boolean {
  return [400, 401, 403].includes(status);
}

function withBearer(request: HttpRequest<unknown>, bearer?: string | null): HttpRequest<unknown> {
  return request.clone({
    // Paths of the signed-in user have a place for an older token, which is null here.
    url: withoutSegment(request.url, 'null'),
    setHeaders: {
      'Content-Type': 'application/json',
      ...(bearer && { Authorization: `Bearer ${bearer}` }),
    },
  });
}
