import { HttpContextToken, HttpEvent, HttpRequest, HttpResponse } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import { Observable, shareReplay, tap } from 'rxjs';
import { StoreHandle } from '../../core/state/root-state';
import { clock } from '../../core/time/clock';

/** Lets identical requests share one call while it's pending and for three seconds after that. */
export const SHARED = new HttpContextToken(() => false);

const sharedSeconds = 3;

interface CachedResponse {
  key: string | null;
  events: Observable<HttpEvent<unknown>>;
  lifetime: number;
  /** Undefined while the request is pending. */
  receivedAt?: number;
}

/**
 * Caches responses for identical requests, starting when the first request is sent. Clients control
 * this with `CacheHeaders`.
 */
@Injectable({ providedIn: 'root' })
export class RequestCache {
  private readonly store = inject(StoreHandle);
  private cache = new Map<string, CachedResponse>();
  private owner?: string;

  get(request: HttpRequest<unknown>): Observable<HttpEvent<unknown>> | undefined {
    if (Number(request.headers.get('ui-update-cache'))) return undefined;
    const entry = this.currentCache().get(identityOf(request));
    return entry && ageOf(entry) < lifetimeOf(request) ? entry.events : undefined;
  }

  /**
   * Caches a response. If the request fails, only callers that are already waiting get the error.
   */
  set(
    request: HttpRequest<unknown>,
    response: Observable<HttpEvent<unknown>>,
  ): Observable<HttpEvent<unknown>> {
    const lifetime = lifetimeOf(request);
    if (!lifetime) return response;

    const cache = this.currentCache();
    const identity = identityOf(request);
    const drop = () => {
      if (cache.get(identity) === entry) cache.delete(identity);
    };
    const entry: CachedResponse = {
      key: request.headers.get('ui-cache-key'),
      lifetime,
      events: response.pipe(
        tap({
          next: (event) => {
            if (!(event instanceof HttpResponse)) return;
            entry.receivedAt = clock.now();
            // Never cache an empty GET.
            if (request.method === 'GET' && isEmptyBody(event.body)) drop();
          },
          error: drop,
        }),
        shareReplay(1),
      ),
    };
    dropFrom(cache, (other) => ageOf(other) >= other.lifetime);
    cache.set(identity, entry);
    return entry.events;
  }

  /** Removes the responses that a request makes outdated, as its headers say. */
  dropStale({ headers }: HttpRequest<unknown>): void {
    const clear = headers.get('ui-cache-clear') ?? '0';
    if (Number(clear)) {
      this.clear();
    } else if (Number(headers.get('ui-update-cache')) || isNaN(Number(clear))) {
      const keys = [headers.get('ui-cache-key'), ...clear.split(',').map((key) => key.trim())];
      dropFrom(this.currentCache(), ({ key }) => key !== null && keys.includes(key));
    }
  }

  /** Removes all responses, for example when a guest pulls down a page to refresh it. */
  clear(): void {
    this.currentCache().clear();
  }

  /**
   * Returns the cache of the current user. It starts empty when the user changes, so that nobody
   * gets another person's data.
   */
  private currentCache(): Map<string, CachedResponse> {
    const user = this.store.getValue().appState.authentication?.userguid;
    if (user !== this.owner) {
      this.owner = user;
      this.cache = new Map();
    }
    return this.cache;
  }
}

function isEmptyBody(body: unknown): boolean {
  return (
    body == null || (typeof body === 'object' && !Object.keys(body).length && !Array.isArray(body))
  );
}

/** Returns the key that identical requests share. Headers don't matter for it. */
function identityOf({ method, urlWithParams, body }: HttpRequest<unknown>): string {
  return [method, urlWithParams, JSON.stringify(body ?? {})].join(' ');
}

/** Returns for how many seconds a response can be reused. */
function lifetimeOf({ headers, context }: HttpRequest<unknown>): number {
  return Math.max(Number(headers.get('ui-cache-ttl')), context.get(SHARED) ? sharedSeconds : 0);
}

function ageOf({ receivedAt }: CachedResponse): number {
  return receivedAt === undefined ? 0 : (clock.now() - receivedAt) / 1000;
}

function dropFrom(
  cache: Map<string, CachedResponse>,
  stale: (entry: CachedResponse) => boolean,
): void {
  for (const [identity, entry] of cache) if (stale(entry)) cache.delete(identity);
}
