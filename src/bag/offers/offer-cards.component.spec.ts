import { TestBed } from '@angular/core/testing';
import { setUpLocalPlatform } from '../../api/store-actions/testing/set-up-local-platform';
import { signInDana } from '../../api/testing/local-platform';
import { LastSessionOrder } from '../../core/order/last-session-order';
import { Order } from '../../core/order/order';
import { setLastSessionOrder } from '../../core/state/app-state/app-state.actions';
import { StoreHandle } from '../../core/state/root-state';
import { OffersService } from '../offers.service';
import { OfferCardsComponent } from './offer-cards.component';

describe('the offers in the bag', () => {
  setUpLocalPlatform();

  /** Returns what a guest sees before the offers have loaded. */
  function textAtFirst(): string {
    const cards = TestBed.createComponent(OfferCardsComponent);
    cards.detectChanges();
    return cards.nativeElement.textContent;
  }

  it('appear at once if home has loaded them, unless an order may have used one', async () => {
    await signInDana();
    await TestBed.inject(OffersService).getOffers();
    expect(textAtFirst()).toContain('Free Juice');

    const order = new LastSessionOrder({ orderResponse: new Order({ id: 'or-1' }) });
    TestBed.inject(StoreHandle).dispatch(setLastSessionOrder(order));
    expect(textAtFirst()).toBe('');
  });
});
