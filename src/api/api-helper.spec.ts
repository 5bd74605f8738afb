/*
 * Describes what happens when requests fail: what is written to the server's log, when a request
 * without a response ends, whether it is sent again, and how a failure becomes a message for the
 * user. The request tests run the real clients against a fake server, with fake timers where time
 * matters. The remaining blocks feed tables of inputs to plain functions. The timeouts are a
 * contract between several calls, so changing one number can break a whole flow.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { Basket } from '../core/basket/basket';
import { libraryEnvironment } from '../core/config/environment';
import { CuvelSSOProvider } from '../core/user/cuvel-sso-provider';
import { withoutSegment } from './url';
import { ApiHelper } from './api-helper';
import { isRejection, UserFacingError, readFailure, RejectedError } from './failure';
import { OloOrderingService } from './ordering/olo-ordering.service';
import { setUpFakeApi } from './testing/set-up-api';
import { waitForRequests } from './testing/wait-for-requests';
import { withRetry } from './with-retry';

describe('a failed request', () => {
  // A function, because the base URL and the injected ApiHelper are only right once the test has
  // set up its fake API.
  const ask = () =>
    firstValueFrom(
      TestBed.inject(ApiHelper).cuvelRequest({
        method: 'get',
        url: `${libraryEnvironment.apiBaseUrl}/stores/`,
      }),
    );

  // A 500 is logged only where the server supports it, and a 503 isn't logged even then.
  it.each([
    { status: 500, supportsApiLogger: true, lines: 1 },
    { status: 500, supportsApiLogger: false, lines: 0 },
    { status: 503, supportsApiLogger: true, lines: 0 },
  ])(
    "adds $lines entries to the server's log after a $status",
    async ({ status, lines, ...settings }) => {
      const apiBaseUrl = 'https://api.mornvale.example/api';
      const server = setUpFakeApi({ ...settings, apiBaseUrl });
      // The log lies next to the API, not below it: the path segment "api" is dropped, while the
      // same word in the host stays.
      const log = 'POST https://api.mornvale.example/webhook/log';
      server.answer('GET /stores/', { message: 'Out of eggs.' }, status);
      // The log fails as well. The count must still be 1, so a failed log entry is neither
      // repeated nor logged in turn.
      server.answer(log, {}, 500);

      await expect(ask()).rejects.toBeInstanceOf(HttpErrorResponse);
      // The caller gets the error without waiting for the log entry, so the test has to wait
      // before it counts.
      await waitForRequests();
      expect(server.count(log)).toBe(lines);
    },
  );
});

describe('a request without a response', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  it('fails after 30 seconds, and the next one is sent again', async () => {
    const server = setUpFakeApi();
    const menu = () => TestBed.inject(OloOrderingService).menu(7001);
    const call = 'GET /olo/restaurants/7001/menu';
    server.leaveOpen(call);
    // The expectation is attached before the time moves on; otherwise the rejection would happen
    // with nobody handling it. Angular reports status 0 when there was no response.
    const first = expect(menu()).rejects.toMatchObject({ status: 0 });
    await vi.advanceTimersByTimeAsync(30_000);
    await first;

    // Identical reads share one request. If the failed one were still kept, this call would get
    // the old error instead of the menu.
    server.answer(call, { id: 7001, categories: [] });
    const second = expect(menu()).resolves.toMatchObject({ id: 7001 });
    await vi.advanceTimersByTimeAsync(100);
    await second;
  });

  // Both calls are GET requests, but neither may be repeated after a timeout.
  it.each([
    {
      read: 'the options of a dish',
      call: 'GET /olo/products/1101/modifiers',
      send: () => TestBed.inject(OloOrderingService).modifier(7001, 1101),
    },
    {
      read: 'a sign-in whose code works only once',
      call: 'GET /cognito/authorization',
      send: () => TestBed.inject(CuvelSSOProvider).authWithAccessCode('a', 'https://a.example/'),
    },
  ])('is sent only once for $read', async ({ call, send }) => {
    const server = setUpFakeApi();
    server.leaveOpen(call);
    const response = expect(send()).rejects.toMatchObject({ status: 0 });
    await vi.advanceTimersByTimeAsync(30_000);
    await response;

    expect(server.count(call)).toBe(1);
  });

  // The flow has seven steps: a change, five reads and a last change. With 30 seconds for each, it
  // would take at least 210 seconds, even without retries. Here the first step may use its full
  // timeout, and the others together have to end within the 6 seconds that follow.
  it('ends all requests of a flow within 36 seconds, but a retry two seconds after the error gets the full timeout', async () => {
    const server = setUpFakeApi();
    const ordering = TestBed.inject(OloOrderingService);
    const basket = new Basket({ id: 'b1' });
    server.leaveOpen('PUT /olo/baskets/b1/deliverymode');
    server.leaveOpen('GET /olo/baskets/b1');
    const ended = vi.fn();
    const flow = async () => {
      // The errors of this step and of the reads are swallowed, so the flow goes on. Only the last
      // step can reject, and that calls ended.
      await ordering.deliveryMode(basket, 'pickup').catch(() => undefined);
      for (let step = 0; step < 5; step++) {
        await withRetry(() => ordering.getBasket(basket, true)).catch(() => undefined);
      }
      await withRetry(() => ordering.deliveryMode(basket, 'pickup'));
    };
    flow().catch(ended);

    await vi.advanceTimersByTimeAsync(29_000);
    // The first change is still open after 29 seconds, so no read has started yet.
    expect(server.count('GET /olo/baskets/b1')).toBe(0);
    await vi.advanceTimersByTimeAsync(7_000);
    expect(ended).toHaveBeenCalledOnce();

    await vi.advanceTimersByTimeAsync(1_000);
    // Starts at 37 seconds. It is still open 29 seconds later, as ended has only the call from the
    // flow, so the short limit no longer applies to it.
    ordering.deliveryMode(basket, 'pickup').catch(ended);
    await vi.advanceTimersByTimeAsync(29_000);
    expect(ended).toHaveBeenCalledOnce();
  });
});

describe('readFailure', () => {
  const http = (error: unknown, status = 422) =>
    new HttpErrorResponse({ error, status, url: '/a' });

  // Rows without a statusCode expect the 422 that http() sets by default, and rows without a code
  // expect 0. A failure that has no usable HTTP status, such as a plain string, undefined or a
  // lost connection with status 0, counts as 400. Bodies without a readable message, such as an
  // HTML page, lead to the general text.
  it.each([
    { failure: http({ message: 'Sold out.', num: 209 }), message: 'Sold out.', code: 209 },
    { failure: http({ errors: { base: ['Too short.'] } }), message: 'Too short.' },
    { failure: http({ errors: { email: ['Taken.'] } }), message: 'Taken.' },
    { failure: http({ errors: { unauthorized: ['Not yours.'] } }), message: 'Not yours.' },
    { failure: http({ unauthorized: ['Not yours.'] }), message: 'Not yours.' },
    { failure: http({ errorMessage: 'Closed.' }), message: 'Closed.' },
    { failure: http({ error: { message: 'Expired.', num: 209 } }), message: 'Expired.', code: 209 },
    { failure: { message: 'Expired.', num: 209 }, message: 'Expired.', code: 209, statusCode: 400 },
    { failure: 'Try again.', message: 'Try again.', statusCode: 400 },
    {
      failure: http({ message: '<p>Your card was <b>declined</b>.</p><p>It&#39;s empty.</p>' }),
      message: "^Your card was declined. It's empty.$",
    },
    {
      failure: http('<html>Bad gateway</html>'),
      message: 'That did not work. Please try again.',
    },
    {
      failure: http(new ProgressEvent('error'), 0),
      message: /check your connection/,
      statusCode: 400,
    },
    {
      failure: http({ error: new SyntaxError('<'), text: '<' }),
      message: 'That did not work. Please try again.',
    },
    {
      failure: { error: { errors: [{ detail: 'No such card.' }] } },
      message: 'No such card.',
      statusCode: 400,
    },
    { failure: undefined, message: 'That did not work. Please try again.', statusCode: 400 },
  ])('finds "$message"', ({ failure, message, statusCode = 422, code = 0 }) => {
    // stringMatching reads the text as a pattern that may match just a part. The row with markup
    // therefore has ^ and $ around it, so leftover tags would fail.
    expect(readFailure(failure)).toEqual({
      message: expect.stringMatching(message),
      statusCode,
      code,
    });
  });
});

describe('isRejection', () => {
  // A rejection is a definite no, as with 402 or a RejectedError. 429 and 503 may pass on a later
  // try, and an unknown error says nothing about the request, so these don't count.
  it.each([
    { failure: new HttpErrorResponse({ status: 402 }), isNo: true },
    { failure: new HttpErrorResponse({ status: 429 }), isNo: false },
    { failure: new HttpErrorResponse({ status: 503 }), isNo: false },
    { failure: new RejectedError('The kitchen is closed.'), isNo: true },
    { failure: new UserFacingError('This could not be loaded.'), isNo: false },
    { failure: { message: 'Thrown by the script of somebody else.' }, isNo: false },
  ])('$failure: $isNo', ({ failure, isNo }) => {
    expect(isRejection(failure)).toBe(isNo);
  });
});

describe('withoutSegment', () => {
  // Only a whole path segment may go. The rows cover a host that begins with the same word, a
  // match in the middle of the path, a longer segment that merely starts with "null", and a match
  // inside the query; the last two must come back unchanged.
  it.each([
    ['https://api.example.com/api', 'api', 'https://api.example.com'],
    ['https://x.com/olo/users/null/faves', 'null', 'https://x.com/olo/users/faves'],
    [
      'https://x.com/content/nullContentModal/a',
      'null',
      'https://x.com/content/nullContentModal/a',
    ],
    ['https://x.com/faves?next=/null/a', 'null', 'https://x.com/faves?next=/null/a'],
  ])('%s without %s', (address, segment, result) => {
    expect(withoutSegment(address, segment)).toBe(result);
  });
});
