import { TestBed } from '@angular/core/testing';
import { ActivatedRouteSnapshot, Navigation, Router, RouterStateSnapshot } from '@angular/router';
import { walkFlows } from '../api/store-actions/testing/walk-flows';
import { OverlayService } from '../app/overlays/overlay.service';
import { BagLeaveGuard } from './bag-leave.guard';
import { bacon, fillBag } from './testing/fill-bag';
import { PlayedGuest } from './testing/play-guest';

describe('leaving checkout', () => {
  walkFlows();

  function leaveFor(url: string) {
    const next = { url } as RouterStateSnapshot;
    return TestBed.runInInjectionContext(() =>
      BagLeaveGuard(null, {} as ActivatedRouteSnapshot, next, next),
    );
  }

  it.each([
    { url: '/order/my-bag', bag: [bacon], asks: 1, answer: false },
    { url: '/order/my-bag', bag: [], asks: 0, answer: true },
    { url: '/order/confirmation', bag: [bacon], asks: 0, answer: true },
  ])('for $url with $bag.length items asks $asks times', async ({ url, bag, asks, answer }) => {
    const guest = new PlayedGuest();
    if (bag.length) await fillBag(...bag);
    guest.answers = [false];

    expect(await leaveFor(url)).toBe(answer);
    expect(guest.windows).toHaveLength(asks);
  });

  it('leaves a step back to the window that is open', async () => {
    const guest = new PlayedGuest();
    await fillBag(bacon);
    vi.spyOn(TestBed.inject(Router), 'currentNavigation').mockReturnValue({
      trigger: 'popstate',
    } as Navigation);
    Object.assign(TestBed.inject(OverlayService), { stepBack: () => true });

    expect(await leaveFor('/order/my-bag')).toBe(false);
    expect(guest.windows).toEqual([]);
  });
});
