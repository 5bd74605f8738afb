import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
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

  const basketId = 'b-1';

  it.each([
    { guest: 'has typed nothing', asksAfter: 280 },
    { guest: 'has typed something at checkout', draft: { basketId }, asksAfter: 60 },
    { guest: 'has typed something for another bag', draft: { basketId: 'b-0' }, asksAfter: 280 },
    {
      guest: 'has typed something and paid 30 s later',
      draft: { basketId },
      pays: 30,
      asksAfter: 310,
    },
  ])('if a guest $guest, asks after $asksAfter s', async ({ draft, pays, asksAfter }) => {
    setUpFakeApi({ isKiosk: true });
    const { confirm } = setUpOverlays();
    const recovery = { find: async () => false };
    TestBed.configureTestingModule({
      providers: [provideRouter([]), { provide: OrderRecovery, useValue: recovery }],
    });
    const store = TestBed.inject(StoreHandle);
    store.dispatch(setBasket(aBasket({ id: basketId, products: [aLine()] })));
    if (draft) TestBed.inject(FormDrafts).save('checkoutForm', draft);
    TestBed.inject(KioskVisit).watch();
    document.dispatchEvent(new Event('click'));

    let seconds = 0;
    while (!confirm.mock.calls.length && seconds < 600) {
      if (seconds === pays) store.dispatch(setUnansweredPayment({ basketId }));
      await vi.advanceTimersByTimeAsync(1000);
      seconds++;
    }
    expect(seconds).toBe(asksAfter);
  });
});
