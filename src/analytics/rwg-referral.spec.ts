/*
 * Follows a referral token from the page address to the requests for the basket, against a fake
 * API that first rejects the token and then reports it as known.
 */
import { TestBed } from '@angular/core/testing';
import { setUpFakeApi } from '../api/testing/set-up-api';
import { waitForRequests } from '../api/testing/wait-for-requests';
import { AnalyticsEventQueue } from '../core/analytics/analytics-event-queue';
import { setBasket } from '../core/state/app-state/app-state.actions';
import { EventStateActions } from '../core/state/event-state/event-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { aBasket } from '../core/testing/records';
import { TrackingEventService } from './tracking-event.service';

describe('a guest from Reserve with Google', () => {
  const call = 'PUT /olo/baskets/bk-1/referrals';

  it('sends the token with the first basket and at checkout until it is known', async () => {
    const server = setUpFakeApi({ canTrackRWGToken: true });
    server.answer(call, { code: 3 }, 400);
    // The page view comes before the tracking service starts, so the queue has to exist by then to
    // keep the event.
    TestBed.inject(AnalyticsEventQueue);
    const store = TestBed.inject(StoreHandle);
    const actions = TestBed.inject(EventStateActions);
    actions.pageViewed({ url: '/order?rwg_token=abc', title: '' });
    TestBed.inject(TrackingEventService).init();
    store.dispatch(setBasket(aBasket()));
    await vi.waitFor(() => expect(server.count(call)).toBe(1));
    expect(server.requests[0]?.body).toEqual({
      referrals: [{ source: 'rwg_token', token: 'abc' }],
    });

    // Code 14 means that the platform has the token, so the store drops it. After code 3 it was
    // kept, which is why checkout sends it again.
    server.answer(call, { code: 14 }, 400);
    actions.checkoutClicked({ products: [] } as never);
    await vi.waitFor(() => expect(store.getValue().eventState.rwgToken).toBeUndefined());
    actions.checkoutClicked({ products: [] } as never);
    // Gives an unwanted third request the time to arrive before the count.
    await waitForRequests();
    expect(server.count(call)).toBe(2);
  });
});
