import {
  HttpBackend,
  HttpErrorResponse,
  HttpEvent,
  HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { defer, delay, map, NEVER, Observable, of } from 'rxjs';
import { libraryEnvironment } from '../../core/config/environment';

/** A request as it left the app. */
export interface SentRequest {
  /** Method and path, without the platform's URL: "GET /olo/baskets/b1". */
  call: string;
  query: Record<string, string>;
  headers: Record<string, string>;
  /** The headers that control the cache. */
  caching: Record<string, string>;
  body: unknown;
}

/**
 * Replaces every server that the app calls: returns prepared responses and records the requests.
 */
export class FakeServer implements HttpBackend {
  readonly requests: SentRequest[] = [];
  private readonly answers = new Map<string, { body: unknown; status: number }>();
  private readonly unanswered = new Set<string>();

  /** Sets the response of a call. */
  answer(call: string, body: unknown, status = 200): void {
    this.answers.set(call, { body, status });
    this.unanswered.delete(call);
  }

  /** Leaves a call pending, without a response or an error. */
  leaveOpen(call: string): void {
    this.unanswered.add(call);
  }

  /** Returns how often a call was made. */
  count(call: string): number {
    return this.requests.filter((request) => request.call === call).length;
  }

  handle(request: HttpRequest<unknown>): Observable<HttpEvent<unknown>> {
    return defer(() => {
      const { url } = request;
      const sent = describeRequest(request);
      this.requests.push(sent);
      if (this.unanswered.has(sent.call)) return NEVER;
      const unknown = { status: 404, body: { message: `Nobody plays ${sent.call}.` } };
      // The app changes the body to build records, so each response needs its own copy.
      const { status, body } = structuredClone(this.answers.get(sent.call) ?? unknown);
      return of(new HttpResponse({ status, body, url })).pipe(
        delay(0),
        map((response) => {
          if (status >= 400) throw new HttpErrorResponse({ status, error: body, url });
          return response;
        }),
      );
    });
  }
}

function describeRequest(request: HttpRequest<unknown>): SentRequest {
  const { method, urlWithParams, headers, body } = request;
  const { origin, pathname, searchParams } = new URL(urlWithParams, document.baseURI);
  const path = `${origin}${pathname}`.replace(libraryEnvironment.apiBaseUrl, '');
  const texts = headers.keys().map((name) => [name, `${headers.getAll(name)}`] as const);
  return {
    call: `${method} ${path}`,
    query: Object.fromEntries(searchParams),
    headers: Object.fromEntries(texts),
    caching: Object.fromEntries(texts.filter(([name]) => name.startsWith('ui-'))),
    body,
  };
}
