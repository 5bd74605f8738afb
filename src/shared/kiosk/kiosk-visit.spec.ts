/*
 * Measures how long an idle kiosk waits before it asks whether the guest is still there. Each row
 * prepares a basket and a checkout page, starts the watch with a click and then moves a fake clock
 * on second by second until the confirm dialog opens.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { OrderRecovery } from '../../api/store-actions/order-recovery';
import { setUpFakeApi } from '../../api/testing/set-up-api';
import { setBasket, setUnansweredPayment } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { aBasket, aLine } from '../../core/testing/records';
import { FormDrafts } from '../forms/form-drafts';
import { setUpOverlays } from '../testing/fake-overlays';
import { KioskVisit } from './kiosk-visit';

describe('an idle kiosk', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  // The usual wait is 5 minutes less the 20 s warning, so 280 s. A draft on the checkout page
  // shortens it to 60 s. A payment after 30 s restarts the long wait: 30 + 280 = 310.
  it.each([
    { guest: 'has typed nothing', hasTyped: false, asksAfter: 280 },
    { guest: 'has typed something', asksAfter: 60 },
    { guest: 'has typed something and left checkout', page: '/menu', asksAfter: 280 },
    { guest: 'has typed something and paid 30 s later', pays: 30, asksAfter: 310 },
  ])('if a guest $guest, asks after $asksAfter s', async (row) => {
    setUpFakeApi({ isKiosk: true });
    const { confirm } = setUpOverlays();
    const recovery = { find: async () => false };
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: '**', children: [] }]),
        { provide: OrderRecovery, useValue: recovery },
      ],
    });
    const store = TestBed.inject(StoreHandle);
    // Without a product in the bag, the visit wouldn't count as started and no question would
    // appear.
    const basket = aBasket({ products: [aLine()] });
    store.dispatch(setBasket(basket));
    if (row.hasTyped ?? true) TestBed.inject(FormDrafts).save('checkoutForm', {});
    const router = TestBed.inject(Router);
    await router.navigateByUrl('/order/checkout');
    TestBed.inject(KioskVisit).watch();
    // The countdown starts only with the first activity after watch().
    document.body.click();
    if (row.page) await router.navigateByUrl(row.page);

    let seconds = 0;
    while (!confirm.mock.calls.length && seconds < 600) {
      if (seconds === row.pays) store.dispatch(setUnansweredPayment({ basketId: basket.id }));
      // The async variant also lets promises settle, which the check for a lost order needs.
      await vi.advanceTimersByTimeAsync(1000);
      seconds++;
    }
    expect(seconds).toBe(row.asksAfter);
  });
});
