/*
 * Follows events from the store actions through the queue and TrackingEventService to the
 * providers. The outer edges are replaced: fetch for Segment, the data layer on window for Google
 * and the native bridge of Capacitor for Firebase. Each test opens the app first, which creates
 * the queue, and loads analytics later, so events can be raised before or after loading. Delivery
 * is asynchronous, which is why most results are awaited with vi.waitFor.
 */
import { TestBed } from '@angular/core/testing';
import { Capacitor } from '@capacitor/core';
import { setUpApi } from '../api/testing/set-up-api';
import { AnalyticsEventQueue } from '../core/analytics/analytics-event-queue';
import { libraryEnvironment } from '../core/config/environment';
import type { Environment } from '../core/config/environment.type';
import { setBasket } from '../core/state/app-state/app-state.actions';
import { LastSessionOrder } from '../core/order/last-session-order';
import { SignalsService } from '../core/signals/signals.service';
import { CheckoutEvent } from '../core/state/event-state/event-payloads';
import { EventStateActions } from '../core/state/event-state/event-state.actions';
import { setTrackingEvent } from '../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { aBasket, aRestaurant } from '../core/testing/records';
import { TrackingEventService } from './tracking-event.service';

interface Page {
  dataLayer?: { event?: string; [field: string]: unknown }[];
}
const page = window as Page;

/** Records the calls to Segment. Requests fail while `isReachable` is false. */
function setUpFakeSegment() {
  // The tests change isReachable on this same object, and the stub reads it anew at each request.
  const segment = { calls: [] as Record<string, unknown>[], isReachable: true };
  vi.stubGlobal('fetch', async (_address: string, { body }: { body: string }) => {
    if (!segment.isReachable) throw new TypeError('Failed to fetch');
    // One request can carry several calls. They are stored one by one, so the tests count calls,
    // not requests.
    segment.calls.push(...JSON.parse(body).batch);
  });
  return segment;
}

