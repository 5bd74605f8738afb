import {
  HTTP_INTERCEPTORS,
  HttpErrorResponse,
  HttpInterceptor,
  HttpResponse,
} from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { map } from 'rxjs';
import { AppState } from '../../../core/state/app-state/app-state';
import { StoreHandle } from '../../../core/state/root-state';
import { clock } from '../../../core/time/clock';
import { LocalPlatform, startLocalPlatform } from '../../testing/local-platform';
import { setUpApi } from '../../testing/set-up-api';
import { AppStateActions } from '../app-state-actions';

/** Tuesday, 9 AM in Quillhaven. */
export const breakfast = Date.parse('2026-03-10T14:00:00Z');

/** Starts the local platform for the tests of a file. Each test starts with fresh data, at 9 AM. */
export function setUpLocalPlatform() {
  let platform: LocalPlatform;
  beforeAll(async () => (platform = await startLocalPlatform()));
  afterAll(() => platform.close());
  beforeEach(() => {
    platform.reset(breakfast);
    clock.set(breakfast);
    lostResponses.length = 0;
    setUpApi({ apiBaseUrl: platform.apiBaseUrl }, [
      { provide: HTTP_INTERCEPTORS, multi: true, useValue: dropsResponses },
    ]);
  });
  afterEach(() => clock.reset());

  const lostResponses: { method: string; path: string; status: number }[] = [];
  const dropsResponses: HttpInterceptor = {
    intercept: (request, next) =>
      next.handle(request).pipe(
        map((event) => {
          const lost = lostResponses.find(
            ({ method, path }) => method === request.method && request.url.endsWith(path),
          );
          if (!lost || !(event instanceof HttpResponse)) return event;
          lostResponses.splice(lostResponses.indexOf(lost), 1);
          const error = lost.status ? '<html><h1>The page of a proxy</h1></html>' : null;
          throw new HttpErrorResponse({ status: lost.status, error });
        }),
      ),
  };

  return {
    get actions(): AppStateActions {
      return TestBed.inject(AppStateActions);
    },

    get state(): AppState {
      return TestBed.inject(StoreHandle).getValue().appState;
    },

    setTime(time: number): void {
      platform.clock.set(time);
      clock.set(time);
    },

    sellOut(chainProductId: number): void {
      platform.menus.change(chainProductId, { isdisabled: true });
    },

    sellOutOption(chainOptionId: number): void {
      platform.menus.sellOutOption(chainOptionId);
    },

    raisePrice(chainProductId: number, cost: number): void {
      platform.menus.change(chainProductId, { cost });
    },

    /** Makes the next matching call fail. The path may contain `*`. */
    refuse(call: string, status: number, body: object = {}): void {
      const [method, path = ''] = call.split(' ');
      platform.faults.add({ method, path: `/api${path}`, status, body });
    },

    /** Makes the next matching call return this body. */
    answer(call: string, body: object): void {
      this.refuse(call, 200, body);
    },

    /**
     * Lets the next call whose URL ends with this path reach the server, but gives the app this
     * status instead of the response.
     */
    loseAnswer(call: string, status = 0): void {
      const [method = '', path = ''] = call.split(' ');
      lostResponses.push({ method, path, status });
    },

    /** Delays the next matching call. */
    delay(call: string, delayMs: number): void {
      const [method, path] = call.split(' ');
      platform.faults.add({ method, path: `/api${path}`, delayMs });
    },

    /** Returns the query parameters of the last matching call. */
    queryOf(call: string): object {
      const [method, path] = call.split(' ');
      const [query] = platform.journal.requests
        .filter((request) => request.method === method)
        .map(({ url }) => url.split('?'))
        .flatMap(([address, asked]) => (address === `/api${path}` ? [asked] : []))
        .slice(-1);
      return Object.fromEntries(new URLSearchParams(query));
    },

    /**
     * Waits for a flow and returns its requests in alphabetical order, with `*` for the basket's
     * id.
     */
    async requestsOf(flow: Promise<unknown>): Promise<string[]> {
      const { requests } = platform.journal;
      const before = requests.length;
      await flow;
      return requests
        .slice(before)
        .map(({ method, url }) =>
          `${method} ${url.replace(/^\/api|\?.*/g, '')}`.replace(/bk-[\w-]+/, '*'),
        )
        .sort();
    },
  };
}
