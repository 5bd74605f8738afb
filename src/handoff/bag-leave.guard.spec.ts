/*
 * Calls the guard directly instead of navigating, and checks both its answer and the number of
 * questions that a fake guest got to see. The table covers the ways to a decision, and the two
 * tests after it cover router events during the question and a modal that is already open. The
 * guard reads the store once when it is called, so the bag and the busy state have to be set
 * first.
 */
import { TestBed } from '@angular/core/testing';
import {
  ActivatedRouteSnapshot,
  Navigation,
  NavigationSkipped,
  Router,
  RouterStateSnapshot,
} from '@angular/router';
import { Subject } from 'rxjs';
import { setUpLocalPlatform } from '../api/store-actions/testing/set-up-local-platform';
import { setLoading } from '../core/state/local-app-state/local-app-state.actions';
import { StoreHandle } from '../core/state/root-state';
import { BagLeaveGuard } from './bag-leave.guard';
import { bacon, fillBag } from './testing/fill-bag';
import { FakeGuest } from './testing/fake-guest';

describe('leaving checkout', () => {
  setUpLocalPlatform();

  // The guard calls inject(), so it has to run in an injection context. It reads only the url of
  // the next state, so one stub serves as both states.
  function leaveFor(url: string, hasUnsavedInput = true) {
    const next = { url } as RouterStateSnapshot;
    return TestBed.runInInjectionContext(() =>
      BagLeaveGuard({ hasUnsavedInput }, {} as ActivatedRouteSnapshot, next, next),
    );
  }

  it.each([
    { when: 'with a card', url: '/order/my-bag', asks: 1, answer: false },
    { when: 'without input', url: '/order/my-bag', hasUnsavedInput: false, asks: 0, answer: true },
    { when: 'while it is busy', url: '/order/my-bag', isBusy: true, asks: 0, answer: false },
    { when: 'with an empty bag', url: '/order/my-bag', bag: [], asks: 0, answer: true },
    { when: 'after the order', url: '/order/confirmation', asks: 0, answer: true },
  ])(
    '$when asks $asks times',
    async ({ url, bag = [bacon], hasUnsavedInput, isBusy = false, asks, answer }) => {
      const guest = new FakeGuest();
      if (bag.length) await fillBag(...bag);
      // The prepared answer is a refusal, so a row that expects true passes only if the guard
      // decides without asking.
      guest.answers = [false];
      TestBed.inject(StoreHandle).dispatch(setLoading(isBusy));

      expect(await leaveFor(url, hasUnsavedInput)).toBe(answer);
      expect(guest.modals).toHaveLength(asks);
    },
  );

  it('closes the question if the guest goes forward again', async () => {
    const guest = new FakeGuest();
    await fillBag(bacon);
    const events = TestBed.inject(Router).events as Subject<NavigationSkipped>;

    const left = leaveFor('/order/my-bag');
    // The guard subscribes before it returns its promise, so this event arrives while the question
    // is open. The second one arrives after finally() has unsubscribed, which is why stepBack is
    // expected once and not twice.
    events.next(new NavigationSkipped(1, '/order/my-bag', ''));
    await left;
    events.next(new NavigationSkipped(2, '/order/my-bag', ''));

    expect(guest.modals).toHaveLength(1);
    expect(guest.overlays.stepBack).toHaveBeenCalledOnce();
  });

  it('asks nothing if going back closes an open modal', async () => {
    const guest = new FakeGuest();
    await fillBag(bacon);
    vi.spyOn(TestBed.inject(Router), 'currentNavigation').mockReturnValue({
      trigger: 'popstate',
    } as Navigation);
    guest.overlays.stepBack.mockReturnValue(true);

    // The guard ends at its first check here, so a filled bag and unsaved input lead to no
    // question.
    expect(await leaveFor('/order/my-bag')).toBe(false);
    expect(guest.modals).toEqual([]);
  });
});