describe('TrackingEventService', () => {
  let segment: ReturnType<typeof setUpFakeSegment>;

  function openApp(settings: Partial<Environment> = {}) {
    // The settings come last, so a test can override the defaults, for example with an empty write
    // key.
    setUpApi({ tagManagerIds: ['GTM-1'], segmentWebWriteKey: 'key', ...settings });
    // Creates the queue before any event is raised; the events that a test raises before
    // loadAnalytics have to be collected here.
    TestBed.inject(AnalyticsEventQueue);
    return TestBed.inject(EventStateActions);
  }
  const loadAnalytics = () => TestBed.inject(TrackingEventService).init();
  // Entries without an event name become an empty list and vanish in flatMap. The first named
  // entry is cut off because it isn't one of the events that the tests raise. Without a data layer
  // the result is undefined.
  const sentToGoogle = () => page.dataLayer?.flatMap(({ event }) => event ?? []).slice(1);
  // Calls without an event name are listed by their type, so an unexpected one still shows up in
  // the comparison.
  const events = () => segment.calls.map(({ event, type }) => event ?? type);

  beforeEach(() => {
    // The data layer lives on window and would otherwise carry entries over into the next test.
    delete page.dataLayer;
    segment = setUpFakeSegment();
  });
  afterEach(() => {
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });

  it('events before and after loading are sent once and in order', async () => {
    const actions = openApp();
    const location = aRestaurant();
    actions.pageViewed({ url: '/order', title: 'Finder' });
    actions.storeViewed({ location });
    actions.pageViewed({ url: '/menu', title: 'Menu' });
    loadAnalytics();
    actions.menuViewed({});
    TestBed.inject(StoreHandle).dispatch(
      setTrackingEvent({ type: 'APPLY_MENU_FILTER', details: { filter_type: 'vegan' } }),
    );

    // Five events are raised, but just two of them lead to a Segment call: the store view and the
    // menu filter. Google gets all five, three from before loading and two from after it.
    await vi.waitFor(() => expect(events()).toHaveLength(2));
    expect(sentToGoogle()).toEqual([
      'page_view',
      'location_view',
      'page_view',
      'view_menu',
      'filter_apply',
    ]);
    expect(events()).toEqual(['Location Viewed', 'Menu Filter Applied']);
    expect(document.querySelectorAll('script[src$="?id=GTM-1"]')).toHaveLength(1);
  });

  it("keeps the anonymous id that Segment's own script has saved", async () => {
    const actions = openApp();
    // The saved value is JSON, so the quotes belong to it, while the id that is sent must come
    // without them.
    localStorage.setItem('ajs_anonymous_id', '"a-1"');
    actions.storeViewed({ location: aRestaurant() });
    loadAnalytics();
    await vi.waitFor(() => expect(segment.calls).toMatchObject([{ anonymousId: 'a-1' }]));
  });

  it('the debug log level writes each event to the console', async () => {
    const actions = openApp();
    libraryEnvironment.loggerLevels = 'debug';
    // The empty implementation also keeps the entries out of the test output.
    const written = vi.spyOn(console, 'log').mockImplementation(() => undefined);
    loadAnalytics();
    actions.storeViewed({ location: aRestaurant({ name: 'Old Mill' }) });

    const text = expect.stringContaining('"store_name":"Old Mill"');
    // Compares the last argument of every console.log call with a list of one, so a second entry
    // would fail the test as well.
    await vi.waitFor(() => expect(written.mock.calls.map((entry) => entry.at(-1))).toEqual([text]));
  });

  it('a failing provider does not stop the others', async () => {
    const actions = openApp();
    // An own push on the array hides the built-in one, so anything that adds to the data layer
    // throws. It has to be in place before loadAnalytics.
    page.dataLayer = Object.assign([], {
      push: () => {
        throw new Error('The data layer belongs to somebody else.');
      },
    });
    loadAnalytics();
    actions.storeViewed({ location: aRestaurant() });
    await vi.waitFor(() => expect(events()).toEqual(['Location Viewed']));
  });

  it('a failed call is sent again with the next one', async () => {
    const actions = openApp();
    loadAnalytics();
    segment.isReachable = false;
    actions.storeViewed({ location: aRestaurant({ id: 1 }) });
    // Google's entry is the sign that the first event has been handed out. Without this wait,
    // Segment could be reachable again before the first call is tried.
    await vi.waitFor(() => expect(sentToGoogle()).toHaveLength(1));
    segment.isReachable = true;
    actions.storeViewed({ location: aRestaurant({ id: 2 }) });

    await vi.waitFor(() => expect(events()).toHaveLength(2));
    // The call that failed keeps its place: store 1 arrives before store 2, although both get
    // through only after the connection is back.
    expect(segment.calls.map(({ properties }) => properties)).toMatchObject([
      { store_id: 1 },
      { store_id: 2 },
    ]);
  });

  it('an order only names the campaign of its own offer', async () => {
    const actions = openApp();
    TestBed.inject(SignalsService).setOffer({
      offer_id: 'of-1',
      credential_identifier: 'JUICE',
      offer_short_name: 'Free Juice',
      campaign_xid: 'spring',
    });
    loadAnalytics();
    // The first order uses the coupon JUICE, which equals the credential_identifier of the offer,
    // so it names the campaign "spring". The second has no coupon and must name none, even though
    // the offer is still set.
    for (const coupon of [{ couponcode: 'JUICE' }, null]) {
      const lastSessionOrder = new LastSessionOrder({ basket: aBasket({ coupon }) });
      actions.checkout(new CheckoutEvent({ lastSessionOrder }));
    }

    await vi.waitFor(() => expect(events()).toHaveLength(2));
    // Object() turns a missing properties value into an empty object, so the comparison below
    // fails with a readable result instead of a TypeError.
    const campaigns = segment.calls.map(({ properties }) => Object(properties).campaign_xid);
    expect(campaigns).toEqual(['spring', undefined]);
  });

  it('without a configured provider, nothing is sent', async () => {
    const actions = openApp({ tagManagerIds: [], segmentWebWriteKey: '' });
    loadAnalytics();
    actions.storeViewed({ location: aRestaurant() });
    await Promise.resolve();
    expect(page.dataLayer).toBeUndefined();
    expect(segment.calls).toEqual([]);
  });

  it('in the phone app, events go to Firebase', async () => {
    const calls: unknown[] = [];
    const methods = ['setEnabled', 'setUserId', 'logEvent'];
    // Capacitor looks up native plugins in PluginHeaders and passes methods with the return type
    // "promise" to nativePromise. Both are replaced, so the calls can be recorded without a phone.
    Object.assign(Capacitor, {
      PluginHeaders: [
        {
          name: 'FirebaseAnalytics',
          methods: methods.map((name) => ({ name, rtype: 'promise' })),
        },
      ],
      nativePromise: async (_plugin: string, method: string, options: unknown) =>
        void calls.push([method, options]),
    });
    libraryEnvironment.isMobileApp = true;
    const actions = openApp({ isMobileApp: true });
    TestBed.inject(StoreHandle).dispatch(setBasket(aBasket()));
    loadAnalytics();
    actions.pageViewed({ url: '/order', title: 'Finder' });
    actions.cartViewed({ products: [] } as never);

    // Two calls set up the plugin and two report the events. The user id is null because nobody
    // has signed in.
    await vi.waitFor(() => expect(calls).toHaveLength(4));
    expect(calls).toMatchObject([
      ['setEnabled', { enabled: true }],
      ['setUserId', { userId: null }],
      ['logEvent', { name: 'screen_view', params: { screen_name: 'Finder' } }],
      ['logEvent', { name: 'view_cart', params: { currency: 'USD', order_mode: 'pickup' } }],
    ]);
    // openApp still configures the container GTM-1, so this shows that the phone app leaves the
    // tag manager out.
    expect(page.dataLayer).toBeUndefined();
  });
});
