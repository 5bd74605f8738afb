import { TestBed } from '@angular/core/testing';
import { ActivatedRouteSnapshot, RouterStateSnapshot } from '@angular/router';
import { walkFlows } from '../api/store-actions/testing/walk-flows';
import { BagLeaveGuard } from './bag-leave.guard';
import { bacon, fillBag } from './testing/fill-bag';
import { PlayedGuest } from './testing/play-guest';

describe('leaving checkout', () => {
  walkFlows();

  it.each([
    { url: '/order/my-bag', bag: [bacon], asks: 1, answer: false },
    { url: '/order/my-bag', bag: [], asks: 0, answer: true },
    { url: '/order/confirmation', bag: [bacon], asks: 0, answer: true },
  ])('for $url with $bag.length items asks $asks times', async ({ url, bag, asks, answer }) => {
    const guest = new PlayedGuest();
    if (bag.length) await fillBag(...bag);
    guest.answers = [false];

    const next = { url } as RouterStateSnapshot;
    const leave = TestBed.runInInjectionContext(() =>
      BagLeaveGuard(null, {} as ActivatedRouteSnapshot, next, next),
    );

    expect(await leave).toBe(answer);
    expect(guest.windows).toHaveLength(asks);
  });
});
